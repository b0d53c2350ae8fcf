#pragma once

#include "core/container/Implements.h"
#include "inventory/ItemTables.h"
#include "meta/levels/UnlockedContent.h"
#include "meta/rewards/Rewards.h"
#include "meta/trade/Products.h"
#include "meta/weapons/PlayerWeapons.h"

namespace meta {

class RewardController final : public core::Implements<IRewardController> {
public:
    RewardController(IInventory& inventory, IPlayerWeaponsController& weapons, const inventory::IItemsDatabase& items,
                     const inventory::IAttachmentItemDatabase& attachments, const ITradeItemDatabase& tradeItems)
        : _inventory(inventory), _weapons(weapons), _items(items), _attachments(attachments), _tradeItems(tradeItems) {}

    void CheckReward(ERewardType type, const std::string& itemId) const override;
    std::optional<CompensationModel> GiveReward(ERewardType type, const std::string& itemId, int32_t amount) override;

private:
    /// Returns the compensation for a duplicate of the item.
    CompensationModel CompensationFor(ERewardType type, const std::string& itemId) const;
    bool IsOwned(ERewardType type, const std::string& itemId) const;

    IInventory& _inventory;
    IPlayerWeaponsController& _weapons;
    const inventory::IItemsDatabase& _items;
    const inventory::IAttachmentItemDatabase& _attachments;
    const ITradeItemDatabase& _tradeItems;
};

/// Finds the rarity of rewards and unlocked content.
class RarityHelper final {
public:
    RarityHelper(const inventory::IItemsDatabase& items, const inventory::IAttachmentItemDatabase& attachments,
                 const ITradeItemDatabase& tradeItems)
        : _items(items), _attachments(attachments), _tradeItems(tradeItems) {}

    /// Returns the reward's rarity. Rewards without one of their own, like currency and keys, are common.
    ERarity GetRewardRarity(ERewardType type, const std::string& itemId) const;
    /// Returns the content's rarity, or None for modes, abilities and consumables.
    ERarity GetRarity(ELockedContentType type, const std::string& itemId) const;

private:
    const inventory::IItemsDatabase& _items;
    const inventory::IAttachmentItemDatabase& _attachments;
    const ITradeItemDatabase& _tradeItems;
};

} // namespace meta
