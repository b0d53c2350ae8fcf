#pragma once

#include "inventory/ItemTables.h"
#include "meta/rewards/Rewards.h"
#include "meta/trade/Products.h"

namespace meta {

/// Grants the player every item of a kind, for testing and sample profiles. For weapons and attachments that the player
/// already owns, grants compensation instead.
class AllItemsGranter final {
public:
    AllItemsGranter(IRewardController& rewards, const IInventory& inventory,
                    const inventory::IWeaponItemsDatabase& weapons,
                    const inventory::IAttachmentItemDatabase& attachments, const IProductShelfDatabase& products)
        : _rewards(rewards), _inventory(inventory), _weapons(weapons), _attachments(attachments), _products(products) {}

    void GiveWeapons();
    void GiveAttachments();
    void GiveCharacterSkins();

private:
    IRewardController& _rewards;
    const IInventory& _inventory;
    const inventory::IWeaponItemsDatabase& _weapons;
    const inventory::IAttachmentItemDatabase& _attachments;
    const IProductShelfDatabase& _products;
};

} // namespace meta
