#pragma once

#include "meta/trade/Inventory.h"

#include <optional>

// Rewards from loot boxes, daily rewards and quests.

namespace meta {

enum class ERewardType {
    Cores,
    LootBox,
    LootBoxKey,
    WeaponSkin, // any attachment, not only a skin
    Weapon,
    CharacterSkin, // identified by its trade item, e.g. "character.skin.Caleb"
    Ability,       // only shown on cards; giving it as a reward throws
    WeaponSkinAndWeapon,
    Consumables // players can't receive these
};
BOOST_DESCRIBE_ENUM(ERewardType, Cores, LootBox, LootBoxKey, WeaponSkin, Weapon, CharacterSkin, Ability,
                    WeaponSkinAndWeapon, Consumables)

/// The compensation for a reward that the player already owns.
struct CompensationModel {
    ECurrencyType CurrencyType = ECurrencyType::Cores;
    int32_t Amount = 0;

    bool operator==(const CompensationModel&) const = default;
};

// Return the currency for "BLootBox", "SLootBox" or "GLootBox", and for "BKey", "SKey" or "GKey". For any other id,
// they log an error and return Cores.

ECurrencyType GetLootBoxCurrencyType(const std::string& lootBoxId);
ECurrencyType GetLootBoxKeyCurrencyType(const std::string& keyId);

class IRewardController {
public:
    virtual ~IRewardController() = default;
    /// Throws if GiveReward would throw, but gives nothing. Call it first when giving several rewards together, or when
    /// reading a table of rewards.
    virtual void CheckReward(ERewardType type, const std::string& itemId) const = 0;
    /// Gives a reward. Returns the compensation if the player already owned it, or nullopt if not. Weapons and
    /// attachments are given only once, whatever the amount.
    virtual std::optional<CompensationModel> GiveReward(ERewardType type, const std::string& itemId,
                                                        int32_t amount) = 0;
};

} // namespace meta
