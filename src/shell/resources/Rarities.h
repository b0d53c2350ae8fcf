#pragma once

#include "core/tables/Database.h"
#include "inventory/ItemKinds.h"
#include "platform/ui/pieces/Card.h"

namespace shell {

/// How the cards of a rarity are told apart: by their colour, and by what else is set here.
struct RarityEntry {
    inventory::ERarity Rarity = inventory::ERarity::None;
    platform::Color Color;
    std::string BackSprite{};                    // an icon that lies large and faint behind the thing
    std::optional<platform::Color> BackColor{};  // of the card's ground
    std::optional<platform::Color> IconBorder{}; // of the line at its foot

    void Paint(platform::CardFace& face) const;
};
BOOST_DESCRIBE_STRUCT(RarityEntry, (), (Rarity, Color, BackSprite, BackColor, IconBorder))

struct RarityDatabaseAssets {
    static constexpr const char* ConfigName = "RarityDatabase";

    std::vector<RarityEntry> List;

    /// Each rarity needs an entry.
    std::string Fault() const;
};
BOOST_DESCRIBE_STRUCT(RarityDatabaseAssets, (), (List))

using IRarityDatabase = core::IDatabase<inventory::ERarity, RarityEntry>;

class RarityDatabase final : public core::Extends<core::ADatabase<inventory::ERarity, RarityEntry>> {
public:
    explicit RarityDatabase(const RarityDatabaseAssets& assets);
};

} // namespace shell
