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

/// Returns the area that contains a place, or a default area if there is none.
const SceneryArea& AreaAt(const Scenery& scenery, const core::Vector3& position);
/// Returns the kind of prop that a piece of a map represents, based on a word in its name; empty for walls and floors.
std::string_view PropKindOf(std::string_view piece);

/// Determines what parts of the current map are made of, judging by their appearance: "Concrete", "Metal", "Wood",
/// "Dirt", "Sand", "Textile" or "Glass". The result selects the sounds of footsteps and hits, and the debris of hits.
class MapSurfaces {
public:
    MapSurfaces(const core::IConfigReader& reader, const game::IGameSceneConfigDataContext& map)
        : _reader(reader), _map(map) {}

    /// Returns the surface of a piece of the map, by its name and tag. `pointInFront` is a point just in front of the
    /// surface. Returns the tag itself if it isn't the tag of a map piece.
    std::string_view Of(const std::string& piece, std::string_view tag, const core::Vector3& pointInFront) const;
    /// Returns the surface that a bullet has hit.
    std::string_view Of(const weapons::BulletContactData& contact) const;

private:
    const Scenery& GetScenery() const;

    const core::IConfigReader& _reader;
    const game::IGameSceneConfigDataContext& _map;
    mutable std::optional<Scenery> _scenery; // loaded on first use
};

} // namespace battle
