#include "shell/resources/Rarities.h"

#include "platform/ui/Style.h"

namespace shell {

RarityDatabase::RarityDatabase() : Extends(core::TypeName<RarityDatabase>()) {
    using enum inventory::ERarity;
    using namespace platform;
    for (const RarityEntry& entry : {RarityEntry{None, Style::Track},
                                     {Common, Style::FaintInk},
                                     {Rare, Style::Armour},
                                     {Epic, Style::Energy},
                                     {Legendary, Style::Accent}}) {
        Add(entry.Rarity, std::make_shared<RarityEntry>(entry));
    }
}

} // namespace shell
