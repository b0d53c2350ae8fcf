#include "shell/resources/Rarities.h"

#include "core/text/EnumName.h"

namespace shell {

void RarityEntry::Paint(platform::CardFace& face) const {
    face.color = Color;
    face.look = {{.isSymbol = true}, BackColor, IconBorder};
    if (!BackSprite.empty()) {
        face.look.back = platform::Sprite::Symbol(BackSprite);
    }
}

std::string RarityDatabaseAssets::Fault() const {
    std::string missing;
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<inventory::ERarity>>([&](auto rarity) {
        if (std::ranges::count(List, rarity.value, &RarityEntry::Rarity) != 1) {
            missing = rarity.name;
        }
    });
    return missing.empty() ? "" : "List: expected one colour for the rarity " + missing;
}

RarityDatabase::RarityDatabase(const RarityDatabaseAssets& assets) : Extends(core::TypeName<RarityDatabase>()) {
    for (const RarityEntry& entry : assets.List) {
        Add(entry.Rarity, std::make_shared<RarityEntry>(entry));
    }
}

} // namespace shell
