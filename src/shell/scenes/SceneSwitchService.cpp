#include "shell/scenes/SceneSwitchService.h"

#include "core/logging/Logger.h"
#include "physics/binding/PhysSerializedSceneBehaviour.h"
#include "platform/host/Device.h"
#include "shell/scenes/ScenePreloader.h"

namespace shell {

using platform::LoadSceneMode;

bool SceneSwitchService::SwitchForced(const players::MatchInfo& match, std::function<void()> onLoaded,
                                      std::function<void()> onGoBack) {
    if (_scenes.TryGet(match.Scene) && std::exchange(_isSwitching, false)) {
        _routines.StopRoutine(_routine);
    }
    return Switch(match, std::move(onLoaded), std::move(onGoBack));
}

bool SceneSwitchService::Switch(const players::MatchInfo& match, std::function<void()> onLoaded,
                                std::function<void()> onGoBack) {
    if (_isSwitching) {
        core::Logger::LogError("Switching scene error! Switching already in progress.");
        return false;
    }
    const game::SceneLoadingInfo* info = _scenes.TryGet(match.Scene);
    if (!info) {
        core::Logger::LogError("There is no map for the scene {0}", match.Scene);
        return false;
    }
    _isSwitching = true;
    if (_loadScreen) {
        _loadScreen->StartLoad(match);
    }
    _onGoBack = std::move(onGoBack);
    _routine = _routines.StartRoutine(Run({*info, match, std::move(onLoaded), ++_number}));
    return true;
}

core::Routine SceneSwitchService::Run(Destination destination) {
    // Whether another switch has replaced this one. An object in the new scene may have started it.
    const auto isGivenUp = [&] { return destination.number != _number; };
    try {
        co_await Load(destination);
        if (!isGivenUp()) {
            _isSwitching = false;
            destination.onLoaded();
        }
    } catch (const std::exception& error) {
        core::Logger::LogException(error);
        if (!isGivenUp()) {
            Fail(error.what());
        }
    }
}

core::Routine SceneSwitchService::Load(const Destination& destination) {
    co_await core::NextFrame(); // the caller may belong to the scene that is about to be unloaded
    UnloadCurrentScene();
    if (_loadScreen) {
        _loadScreen->SetProgress(0.3f);
    }
    co_await LoadScene(destination.info.SceneWithContext, LoadSceneMode::Single);
    // Frees the previous scene's memory, now that its GPU resources have been released too.
    platform::Device::ReturnFreeMemory();

    const bool isGameplay = _logic.CreateSceneContainer(destination.match);
    _containers.OnSceneLoadedNotify(_logic.SceneContainer());
    if (isGameplay) {
        _gameplayTypes.Install(_logic.SceneContainer());
    }
    _logic.BuildGameplayContainer();
    std::vector<std::shared_ptr<physics::PhysTransform>> transforms;
    if (isGameplay) {
        auto ground = _logic.CreatePhysicScene(destination.info.Scene);
        if (!ground) {
            throw core::Error("The map " + destination.info.SceneWithMap + " has no stored physics scene");
        }
        transforms = std::move(*ground);
    }

    co_await LoadScene(destination.info.SceneWithMap, LoadSceneMode::Additive);
    _tree.SetActiveScene(*_tree.FindScene(destination.info.SceneWithMap));
    BindViews(transforms);
    if (auto* preloader = _logic.SceneContainer().Find<IScenePreloader>()) {
        co_await preloader->Run();
    }
    platform::Device::ReturnFreeMemory(); // building the scene needed a lot of temporary memory
}

void SceneSwitchService::UnloadCurrentScene() {
    _containers.SceneClear();
    _tree.UnloadAll(); // views must not outlive the services they use, however long the next scene takes to load
    _logic.Dispose();
}

core::Routine SceneSwitchService::LoadScene(const std::string& name, LoadSceneMode mode) {
    const auto loading = _tree.Load(name, mode);
    if (_loadScreen) {
        _loadScreen->SetOperation(loading);
    }
    while (!loading->IsDone()) {
        co_await core::NextFrame();
    }
    if (loading->HasFailed()) {
        throw core::Error("The scene " + name + " could not be built: " + loading->Failure());
    }
}

void SceneSwitchService::BindViews(std::span<const std::shared_ptr<physics::PhysTransform>> transforms) {
    auto* sync = _logic.SceneContainer().Find<physics::IPhysViewSync>();
    if (!sync) {
        return; // the menu has no physics objects, and some matches aren't displayed
    }
    for (const auto& root : _tree.ActiveScene().Roots()) {
        if (const auto* map = root->FindInChildren<physics::PhysSerializedSceneBehaviour>()) {
            return sync->Add(transforms, map->Transforms, true);
        }
    }
}

void SceneSwitchService::OnEngineEventsFailed(const std::exception& error) {
    if (!_isSwitching && _loadScreen && _loadScreen->IsShown()) {
        _isSwitching = true;
        _routine = _routines.StartRoutine(GiveUp(error.what()));
    }
}

core::Routine SceneSwitchService::GiveUp(std::string reason) {
    co_await core::NextFrame(); // the failed update pass is still running
    Fail(reason);
}

void SceneSwitchService::Fail(const std::string& reason) {
    UnloadCurrentScene(); // the scene may be incomplete
    _isSwitching = false;
    if (_loadScreen) {
        _loadScreen->ShowFailure(reason, _onGoBack);
    }
}

} // namespace shell
