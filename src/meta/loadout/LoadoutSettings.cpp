/*
 * Formats the loadout as text and changes the stored one. Set replaces and saves it, then tells
 * the listeners, while SetDefaultWeapons edits two slots in place without raising OnChangeData.
 */
#include "meta/loadout/LoadoutSettings.h"

#include "core/text/StringExtensions.h"
#include "inventory/ItemsConst.h"

namespace meta {

std::string WeaponAttachmentsData::ToText() const {
    return core::Format("{0}: {1}", ItemId, core::JoinC(Attachments));
}

std::string LoadoutSettingsData::ToText() const {
    std::string text = "LoadoutSettingsData info:\n";
    const auto add = [&](const char* name, const auto& value) { text += core::Format("{0}:{1}\n", name, value); };
    add("ActiveAbility", ActiveAbility);
    add("KineticAbility", KineticAbility);
    add("PassiveAbility1", PassiveAbility1);
    add("PassiveAbility2", PassiveAbility2);
    add("PrimaryWeapon", PrimaryWeapon);
    add("SecondaryWeapon", SecondaryWeapon);
    add("AmmoCountOverride", AmmoCountOverride);
    add("WeaponAttachments", Attachments.size());
    for (const WeaponAttachmentsData& weapon : Attachments) {
        text += weapon.ToText() + "\n";
    }
    return text;
}

void LoadoutSettingsStorage::Set(const LoadoutSettingsData& data) {
    _stored.Set(data);
    // Raised after storing, so a listener that calls Get already sees the new loadout. It receives
    // a reference to the stored object, not to the argument.
    OnChangeData(_stored.Get());
}

void LoadoutSettingsStorage::SetDefaultWeapons() {
    _stored.Data().PrimaryWeapon = inventory::ItemsConst::Spearhead;
    _stored.Data().SecondaryWeapon = inventory::ItemsConst::Fx200;
}

} // namespace meta
