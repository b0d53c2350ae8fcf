/*
 * Applies a rarity's colours to a card and fills the table of rarities from the record.
 */
#include "shell/resources/Rarities.h"

#include "core/text/EnumName.h"

namespace shell {

void RarityEntry::Paint(platform::CardContent& content) const {
    content.color = Color;
    // Replaces the whole look, so nothing of an earlier one remains when BackSprite is empty.
    content.look = {{.isSymbol = true}, BackColor, IconBorder};
    if (!BackSprite.empty()) {
        content.look.back = platform::Sprite::Symbol(BackSprite);
    }
}

RarityDatabase::RarityDatabase(const RarityDatabaseAssets& assets) : Extends(core::TypeName<RarityDatabase>()) {
    for (const RarityEntry& entry : assets.List) {
        Add(entry.Rarity, std::make_shared<RarityEntry>(entry));
    }
}

} // namespace shell
