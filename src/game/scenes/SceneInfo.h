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

/// The heights by which a character in the water is found and brought ashore.
struct SceneInfo {
    static constexpr std::string_view Required[] = {"Scene", "WaterLevel", "ShoreHeight", "HighestHeight"};

    EScene Scene = EScene::Camp;
    float WaterLevel = 1.5f;
    float ShoreHeight = 30;    // 0: the shore is looked for from the character's own place
    float HighestHeight = 100; // above everything one can stand on

    EScene RowId() const { return Scene; }
};
BOOST_DESCRIBE_STRUCT(SceneInfo, (), (Scene, WaterLevel, ShoreHeight, HighestHeight))

/// The scenes that are loaded for a map. The map scene's name is also that of its physics scene and of its points.
struct SceneLoadingInfo {
    EScene Scene = EScene::Camp;
    std::string SceneWithContext;
    std::string SceneWithMap;

    EScene RowId() const { return Scene; }
};
BOOST_DESCRIBE_STRUCT(SceneLoadingInfo, (), (Scene, SceneWithContext, SceneWithMap))

/// The maps where a mode is played.
struct GameModeInfo {
    EGameMode GameMode = EGameMode::Unknown;
    bool IsEnabled = true;
    std::vector<EScene> Scenes;      // a match is played on one of these
    std::vector<EScene> ScenesDebug; // offered to developers besides

    EGameMode RowId() const { return GameMode; }
};
BOOST_DESCRIBE_STRUCT(GameModeInfo, (), (GameMode, IsEnabled, Scenes, ScenesDebug))

/// The record "SceneInfoDatabase".
struct SceneInfoDatabaseAssets {
    static constexpr const char* ConfigName = "SceneInfoDatabase";

    std::vector<SceneInfo> SceneInfos;
    std::vector<SceneLoadingInfo> SceneLoadingInfos;
    std::vector<game::GameModeInfo> GameModeInfo;
};
BOOST_DESCRIBE_STRUCT(SceneInfoDatabaseAssets, (), (SceneInfos, SceneLoadingInfos, GameModeInfo))

/// The scene by which a mode knows a map; nothing when it isn't played there.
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
    /// The scene's record, or the defaults when it has none.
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
    /// Null for a scene that can't be loaded.
    virtual const SceneLoadingInfo* TryGet(EScene scene) const = 0;
    /// Finds a scene that must be there: one that can't be loaded is an error.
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
