/*
 * Builds icon ids from a fixed prefix, an enum value or an item id, and looks them up in the icon
 * database. Every getter ends in Find, so an unknown id gives the database's empty icon and a
 * logged error, not a failure the caller has to handle. The results are references obtained from
 * the database, so they must not outlive it.
 */
#pragma once

#include "game/modes/GameModes.h"
#include "inventory/Abilities.h"
#include "inventory/Attachments.h"
#include "meta/levels/Levels.h"
#include "shell/resources/Icons.h"

/// Icons for ids and enum values.
namespace shell::IconsDatabaseExtensions {

template <class... Parts>
const Icon& Find(const IIconsDatabase& icons, const Parts&... parts) {
    // Joins the parts in order without separators, so a prefix must bring its own dot: "Minimap."
    // and "Ammo" give "Minimap.Ammo". At least one part is required, since an empty fold over +
    // doesn't compile.
    return icons.Get((core::ToText(parts) + ...));
}

inline const platform::Sprite& GetRankIcon(const IIconsDatabase& icons, meta::ERankName rank) {
    return Find(icons, "Rank.", rank).Sprite;
}
inline const platform::Sprite& GetGameSubModeIcon(const IIconsDatabase& icons, game::EGameSubMode subMode) {
    return Find(icons, "GameSubMode.", subMode).Sprite;
}
inline const platform::Sprite& GetDamageTypeIcon(const IIconsDatabase& icons, inventory::EDamageType type) {
    // Has no prefix, so the names of damage types share one set of ids with abilities and skins.
    return Find(icons, type).Sprite;
}
/// Returns a minimap icon by name, e.g. "HealthDrop" or "Ammo".
inline const platform::Sprite& GetMinimapIcon(const IIconsDatabase& icons, std::string_view name) {
    return Find(icons, "Minimap.", name).Sprite;
}

inline const platform::Sprite& GetCurrencyIcon(const IIconsDatabase& icons, inventory::ECurrencyType currency) {
    return Find(icons, "Currency.", currency).Sprite;
}

/// Returns the placeholder shown until a weapon is chosen.
inline const platform::Sprite& GetLoadoutIconForWeapon(const IIconsDatabase& icons) {
    return Find(icons, "LoadoutWindow.Question").Sprite;
}
inline const platform::Sprite& GetLoadoutLockedIcon(const IIconsDatabase& icons) {
    return Find(icons, "LoadoutWindow.Locked").Sprite;
}
inline const platform::Sprite& GetEmptySlotIcon(const IIconsDatabase& icons) {
    return Find(icons, "EmptySlotIcon").Sprite;
}
/// Returns the ability's icon, or the placeholder if no ability is chosen.
inline const platform::Sprite& GetAbilityIcon(const IIconsDatabase& icons, const inventory::AbilityId& ability) {
    return ability.IsNull() ? GetLoadoutIconForWeapon(icons) : Find(icons, ability).Sprite;
}
inline const Icon& GetDefaultWeaponSkin(const IIconsDatabase& icons, const inventory::ItemId& weapon) {
    // Looks up the id of the weapon's default skin, not the weapon's own id.
    return Find(icons, inventory::GetDefaultId(weapon, inventory::EAttachmentType::Skin));
}

} // namespace shell::IconsDatabaseExtensions
