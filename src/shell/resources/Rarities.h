#pragma once

#include "core/tables/Database.h"
#include "inventory/ItemKinds.h"
#include "platform/ui/widgets/Card.h"

namespace shell {

/// The appearance of cards for items of one rarity.
struct RarityEntry {
    inventory::ERarity Rarity = inventory::ERarity::None;
    platform::Color Color;
    std::string BackSprite{};                    // icon, drawn large and faint behind the item
    std::optional<platform::Color> BackColor{};  // background of the card
    std::optional<platform::Color> IconBorder{}; // line at the bottom of the card

    void Paint(platform::CardContent& content) const;
};
BOOST_DESCRIBE_STRUCT(RarityEntry, (), (Rarity, Color, BackSprite, BackColor, IconBorder))

/// Returns an error message unless the list has exactly one row for each rarity.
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

    /// Returns an error message unless there is exactly one entry for each rarity.
    std::string Fault() const { return FaultOfRarities("List", List); }
};
BOOST_DESCRIBE_STRUCT(RarityDatabaseAssets, (), (List))

using IRarityDatabase = core::IDatabase<inventory::ERarity, RarityEntry>;

class RarityDatabase final : public core::Extends<core::ADatabase<inventory::ERarity, RarityEntry>> {
public:
    explicit RarityDatabase(const RarityDatabaseAssets& assets);
};

} // namespace shell
