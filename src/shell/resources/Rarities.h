#pragma once

#include "core/tables/Database.h"
#include "inventory/ItemKinds.h"
#include "platform/ui/widgets/Card.h"

namespace shell {

/// How the cards of a rarity are told apart: by their colour, and by what else is set here.
struct RarityEntry {
    inventory::ERarity Rarity = inventory::ERarity::None;
    platform::Color Color;
    std::string BackSprite{};                    // an icon that lies large and faint behind the thing
    std::optional<platform::Color> BackColor{};  // of the card's ground
    std::optional<platform::Color> IconBorder{}; // of the line at its foot

    void Paint(platform::CardContent& content) const;
};
BOOST_DESCRIBE_STRUCT(RarityEntry, (), (Rarity, Color, BackSprite, BackColor, IconBorder))

/// Whether each rarity has one row in that list of a record.
template <class TRow>
std::string FaultOfRarities(const std::string& list, const std::vector<TRow>& rows) {
    std::string missing;
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<inventory::ERarity>>([&](auto rarity) {
        if (std::ranges::count(rows, rarity.value, &TRow::Rarity) != 1) {
            missing = rarity.name;
        }
    });
    return missing.empty() ? "" : list + ": expected one colour for the rarity " + missing;
}

struct RarityDatabaseAssets {
    static constexpr const char* ConfigName = "RarityDatabase";

    std::vector<RarityEntry> List;

    /// Each rarity needs an entry.
    std::string Fault() const { return FaultOfRarities("List", List); }
};
BOOST_DESCRIBE_STRUCT(RarityDatabaseAssets, (), (List))

using IRarityDatabase = core::IDatabase<inventory::ERarity, RarityEntry>;

class RarityDatabase final : public core::Extends<core::ADatabase<inventory::ERarity, RarityEntry>> {
public:
    explicit RarityDatabase(const RarityDatabaseAssets& assets);
};

} // namespace shell
