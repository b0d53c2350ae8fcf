/*
 * Turns an item id into a readable name by dropping its prefix and kind and putting spaces between
 * its words.
 */
#include "inventory/ItemsConst.h"

#include <cctype>

namespace inventory::ItemsConst {

std::string NameOf(const ItemId& item) {
    if (item == UniversalAmmunition) {
        return "ammunition";
    }
    // The general rule below would give "Simple Grenade".
    if (item == Grenade) {
        return "Grenade";
    }
    std::string_view id = item.ToText();
    // Without a dot, find returns npos and adding 1 wraps to 0, so the whole id is kept.
    id.remove_prefix(id.find('.') + 1);
    for (const std::string_view kind : {"Melee", "Explosive"}) { // "Katana", and "Grenade" for what exploded
        id.remove_prefix(id.starts_with(kind) ? kind.size() : 0);
        id.remove_suffix(id.ends_with(kind) ? kind.size() : 0);
    }
    std::string name;
    for (const char letter : id) {
        // Only a capital after a small letter starts a new word: "HeavyRain" becomes "Heavy Rain",
        // but "FX200" stays whole.
        if (std::isupper(letter) && !name.empty() && std::islower(name.back())) {
            name += ' ';
        }
        name += letter;
    }
    return name;
}

} // namespace inventory::ItemsConst
