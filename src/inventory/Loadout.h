#pragma once

#include "core/collections/Dictionary.h"
#include "inventory/Abilities.h"
#include "inventory/ItemIds.h"

#include <optional>

namespace inventory {

/// How players get their weapons in a match.
enum class EWeaponPickMode {
    Unknown = -100,
    Random = 1,
    Loadout,       // chosen by each player
    ProcureOnSite, // found on the map, and kept after death
    RandomAndMelee,
    RandomPerTeam
};
BOOST_DESCRIBE_ENUM(EWeaponPickMode, Unknown, Random, Loadout, ProcureOnSite, RandomAndMelee, RandomPerTeam)

/// The equipment that a player brings into a match.
struct PlayerLoadoutInfo {
    std::optional<AbilityData> ActiveAbility;
    AbilityId KineticAbility;
    std::optional<AbilityData> PassiveAbility1;
    std::optional<AbilityData> PassiveAbility2;
    ItemId PrimaryWeapon;
    ItemId SecondaryWeapon;
    ItemId Armor;
    bool DebugLoadoutOverride = false;
    int32_t AmmoCountOverride = 0;
    ItemId ConsumableId;
    int32_t ConsumableCount = 0;
    core::Dictionary<ItemId, std::vector<AttachmentId>> WeaponAttachments;
    core::Dictionary<ItemId, int32_t> WeaponUpgrades; // upgrade level of each weapon

    int32_t GetWeaponUpgradeLevel(const ItemId& weaponId) const {
        const int32_t* level = WeaponUpgrades.Find(weaponId);
        return level ? *level : 0;
    }
    std::string ToText() const;
};
BOOST_DESCRIBE_STRUCT(PlayerLoadoutInfo, (),
                      (ActiveAbility, KineticAbility, PassiveAbility1, PassiveAbility2, PrimaryWeapon, SecondaryWeapon,
                       Armor, DebugLoadoutOverride, AmmoCountOverride, ConsumableId, ConsumableCount, WeaponAttachments,
                       WeaponUpgrades))

} // namespace inventory
