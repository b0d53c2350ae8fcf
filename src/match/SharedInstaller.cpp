#include "match/SharedInstaller.h"

#include "inventory/InventoryInstallers.h"
#include "match/DeathmatchPlayerRespawner.h"
#include "match/GameTimeProvider.h"
#include "match/GameplaySignals.h"
#include "match/Timer.h"
#include "players/bodies/PlayerCollisions.h"
#include "players/input/PlayerInputHandler.h"
#include "players/movement/CharacterContextHelper.h"
#include "players/movement/CharacterFsm.h"
#include "players/movement/CharacterStates.h"
#include "players/respawn/PlayerRespawner.h"
#include "players/respawn/SpawnPoints.h"
#include "weapons/ConsumablesInstaller.h"
#include "weapons/FlightInstaller.h"

namespace match {

void RawSharedInstaller::InstallBindings() {
    using namespace players;
    core::Container& container = Container();
    container.Bind<GameplaySignalBus>();
    container.Bind<GameOverSignalHandler>().OnlySelf().AtOnce();
    container.Bind<GameStartSignalHandler>().OnlySelf().AtOnce();
    container.Bind<GameLeaveSignalHandler>().OnlySelf().AtOnce();
    container.Bind<GameLoadedSignalHandler>().OnlySelf().AtOnce();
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
    container.Bind<PlayerInputHandler>().AtOnce();
}

void RawDeathmatchInstaller::InstallBindings() {
    Container().Bind<Timer>();
    Container().Bind<RoundTimeController>();
    Container().Bind<players::SpawnPointsTeamProvider>();
    Container().Decorate<players::ISpawnPointsTeamProvider, players::ShuffleTeamSpawnPointsDecorator>();
    Container().Bind<inventory::PointsOfInterestProvider>();
    Container().Bind<inventory::SniperPointsOfInterestProvider>();
    Container().Bind<players::PlayerRespawner>().AndSelf();
    Container().Bind<DeathmatchPlayerRespawner>();
}

void RawSoloDeathmatchInstaller::InstallBindings() {
    Container().Bind<Timer>();
    Container().Bind<RoundTimeController>();
    Container().Bind<players::SoloDeathmatchSpawnPointsProvider>();
    Container().Bind<inventory::PointsOfInterestProvider>();
    Container().Bind<inventory::SniperPointsOfInterestProvider>();
    Container().Bind<players::PlayerRespawner>().AndSelf();
    Container().Bind<DeathmatchPlayerRespawner>();
}

} // namespace match
