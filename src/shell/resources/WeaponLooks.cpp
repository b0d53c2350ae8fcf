/*
 * Picks the name of a weapon's look from its item id and applies attachments to a weapon model.
 * Attachments are applied in two passes, first the default look for each type and then the
 * requested items, so a type that isn't requested falls back to its default.
 */
#include "shell/resources/WeaponLooks.h"

#include "core/text/EnumName.h"
#include "platform/animation/Soldier.h"

namespace shell {

using inventory::EAttachmentType;

// Compares the whole id, so "Weapon.A45" gives "Revolver", while an id that isn't listed gives
// "Rifle". The result points to a string literal and stays valid for the whole run.
std::string_view LooksOfWeapon(const inventory::ItemId& weapon) {
    static constexpr std::pair<std::string_view, std::string_view> looks[] = {
        {"Weapon.FX200", "Pistol"},
        {"Weapon.A45", "Revolver"},
        {"Weapon.Strip", "Shotgun"},
        {"Weapon.Liberator", "SniperRifle"},
        {"Weapon.Stinger", "SubmachineGun"},
        {"Weapon.HeavyRain", "MachineGun"},
        {"Weapon.Cavalier", "RocketLauncher"},
        {"Weapon.MeleeCombatKnife", "Knife"},
        {"Weapon.MeleeKatana", "Sword"},
        {"Weapon.MeleeSledgehammer", "Hammer"},
        {"Consumable.SimpleGrenade", "Grenade"},
        {"Consumable.Battery", "Battery"},
        {"Armor.Common", "LightVest"},
        {"Armor.Rare", "Vest"},
        {"Armor.Epic", "HeavyVest"},
    };
    const auto found = std::ranges::find(looks, weapon.ToText(), [](const auto& row) { return row.first; });
    return found == std::end(looks) ? "Rifle" : found->second;
}

/// An attachment without a look of its own is the usual one.
static bool Show(const platform::SceneObject& weapon, EAttachmentType type, const std::string& look) {
    // A skin is painted on the model; any other type is fitted as a part, selected by the name of
    // its enumerator.
    return type == EAttachmentType::Skin ? platform::PaintWeapon(weapon, look)
                                         : platform::FitWeapon(weapon, core::EnumName(type), look);
}

void WeaponAttachmentsViewApplicator::ApplyAttachments(const platform::SceneObject& weapon,
                                                       const std::vector<inventory::AttachmentId>& attachments) const {
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<EAttachmentType>>(
        [&](auto type) { Show(weapon, type.value, {}); });
    for (const inventory::AttachmentId& id : attachments) {
        const inventory::AttachmentItem* item = _items.TryGet(id);
        // A look that the model lacks is only logged, and the loop goes on with the remaining
        // attachments. If two items share a type, the later one is applied last.
        if (item && !Show(weapon, item->Type, item->Template)) {
            core::Logger::LogError("'{0}' has no '{1}' to show as its {2}", weapon.Name(), item->Template, item->Type);
        }
    }
}

} // namespace shell
