/*
 * Writes a player's loadout as text, with one line for each field shown and then the two tables of
 * weapon data. The ValueText overloads turn each type of value into text, and both the field lines
 * and TableText rely on them.
 */
#include "inventory/Loadout.h"

#include "core/text/StringExtensions.h"

namespace inventory {

namespace {

// The fallback for types without an overload of their own. For abilities and attachment lists, the
// compiler prefers the exact non-template overloads below.
template <class TValue>
std::string ValueText(const TValue& value) {
    return core::Format("{0}", value);
}
std::string ValueText(const std::optional<AbilityData>& ability) {
    // An empty ability slot still gets its line, with nothing after the colon.
    return ability ? ability->ToText() : "";
}
std::string ValueText(const std::vector<AttachmentId>& attachments) {
    return core::JoinC(attachments);
}

template <class TValue>
std::string TableText(const char* name, const core::Dictionary<ItemId, TValue>& table) {
    // Without this check, an empty table would leave a bare separator line.
    if (table.IsEmpty()) {
        return core::Format("{0} is empty\n", name);
    }
    std::string text = "----------------------------------------->>>\n";
    for (const auto& [id, value] : table) {
        text += core::Format("{0} itemId:{1}, upgradeLevel:{2}\n", name, id, ValueText(value));
    }
    return text;
}

} // namespace

std::string PlayerLoadoutInfo::ToText() const {
    std::string text = "PlayerLoadoutInfo\n";
    // Generic, so that each call picks the ValueText overload for its field's type.
    const auto add = [&](const char* name, const auto& value) {
        text += core::Format("{0}:{1}\n", name, ValueText(value));
    };
    add("PrimaryWeapon", PrimaryWeapon);
    add("SecondaryWeapon", SecondaryWeapon);
    add("ActiveAbility", ActiveAbility);
    add("KineticAbility", KineticAbility);
    add("PassiveAbility1", PassiveAbility1);
    add("PassiveAbility2", PassiveAbility2);
    add("AmmoCountOverride", AmmoCountOverride);
    return text + TableText("WeaponUpgrades", WeaponUpgrades) + TableText("WeaponAttachments", WeaponAttachments);
}

} // namespace inventory
