#pragma once

#include "core/config/IConfigReader.h"
#include "core/math/Vectors.h"
#include "game/scenes/GameSceneConfigData.h"
#include "shell/scenery/Scenery.h"
#include "weapons/Bullets.h"

#include <optional>

namespace battle {

using shell::Scenery;
using shell::SceneryArea;

/// The area that holds a place, or plain looks.
const SceneryArea& AreaAt(const Scenery& scenery, const core::Vector3& place);
/// What a piece of a map stands for in the kit, by a word of its name; empty for walls and floors.
std::string_view UsualKindOf(std::string_view piece);

/// What the present map is made of: "Concrete", "Metal", "Wood", "Dirt", "Sand", "Textile" or "Glass", as one sees it.
/// Steps and hits sound by it, and what is hit splinters by it.
class MapSurfaces {
public:
    MapSurfaces(const core::IConfigReader& reader, const game::IGameSceneConfigDataContext& map)
        : _reader(reader), _map(map) {}

    /// The surface of a piece of the map by its name and tag, seen from a place just before it. What is no piece is its
    /// tag.
    std::string_view Of(const std::string& piece, std::string_view tag, const core::Vector3& before) const;
    /// The surface of what was struck.
    std::string_view Of(const weapons::BulletContactData& contact) const;

private:
    const Scenery& Looks() const;

    const core::IConfigReader& _reader;
    const game::IGameSceneConfigDataContext& _map;
    mutable std::optional<Scenery> _looks; // read when first asked for
};

} // namespace battle
