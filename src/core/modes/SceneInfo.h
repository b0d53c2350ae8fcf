#pragma once

#include "core/container/Implements.h"
#include "core/modes/GameModes.h"

#include <algorithm>
#include <string>
#include <vector>

namespace core {

/// The heights by which a character in the water is found and brought ashore.
struct SceneInfo {
    EScene Scene = EScene::Camp;
    float WaterLevel = 1.5f;
    float ShoreHeight = 30;    // 0: the shore is looked for from the character's own place
    float HighestHeight = 100; // above everything one can stand on
};
BOOST_DESCRIBE_STRUCT(SceneInfo, (), (Scene, WaterLevel, ShoreHeight, HighestHeight))

/// Which scenes are loaded for a map. The map scene's name is also that of its physics scene and of its points.
struct SceneLoadingInfo {
    EScene Scene = EScene::Camp;
    std::string SceneWithContext;
    std::string SceneWithMap;
};
BOOST_DESCRIBE_STRUCT(SceneLoadingInfo, (), (Scene, SceneWithContext, SceneWithMap))

/// The record "SceneInfoDatabase".
struct SceneInfoDatabaseAssets {
    static constexpr const char* ConfigName = "SceneInfoDatabase";

    std::vector<SceneInfo> SceneInfos;
    std::vector<SceneLoadingInfo> SceneLoadingInfos;
};
BOOST_DESCRIBE_STRUCT(SceneInfoDatabaseAssets, (), (SceneInfos, SceneLoadingInfos))

class ISceneInfoDatabase {
public:
    virtual ~ISceneInfoDatabase() = default;
    /// The scene's record, or the defaults when it has none.
    virtual SceneInfo Get(EScene scene) const = 0;
};

class SceneInfoDatabase final : public Implements<ISceneInfoDatabase> {
public:
    explicit SceneInfoDatabase(const SceneInfoDatabaseAssets& assets) : _assets(assets) {}

    SceneInfo Get(EScene scene) const override {
        const auto found = std::ranges::find(_assets.SceneInfos, scene, &SceneInfo::Scene);
        return found == _assets.SceneInfos.end() ? SceneInfo{.Scene = scene} : *found;
    }

private:
    const SceneInfoDatabaseAssets& _assets;
};

} // namespace core
