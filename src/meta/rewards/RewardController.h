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
    /// What a duplicate of the item pays.
    CompensationModel CompensationFor(ERewardType type, const std::string& itemId) const;
    bool IsOwned(ERewardType type, const std::string& itemId) const;

    IInventory& _inventory;
    IPlayerWeaponsController& _weapons;
    const inventory::IItemsDatabase& _items;
    const inventory::IAttachmentItemDatabase& _attachments;
    const ITradeItemDatabase& _tradeItems;
};

/// How rare rewards and unlocked content are.
class RarityHelper final {
public:
    RarityHelper(const inventory::IItemsDatabase& items, const inventory::IAttachmentItemDatabase& attachments,
                 const ITradeItemDatabase& tradeItems)
        : _items(items), _attachments(attachments), _tradeItems(tradeItems) {}

    /// Money, keys and boxes are common.
    ERarity GetRewardRarity(ERewardType type, const std::string& itemId) const;
    /// Modes and abilities have none.
    ERarity GetRarity(ELockedContentType type, const std::string& itemId) const;

private:
    const inventory::IItemsDatabase& _items;
    const inventory::IAttachmentItemDatabase& _attachments;
    const ITradeItemDatabase& _tradeItems;
};

} // namespace meta
