#pragma once

#include "core/mediation/EngineEvents.h"
#include "core/runtime/RoutineManagers.h"
#include "game/scenes/SceneInfo.h"
#include "match/SharedGameLogic.h"
#include "shell/scenes/LoadScreen.h"
#include "shell/scenes/SceneSwitch.h"
#include "shell/startup/ContainerController.h"

namespace shell {

class SceneSwitchService final : public core::Implements<ISceneSwitchService, core::IEngineEventBlocker> {
public:
    /// Without a load screen, failures are only logged.
    SceneSwitchService(core::IRoutineProjectManager& routines, ILoadScreenPresenter* loadScreen,
                       ContainerController& containers, const game::ISceneLoadingInfoDatabase& scenes,
                       IGameplayTypeInstaller& gameplayTypes, match::SharedGameLogic& logic, platform::SceneTree& tree)
        : _routines(routines),
          _loadScreen(loadScreen),
          _containers(containers),
          _scenes(scenes),
          _gameplayTypes(gameplayTypes),
          _logic(logic),
          _tree(tree) {}

    bool Switch(const players::MatchInfo& match, std::function<void()> onLoaded,
                std::function<void()> onGoBack) override;
    bool SwitchForced(const players::MatchInfo& match, std::function<void()> onLoaded,
                      std::function<void()> onGoBack) override;

    /// Whether a switch is in progress. The engine's events are blocked from the request until the new scene is
    /// complete.
    bool IsEngineEventsBlocked() const override { return _isSwitching; }
    /// If the load screen is still visible, unloads the scene and shows the error on the load screen. Without this, the
    /// load screen would never disappear.
    void OnEngineEventsFailed(const std::exception& error) override;

private:
    struct Destination {
        game::SceneLoadingInfo info;
        players::MatchInfo match;
        std::function<void()> onLoaded;
        int number;
    };

    core::Routine Run(Destination destination);
    core::Routine Load(const Destination& destination);
    core::Routine LoadScene(const std::string& name, platform::LoadSceneMode mode);
    void UnloadCurrentScene();
    void BindViews(std::span<const std::shared_ptr<physics::PhysTransform>> transforms);
    core::Routine GiveUp(std::string reason);
    void Fail(const std::string& reason);

    core::IRoutineProjectManager& _routines;
    ILoadScreenPresenter* _loadScreen;
    ContainerController& _containers;
    const game::ISceneLoadingInfoDatabase& _scenes;
    IGameplayTypeInstaller& _gameplayTypes;
    match::SharedGameLogic& _logic;
    platform::SceneTree& _tree;
    bool _isSwitching = false;
    int _number = 0; // number of the latest switch
    std::function<void()> _onGoBack;
    core::RoutineId _routine;
};

} // namespace shell
