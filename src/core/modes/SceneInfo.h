#pragma once

#include "core/container/Implements.h"
#include "core/modes/GameModes.h"
#include "core/tables/Database.h"
#include "core/text/Format.h"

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

/// Where a mode is played.
struct GameModeInfo {
    EGameMode GameMode = EGameMode::Unknown;
    bool IsEnabled = true;
    std::vector<EScene> Scenes;      // a match is played on one of these
    std::vector<EScene> ScenesDebug; // offered to developers besides
};
BOOST_DESCRIBE_STRUCT(GameModeInfo, (), (GameMode, IsEnabled, Scenes, ScenesDebug))

/// The record "SceneInfoDatabase".
struct SceneInfoDatabaseAssets {
    static constexpr const char* ConfigName = "SceneInfoDatabase";

    std::vector<SceneInfo> SceneInfos;
    std::vector<SceneLoadingInfo> SceneLoadingInfos;
    std::vector<core::GameModeInfo> GameModeInfo;
};
BOOST_DESCRIBE_STRUCT(SceneInfoDatabaseAssets, (), (SceneInfos, SceneLoadingInfos, GameModeInfo))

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

class ISceneLoadingInfoDatabase {
public:
    virtual ~ISceneLoadingInfoDatabase() = default;
    /// Null for a scene that can't be loaded.
    virtual const SceneLoadingInfo* TryGet(EScene scene) const = 0;
    /// The same, but such a scene is an error.
    const SceneLoadingInfo& Get(EScene scene) const {
        if (const SceneLoadingInfo* info = TryGet(scene)) {
            return *info;
        }
        throw KeyNotFoundError(Format("There is no map for the scene {0}", scene));
    }
};

class SceneLoadingInfoDatabase final : public Implements<ISceneLoadingInfoDatabase> {
public:
    explicit SceneLoadingInfoDatabase(const SceneInfoDatabaseAssets& assets) : _assets(assets) {}

    const SceneLoadingInfo* TryGet(EScene scene) const override {
        const auto found = std::ranges::find(_assets.SceneLoadingInfos, scene, &SceneLoadingInfo::Scene);
        return found == _assets.SceneLoadingInfos.end() ? nullptr : &*found;
    }

private:
    const SceneInfoDatabaseAssets& _assets;
};

using IGameModeInfoDatabase = IDatabase<EGameMode, GameModeInfo>;

class GameModeInfoDatabase final : public Extends<ADatabase<EGameMode, GameModeInfo>> {
public:
    explicit GameModeInfoDatabase(const SceneInfoDatabaseAssets& assets) : Extends(TypeName<GameModeInfoDatabase>()) {
        for (const GameModeInfo& info : assets.GameModeInfo) {
            Add(info.GameMode, std::make_shared<GameModeInfo>(info));
        }
    }
};

} // namespace core
