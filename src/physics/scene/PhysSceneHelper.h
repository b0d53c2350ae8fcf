#pragma once

#include "core/config/IConfigReader.h"
#include "game/scenes/GameSceneConfigData.h"
#include "physics/IPhysCreator.h"
#include "physics/PhysSettings.h"
#include "physics/scene/PhysSceneInfo.h"

#include <optional>

namespace physics {

/// Loads the stored physics scene of a map into the world, and its points of interest into the match.
class PhysSceneHelper {
public:
    PhysSceneHelper(const IPhysSettings& settings, IPhysCreator& creator, game::IGameSceneConfigDataContext& points,
                    const core::IConfigReader& reader)
        : _settings(settings), _creator(creator), _points(points), _reader(reader) {}

    /// Reads the map's scene, and provides its points of interest to the match. Returns nullopt if the map has no
    /// stored scene.
    std::optional<PhysSceneInfo> TryPreloadSceneData(const std::string& name);
    /// Like TryPreloadSceneData, but also creates the scene in the world. Its objects belong to no entity.
    std::optional<std::vector<std::shared_ptr<PhysTransform>>> SpawnScene(const std::string& name);

private:
    const IPhysSettings& _settings;
    IPhysCreator& _creator;
    game::IGameSceneConfigDataContext& _points;
    const core::IConfigReader& _reader;
};

} // namespace physics
