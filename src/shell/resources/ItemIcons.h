#pragma once

#include "core/modes/GameModes.h"
#include "inventory/Abilities.h"
#include "meta/AccumulativeReward.h"
#include "meta/Levels.h"
#include "shell/resources/Icons.h"

// Under which ids the pictures of what players have are found.

namespace shell {

/// The places of a loadout.
enum class ELoadoutButtonType { PrimaryWpn, SecondaryWpn, Active, Kinetic, Passive1, Passive2, Consumables, Armor };
BOOST_DESCRIBE_ENUM(ELoadoutButtonType, PrimaryWpn, SecondaryWpn, Active, Kinetic, Passive1, Passive2, Consumables,
                    Armor)

const Icon& GetRankIcon(const IIconsDatabase& icons, meta::ERankName rank);
const Icon& GetGameSubModeIcon(const IIconsDatabase& icons, core::EGameSubMode subMode);
const Icon& GetDamageTypeIcon(const IIconsDatabase& icons, inventory::EDamageType type);
/// "HealthDrop", "Weapon".
const Icon& GetMinimapIcon(const IIconsDatabase& icons, const std::string& name);

const Icon& GetCurrencyIcon(const IIconsDatabase& icons, meta::ECurrencyType currency);
const Icon& GetBigCurrencyIcon(const IIconsDatabase& icons, meta::ECurrencyType currency);
/// Of a pack that the shop sells for such a currency.
const Icon& GetSoftPackIcon(const IIconsDatabase& icons, meta::ECurrencyType currency);
const Icon& GetLootBoxIcon(const IIconsDatabase& icons, meta::ELootBoxType type);
const Icon& GetLootBoxKeyIcon(const IIconsDatabase& icons, meta::ELootBoxType type);

/// In that place; a question where none is chosen, and a lock where none can be.
const Icon& GetLoadoutIconForAbility(const IIconsDatabase& icons, const inventory::AbilityId& ability,
                                     ELoadoutButtonType place);
/// As long as no weapon is chosen.
const Icon& GetLoadoutIconForWeapon(const IIconsDatabase& icons);
const Icon& GetLoadoutLockedIcon(const IIconsDatabase& icons);
const Icon& GetEmptySlotIcon(const IIconsDatabase& icons);
const Icon& GetDefaultWeaponSkin(const IIconsDatabase& icons, const inventory::ItemId& weapon);

} // namespace shell
