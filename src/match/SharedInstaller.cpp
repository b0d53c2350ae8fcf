#include "match/SharedInstaller.h"

#include "inventory/InventoryInstallers.h"
#include "match/CommandBroadcaster.h"
#include "match/GameTimeProvider.h"
#include "match/GameplaySignals.h"
#include "match/GameplayStatistics.h"
#include "match/KillTracker.h"
#include "match/ReplicatedMatch.h"
#include "match/states/GameplayFsm.h"
#include "match/states/MatchStateSystem.h"
#include "match/states/SharedStates.h"
#include "players/bodies/PlayerCollisions.h"
#include "players/movement/CharacterContextHelper.h"
#include "players/movement/CharacterFsm.h"
#include "players/movement/CharacterStates.h"
#include "weapons/ConsumablesInstaller.h"
#include "weapons/FlightInstaller.h"

namespace match {

void RawSharedInstaller::InstallBindings() {
    using namespace players;
    core::Container& container = Container();
    container.Bind<GameplaySignalBus>();
    container.Bind<GameOverSignalHandler>().Eager();
    container.Bind<GameStartSignalHandler>().Eager();
    container.Bind<GameLeaveSignalHandler>().Eager();
    container.Bind<GameLoadedSignalHandler>().Eager();
    container.Bind<GameTimeProvider>();

    container.Bind<GroundState>();
    container.Bind<JetpackFlyingState>();
    container.Bind<FallingState>();
    container.Bind<GlidingState>();
    container.Bind<JumpingState>();
    container.Bind<SprintState>();
    container.Bind<WaterState>();
    container.Bind<CharacterFsm>().AndSelf();
    container.Bind<CharacterContextHelper>().AndSelf();

    core::RawInstaller::Install<weapons::RawFlightInstaller>(container);
    core::RawInstaller::Install<weapons::RawConsumablesInstaller>(container);

    container.Bind<PlayerCollisionHandler>();
    core::RawInstaller::Install<inventory::RawLootInstaller>(container);
    container.Bind<core::AEntityIdDatabase<StatisticsEntry>>();
    container.Bind<GameplayStatisticsHandler>();
    container.Bind<GameplayStatisticsPlayerTracker>();

    container.Bind<SharedInitializeState>();
    container.Bind<SharedGameStartWaitState>();
    container.Bind<SharedGameProcessState>();
    container.Bind<SharedGameOverState>();
    container.Bind<InitializeState>();
    container.Bind<GameStartWaitState>();
    container.Bind<GameStartState>();
    container.Bind<GameOverState>();
    container.Bind<GameplayFsm>();
    if (IsSimulated(container)) {
        container.Bind<SharedGameStartState>();
        container.Bind<GameProcessState>();
        container.Bind<MatchStateSystem>();
        container.Bind<CommandBroadcaster>();
    } else {
        container.Bind<ReplicatedGameStartState>();
        container.Bind<ReplicatedState<EGameplayState::GameProcess>>();
    }
}

} // namespace match
