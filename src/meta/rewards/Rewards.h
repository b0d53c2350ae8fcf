#pragma once

#include "meta/trade/Inventory.h"

#include <optional>

// What boxes, days and quests give.

namespace meta {

enum class ERewardType {
    Cores,
    LootBox,
    LootBoxKey,
    WeaponSkin, // an attachment
    Weapon,
    CharacterSkin, // a trade item
    Ability,       // which nobody can be given
    WeaponSkinAndWeapon,
    Consumables // which nobody can be given
};
BOOST_DESCRIBE_ENUM(ERewardType, Cores, LootBox, LootBoxKey, WeaponSkin, Weapon, CharacterSkin, Ability,
                    WeaponSkinAndWeapon, Consumables)

/// What is paid in the place of what the player owns already.
struct CompensationModel {
    ECurrencyType CurrencyType = ECurrencyType::Cores;
    int32_t Amount = 0;

    bool operator==(const CompensationModel&) const = default;
};

// "BLootBox", "SLootBox" or "GLootBox", and "BKey", "SKey" or "GKey". Any other id is logged, and stands for Cores.

ECurrencyType GetLootBoxCurrencyType(const std::string& lootBoxId);
ECurrencyType GetLootBoxKeyCurrencyType(const std::string& keyId);

class IRewardController {
public:
    virtual ~IRewardController() = default;
    /// What GiveReward would refuse is an error here too, and nothing is given. Whoever gives several rewards together,
    /// or reads a table of them, asks first.
    virtual void CheckReward(ERewardType type, const std::string& itemId) const = 0;
    /// What was paid in the place of what was owned already; nothing when anything new was given. A skin or a weapon is
    /// given once, whatever the amount.
    virtual std::optional<CompensationModel> GiveReward(ERewardType type, const std::string& itemId,
                                                        int32_t amount) = 0;
};

} // namespace meta
