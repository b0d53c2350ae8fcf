/*
 * Turns ranks, modes, currencies, loot boxes and loadout places into icon ids and looks them up.
 * Loot boxes and their keys are first converted to currencies, so they need no icon rows of their
 * own. Unknown ids give the database's empty icon.
 */
#include "shell/resources/ItemIcons.h"

#include "inventory/Attachments.h"

namespace shell {

const Icon& GetRankIcon(const IIconsDatabase& icons, meta::ERankName rank) {
    return icons.Get(core::Format("Rank.{0}", rank));
}

const Icon& GetGameSubModeIcon(const IIconsDatabase& icons, core::EGameSubMode subMode) {
    return icons.Get(core::Format("GameSubMode.{0}", subMode));
}

const Icon& GetDamageTypeIcon(const IIconsDatabase& icons, inventory::EDamageType type) {
    return icons.Get(core::ToText(type));
}

const Icon& GetMinimapIcon(const IIconsDatabase& icons, const std::string& name) {
    return icons.Get("Minimap." + name);
}

const Icon& GetCurrencyIcon(const IIconsDatabase& icons, meta::ECurrencyType currency) {
    return icons.Get(core::Format("Currency.{0}", currency));
}

const Icon& GetBigCurrencyIcon(const IIconsDatabase& icons, meta::ECurrencyType currency) {
    // A separate row from the small icon; if it is absent, the lookup doesn't fall back to
    // "Currency.{0}".
    return icons.Get(core::Format("Currency.{0}.Big", currency));
}

const Icon& GetSoftPackIcon(const IIconsDatabase& icons, meta::ECurrencyType currency) {
    return icons.Get(core::Format("pack.Cores.{0}", currency));
}

const Icon& GetLootBoxIcon(const IIconsDatabase& icons, meta::ELootBoxType type) {
    return GetCurrencyIcon(icons, meta::LootBoxToCurrency(type));
}

const Icon& GetLootBoxKeyIcon(const IIconsDatabase& icons, meta::ELootBoxType type) {
    return GetCurrencyIcon(icons, meta::LootBoxToKeyCurrency(type));
}

const Icon& GetLoadoutIconForAbility(const IIconsDatabase& icons, const inventory::AbilityId& ability,
                                     ELoadoutButtonType place) {
    using enum ELoadoutButtonType;
    // Checked before the place, so an unchosen passive ability shows the question mark and not the
    // lock.
    if (ability.IsNull()) {
        return GetLoadoutIconForWeapon(icons);
    }
    const bool isPassive = place == Passive1 || place == Passive2;
    // This comparison is case-sensitive, unlike the icon lookup.
    if (isPassive && ability.ToText() == "Locked") {
        return GetLoadoutLockedIcon(icons);
    }
    // The Active and Kinetic places have their own drawings: an ability "Dash" is looked up as
    // "LoadoutWindow.Dash" there, but as "Dash" in a passive place. An id "Locked" in the Active
    // place therefore reaches the same row as GetLoadoutLockedIcon.
    return icons.Get((place == Active || place == Kinetic ? "LoadoutWindow." : "") + ability.ToText());
}

const Icon& GetLoadoutIconForWeapon(const IIconsDatabase& icons) {
    return icons.Get("LoadoutWindow.Question");
}

const Icon& GetLoadoutLockedIcon(const IIconsDatabase& icons) {
    return icons.Get("LoadoutWindow.Locked");
}

const Icon& GetEmptySlotIcon(const IIconsDatabase& icons) {
    return icons.Get("EmptySlotIcon");
}

const Icon& GetDefaultWeaponSkin(const IIconsDatabase& icons, const inventory::ItemId& weapon) {
    return icons.Get(inventory::GetDefaultId(weapon, inventory::EAttachmentType::Skin).ToText());
}

} // namespace shell
