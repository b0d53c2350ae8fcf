#pragma once

#include "core/config/IConfigReader.h"
#include "game/scenes/GameSceneConfigData.h"
#include "physics/IPhysCreator.h"
#include "physics/PhysSettings.h"
#include "physics/scene/PhysSceneInfo.h"

#include <optional>

namespace physics {

/// Brings the stored physics scene of a map into the world, and its points into the match.
class PhysSceneHelper {
public:
    PhysSceneHelper(const IPhysSettings& settings, IPhysCreator& creator, game::IGameSceneConfigDataContext& points,
                    const core::IConfigReader& reader)
        : _settings(settings), _creator(creator), _points(points), _reader(reader) {}

    /// Reads the map's scene and makes its points those of the match. Nothing when the map has no stored scene.
    std::optional<PhysSceneInfo> TryPreloadSceneData(const std::string& name);
    /// Reads the map's scene in the same way and creates it. It belongs to no entity.
    std::optional<std::vector<std::shared_ptr<PhysTransform>>> SpawnScene(const std::string& name);

private:
    const IPhysSettings& _settings;
    IPhysCreator& _creator;
    game::IGameSceneConfigDataContext& _points;
    const core::IConfigReader& _reader;
};

} // namespace physics
