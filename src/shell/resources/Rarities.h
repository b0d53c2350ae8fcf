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

using IRarityDatabase = core::IDatabase<inventory::ERarity, RarityEntry>;

class RarityDatabase final : public core::Extends<core::ADatabase<inventory::ERarity, RarityEntry>> {
public:
    RarityDatabase();
};

} // namespace shell
