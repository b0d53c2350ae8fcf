/*
 * Holds the item and ability ids that code compares against, along with short texts for keys and
 * loot boxes. The item ids here start with a prefix that ends in a dot, which NameOf removes when
 * it builds a name. The constants are inline, so all sources that include them share one object
 * for each.
 */
#pragma once

#include "inventory/Abilities.h"
#include "inventory/ItemIds.h"

/// The ids of items that the code refers to.
namespace inventory::ItemsConst {

inline const ItemId Fist("Weapon.Fist");

inline const ItemId Fx200("Weapon.FX200");
inline const ItemId A45("Weapon.A45");
inline const ItemId Liberator("Weapon.Liberator");
inline const ItemId Stinger("Weapon.Stinger");
inline const ItemId HeavyRain("Weapon.HeavyRain");
inline const ItemId Cavalier("Weapon.Cavalier");
inline const ItemId CavalierExplosive("Weapon.CavalierExplosive");
inline const ItemId Spearhead("Weapon.Spearhead");
inline const ItemId Strip("Weapon.Strip");
// NameOf also drops "Melee" and splits the rest, which gives "Combat Knife".
inline const ItemId CombatKnife("Weapon.MeleeCombatKnife");
inline const ItemId Katana("Weapon.MeleeKatana");

// Explosives have the same prefix as weapons. NameOf drops the ending, so this one becomes "Bomb".
inline const ItemId BombExplosive("Weapon.BombExplosive");
inline const ItemId DischargeExplosive("Weapon.DischargeExplosive");
inline const ItemId GrenadeExplosive("Weapon.GrenadeExplosive");

inline const ItemId BronzeKeyItemId("Currency.BronzeKey");
inline const ItemId SilverKeyItemId("Currency.SilverKey");
inline const ItemId GoldKeyItemId("Currency.GoldKey");

inline const ItemId UniversalAmmunition("Ammunition.Universal");
inline const ItemId HealthDrop("Consumable.HealthDrop");
inline const ItemId Battery("Consumable.Battery");
inline const ItemId Grenade("Consumable.SimpleGrenade");
inline const ItemId Armor("Armor.Common");

inline const AbilityId GrenadeAbility("Grenade");
inline const AbilityId SprintAbility("Sprint");
inline const AbilityId JetpackAbility("Jetpack");
/// Whether this is a movement ability. Players don't choose these in their loadout.
inline bool IsKinetic(const AbilityId& id) {
    // A new movement ability has to be added here, or it will be treated as one that isn't.
    return id == SprintAbility || id == JetpackAbility;
}

// These are plain strings, not typed ids. "BKey" doesn't equal the text of BronzeKeyItemId, so one
// can't replace the other in a lookup.
inline constexpr const char* BronzeKey = "BKey";
inline constexpr const char* SilverKey = "SKey";
inline constexpr const char* GoldKey = "GKey";
inline constexpr const char* BronzeLootBox = "BLootBox";
inline constexpr const char* SilverLootBox = "SLootBox";
inline constexpr const char* GoldLootBox = "GLootBox";

} // namespace inventory::ItemsConst
