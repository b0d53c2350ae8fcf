#pragma once

#include "core/tables/Database.h"
#include "inventory/ItemKinds.h"
#include "platform/drawing/Color.h"

namespace shell {

/// How cards, borders and buttons of a rarity are told apart.
struct RarityEntry {
    inventory::ERarity Rarity = inventory::ERarity::None;
    platform::Color Color;
};
BOOST_DESCRIBE_STRUCT(RarityEntry, (), (Rarity, Color))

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
