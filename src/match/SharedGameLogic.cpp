#include "match/SharedGameLogic.h"

#include "core/ids/IdGenerator.h"
#include "core/installers/MediatorsInstaller.h"
#include "core/logging/Logger.h"
#include "core/mediation/EngineEvents.h"
#include "core/random/RandomProvider.h"
#include "game/scenes/GameSceneConfigData.h"
#include "game/scenes/SceneInfo.h"
#include "inventory/InventoryInstallers.h"
#include "match/GameModeHelper.h"
#include "match/MatchRules.h"
#include "match/MatchStatusSystem.h"
#include "match/NetworkHelper.h"
#include "match/SharedInstaller.h"
#include "physics/PhysInstaller.h"
#include "physics/scene/PhysSceneHelper.h"
#include "players/PlayersInstaller.h"

namespace match {

using core::RawInstaller;

bool SharedGameLogic::CreateSceneContainer(const players::MatchInfo& match) {
    // A copy, because the match that is about to end may own the original.
    auto info = std::make_unique<players::MatchInfo>(match);
    Dispose();
    _sceneContainer = std::make_unique<core::Container>(&_project);
    const game::EGameMode gameMode = info->GameMode;
    if (info->RandomSeed == 0) {
        info->RandomSeed = core::RandomProvider().Seed();
    }
    const int32_t seed = info->RandomSeed;
    _sceneContainer->BindInstance(std::move(info));
    const PlayableMode* mode = GameModeHelper::Find(gameMode);
    if (!mode) {
        return false;
    }
    core::Container& container = *_sceneContainer;
    BindRules(container);
    container.Bind<NetworkHelper>();
    container.BindFactory<core::IdGenerator>([](core::Container& match) {
        auto ids = std::make_unique<core::IdGenerator>();
        if (!players::IsSimulated(match)) {
            ids->SkipServerIds();
        }
        return ids;
    });
    container.Bind<core::RandomProvider>().As<core::IRandomProvider>();
    container.Bind<core::RandomProvider>().As<core::INonSyncRandomProvider>();
    container.Bind<core::RandomProvider>().As<core::IBotRandomProvider>();
    core::Random seeds(seed);
    SetRandomSeed(seed);
    container.Get<core::INonSyncRandomProvider>().SetSeed(seeds.Next());
    container.Get<core::IBotRandomProvider>().SetSeed(seeds.Next());
    container.Bind<game::GameSceneConfigDataContext>();
    RawInstaller::Install<physics::RawPhysInitializationInstaller>(container);
    RawInstaller::Install<players::RawPlayersInstaller>(container);
    RawInstaller::Install<RawSharedInstaller>(container);
    container.Bind<MatchStatus>();
    if (players::IsSimulated(container)) {
        mode->InstallRules(container);       // replaces some of the shared bindings
        container.Bind<MatchStatusSystem>(); // updated after everything that it reports
    } else {
        mode->InstallReplicatedRules(container);
    }
    RawInstaller::Install<inventory::RawInventoryInstaller>(container);
    RawInstaller::Install<core::MediatorsInstaller>(container);
    return true;
}

void SharedGameLogic::BuildGameplayContainer() {
    // Resets the seeds, so that the random numbers used up by choosing the players don't affect the match: the same
    // players and the same seed always give the same match.
    const auto resetSeed = [](core::IRandomProvider* random) {
        if (random) {
            random->SetSeed(random->Seed());
        }
    };
    resetSeed(SceneContainer().Find<core::IRandomProvider>());
    resetSeed(SceneContainer().Find<core::INonSyncRandomProvider>());
    resetSeed(SceneContainer().Find<core::IBotRandomProvider>());
    SceneContainer().Build();
}

std::optional<std::vector<std::shared_ptr<physics::PhysTransform>>>
SharedGameLogic::CreatePhysicScene(game::EScene scene) {
    const auto& info = _project.Get<game::ISceneLoadingInfoDatabase>().Get(scene);
    return SceneContainer().Get<physics::PhysSceneHelper>().SpawnScene(info.SceneWithMap);
}

void SharedGameLogic::Update(float deltaTime) {
    auto& events = SceneContainer().Get<core::IEngineEventMediator>();
    events.Update(deltaTime);
    events.LateUpdate();
}

void SharedGameLogic::Dispose() {
    auto match = std::exchange(_sceneContainer, nullptr);
    if (!match) {
        return;
    }
    try {
        match->Dispose();
    } catch (const std::exception& error) {
        core::Logger::LogException(error);
    }
    _endedMatches.Keep(std::move(match));
}

void SharedGameLogic::SetRandomSeed(int32_t seed) {
    SceneContainer().Get<core::IRandomProvider>().SetSeed(seed);
}

core::Container& SharedGameLogic::SceneContainer() {
    if (!_sceneContainer) {
        throw core::InvalidOperationError("No match is running.");
    }
    return *_sceneContainer;
}

} // namespace match
