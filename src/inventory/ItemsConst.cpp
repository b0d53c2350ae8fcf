#include "inventory/ItemsConst.h"

#include <cctype>

namespace inventory::ItemsConst {

std::string NameOf(const ItemId& item) {
    if (item == UniversalAmmunition) {
        return "ammunition";
    }
    if (item == Grenade) {
        return "Grenade";
    }
    const std::string& id = item.ToText();
    std::string_view words = std::string_view(id).substr(id.find('.') + 1);
    constexpr std::string_view Melee = "Melee";
    constexpr std::string_view Explosive = "Explosive"; // what goes off is called as what was thrown or shot
    if (words.starts_with(Melee)) {
        words.remove_prefix(Melee.size());
    }
    if (words.ends_with(Explosive)) {
        words.remove_suffix(Explosive.size());
    }
    std::string name;
    for (size_t i = 0; i < words.size(); ++i) {
        if (i > 0 && std::isupper(words[i]) && std::islower(words[i - 1])) {
            name += ' ';
        }
        name += words[i];
    }
    return name;
}

} // namespace inventory::ItemsConst
