#include "meta/rewards/RewardController.h"

#include "inventory/ItemsConst.h"

namespace meta {

namespace ItemsConst = inventory::ItemsConst;
using enum ERewardType;

namespace {

/// Returns the row with this id. Throws if it is missing.
template <class Id, class Row>
const Row& RowOf(const core::IDatabase<Id, Row>& table, const std::string& id) {
    if (const Row* row = table.TryGet(Id(id))) {
        return *row;
    }
    throw core::KeyNotFoundError(core::Format("Cannot give {0} as a reward: there is no such item.", id));
}

[[noreturn]] void ThrowUnknown(ERewardType type) {
    throw core::ArgumentOutOfRangeError(core::Format("Rewards of type {0} are not supported.", type), "rewardType");
}

} // namespace

ECurrencyType GetLootBoxCurrencyType(const std::string& lootBoxId) {
    for (const auto& [id, currency] : {std::pair(ItemsConst::BronzeLootBox, ECurrencyType::BronzeLootBox),
                                       {ItemsConst::SilverLootBox, ECurrencyType::SilverLootBox},
                                       {ItemsConst::GoldLootBox, ECurrencyType::GoldLootBox}}) {
        if (lootBoxId == id) {
            return currency;
        }
    }
    core::Logger::LogError("Can't parse LootBox currency type!  Id = {0}", lootBoxId);
    return ECurrencyType::Cores;
}

ECurrencyType GetLootBoxKeyCurrencyType(const std::string& keyId) {
    for (const auto& [id, currency] : {std::pair(ItemsConst::BronzeKey, ECurrencyType::BronzeKey),
                                       {ItemsConst::SilverKey, ECurrencyType::SilverKey},
                                       {ItemsConst::GoldKey, ECurrencyType::GoldKey}}) {
        if (keyId == id) {
            return currency;
        }
    }
    core::Logger::LogError("Can't parse LootBoxKey currency type!  Id = {0}", keyId);
    return ECurrencyType::Cores;
}

CompensationModel RewardController::CompensationFor(ERewardType type, const std::string& itemId) const {
    const auto of = [](const auto& row) { return CompensationModel{row.CompensationType, row.Compensation}; };
    switch (type) {
    case WeaponSkin:
    case WeaponSkinAndWeapon:
        return of(RowOf(_attachments, itemId));
    case Weapon:
        return of(RowOf(_items, itemId));
    case CharacterSkin:
        return of(RowOf(_tradeItems, itemId));
    default:
        ThrowUnknown(type);
    }
}

bool RewardController::IsOwned(ERewardType type, const std::string& itemId) const {
    if (type == CharacterSkin) {
        return _inventory.Has(TradeItemId(itemId));
    }
    if (type == Weapon) {
        return _weapons.HasWeapon(ItemId(itemId));
    }
    // The reward WeaponSkinAndWeapon only counts as owned if the player has both the skin and the weapon.
    return _weapons.HasAttachment(AttachmentId(itemId)) &&
           (type == WeaponSkin || _weapons.HasWeapon(RowOf(_attachments, itemId).AttachesTo));
}

void RewardController::CheckReward(ERewardType type, const std::string& itemId) const {
    if (type == Cores || type == LootBox || type == LootBoxKey) {
        return; // any id is valid
    }
    const CompensationModel compensation = CompensationFor(type, itemId);
    if (!IsOwnable(compensation.CurrencyType)) {
        throw core::ArgumentError(
            core::Format("The compensation for a duplicate of {0} has the unsupported currency {1}.", itemId,
                         compensation.CurrencyType),
            "itemId");
    }
}

std::optional<CompensationModel> RewardController::GiveReward(ERewardType type, const std::string& itemId,
                                                              int32_t amount) {
    CheckReward(type, itemId);
    switch (type) {
    case Cores:
        _inventory.Add(ECurrencyType::Cores, amount);
        return {};
    case LootBox:
        _inventory.Add(GetLootBoxCurrencyType(itemId), amount);
        return {};
    case LootBoxKey:
        _inventory.Add(GetLootBoxKeyCurrencyType(itemId), amount);
        return {};
    default:
        break;
    }
    if (IsOwned(type, itemId)) {
        const CompensationModel compensation = CompensationFor(type, itemId);
        _inventory.Add(compensation.CurrencyType, compensation.Amount);
        return compensation;
    }
    if (type == CharacterSkin) {
        _inventory.Add(TradeItemId(itemId), amount);
    } else if (type == Weapon) {
        _weapons.AddWeapon(ItemId(itemId));
    } else if (type == WeaponSkin) {
        _weapons.AddAttachment(AttachmentId(itemId));
    } else {
        _weapons.AddWeaponAttachmentAndWeapon(AttachmentId(itemId));
    }
    return {};
}

ERarity RarityHelper::GetRewardRarity(ERewardType type, const std::string& itemId) const {
    switch (type) {
    case WeaponSkin:
    case WeaponSkinAndWeapon:
        return RowOf(_attachments, itemId).Rarity;
    case Weapon:
        return RowOf(_items, itemId).Rarity;
    case CharacterSkin:
        return RowOf(_tradeItems, itemId).Rarity;
    case Cores:
    case LootBox:
    case LootBoxKey:
    case Ability:
    case Consumables:
        return ERarity::Common;
    }
    ThrowUnknown(type);
}

ERarity RarityHelper::GetRarity(ELockedContentType type, const std::string& itemId) const {
    if (IsGameMode(type) || type == ELockedContentType::Ability || type == ELockedContentType::Consumable) {
        return ERarity::None;
    }
    return GetRewardRarity(type == ELockedContentType::Weapon       ? Weapon
                           : type == ELockedContentType::WeaponSkin ? WeaponSkin
                                                                    : CharacterSkin,
                           itemId);
}

} // namespace meta
