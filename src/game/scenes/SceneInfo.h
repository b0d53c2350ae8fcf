#pragma once

#include "core/container/Implements.h"
#include "core/tables/Database.h"
#include "core/text/Format.h"
#include "game/modes/GameModes.h"

#include <algorithm>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace game {

/// Heights in metres, used to find characters that have fallen into the water and to bring them ashore.
struct SceneInfo {
    static constexpr std::string_view Required[] = {"Scene", "WaterLevel", "ShoreHeight", "HighestHeight"};

    EScene Scene = EScene::Camp;
    float WaterLevel = 1.5f;
    // A ray at half this height, from the character towards the centre of the map, finds the shore. If 0, there is no
    // ray, and the search for dry land starts at the character's own position.
    float ShoreHeight = 30;
    float HighestHeight = 100; // above everything that players can stand on

    EScene RowId() const { return Scene; }
};
BOOST_DESCRIBE_STRUCT(SceneInfo, (), (Scene, WaterLevel, ShoreHeight, HighestHeight))

/// The scenes to load for a map. The map's physics scene and its points of interest have the same name as its map
/// scene.
struct SceneLoadingInfo {
    EScene Scene = EScene::Camp;
    std::string SceneWithContext;
    std::string SceneWithMap;

    EScene RowId() const { return Scene; }
};
BOOST_DESCRIBE_STRUCT(SceneLoadingInfo, (), (Scene, SceneWithContext, SceneWithMap))

/// The maps for a game mode.
struct GameModeInfo {
    EGameMode GameMode = EGameMode::Unknown;
    bool IsEnabled = true;
    std::vector<EScene> Scenes;      // one of these is used for a match
    std::vector<EScene> ScenesDebug; // additional maps for developers

    EGameMode RowId() const { return GameMode; }
};
BOOST_DESCRIBE_STRUCT(GameModeInfo, (), (GameMode, IsEnabled, Scenes, ScenesDebug))

/// The configuration of maps and game modes.
struct SceneInfoDatabaseAssets {
    static constexpr const char* ConfigName = "SceneInfoDatabase";

    std::vector<SceneInfo> SceneInfos;
    std::vector<SceneLoadingInfo> SceneLoadingInfos;
    std::vector<game::GameModeInfo> GameModeInfo;
};
BOOST_DESCRIBE_STRUCT(SceneInfoDatabaseAssets, (), (SceneInfos, SceneLoadingInfos, GameModeInfo))

/// Returns the scene that a mode uses for a map, or nullopt if the mode isn't played there.
inline std::optional<EScene> FindScene(const SceneInfoDatabaseAssets& assets, EGameMode mode, std::string_view map) {
    for (const GameModeInfo& info : assets.GameModeInfo) {
        for (const SceneLoadingInfo& loading : assets.SceneLoadingInfos) {
            if (info.GameMode == mode && loading.SceneWithMap == map &&
                std::ranges::count(info.Scenes, loading.Scene)) {
                return loading.Scene;
            }
        }
    }
    return {};
}

class ISceneInfoDatabase {
public:
    virtual ~ISceneInfoDatabase() = default;
    /// Returns the water level and the other heights of a scene, or default values if the table doesn't contain it.
    virtual SceneInfo Get(EScene scene) const = 0;
};

class SceneInfoDatabase final : public core::Implements<ISceneInfoDatabase> {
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
    /// Returns null if the scene can't be loaded.
    virtual const SceneLoadingInfo* TryGet(EScene scene) const = 0;
    /// Throws if the scene can't be loaded.
    const SceneLoadingInfo& Get(EScene scene) const {
        if (const SceneLoadingInfo* info = TryGet(scene)) {
            return *info;
        }
        throw core::KeyNotFoundError(core::Format("There is no map for the scene {0}", scene));
    }
};

class SceneLoadingInfoDatabase final : public core::Implements<ISceneLoadingInfoDatabase> {
public:
    explicit SceneLoadingInfoDatabase(const SceneInfoDatabaseAssets& assets) : _assets(assets) {}

    const SceneLoadingInfo* TryGet(EScene scene) const override {
        const auto found = std::ranges::find(_assets.SceneLoadingInfos, scene, &SceneLoadingInfo::Scene);
        return found == _assets.SceneLoadingInfos.end() ? nullptr : &*found;
    }

private:
    const SceneInfoDatabaseAssets& _assets;
};

using IGameModeInfoDatabase = core::IDatabase<EGameMode, GameModeInfo>;

class GameModeInfoDatabase final : public core::Extends<core::ADatabase<EGameMode, GameModeInfo>> {
public:
    explicit GameModeInfoDatabase(const SceneInfoDatabaseAssets& assets)
        : Extends(core::TypeName<GameModeInfoDatabase>()) {
        for (const GameModeInfo& info : assets.GameModeInfo) {
            Add(info.GameMode, std::make_shared<GameModeInfo>(info));
        }
    }
};

} // namespace game
