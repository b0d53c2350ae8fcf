#include "match/modes/ModeInstallers.h"

#include "inventory/PointsOfInterest.h"
#include "match/DeathmatchPlayerRespawner.h"
#include "match/Timer.h"
#include "match/modes/SoloDeathmatch.h"
#include "match/modes/TeamDeathmatch.h"
#include "players/respawn/PlayerRespawner.h"
#include "players/respawn/SpawnPoints.h"

namespace match {

static void BindRound(core::Container& container) {
    container.Bind<Timer>();
    container.Bind<RoundTimeController>();
    container.Rebind<ISharedGameProcessState, SharedRoundState>();
}

static void BindPlaces(core::Container& container) {
    container.Bind<inventory::PointsOfInterestProvider>();
    container.Bind<inventory::SniperPointsOfInterestProvider>();
    container.Bind<players::SpawnPointsLootProvider>();
}

void RawDeathmatchInstaller::InstallBindings() {
    core::Container& container = Container();
    container.Bind<TeamDeathmatchStatistics>();
    BindRound(container);
    container.Bind<DeathmatchGameOverController>();
    container.Bind<players::SpawnPointsTeamProvider>();
    container.Decorate<players::ISpawnPointsTeamProvider, players::ShuffleTeamSpawnPointsDecorator>();
    BindPlaces(container);
    container.Bind<players::PlayerRespawner>().AndSelf();
    container.Bind<DeathmatchPlayerRespawner>();
}

void RawSoloDeathmatchInstaller::InstallBindings() {
    core::Container& container = Container();
    container.Bind<SoloDeathmatchStatistics>();
    container.Bind<SoloDeathmatchLeaderProvider>();
    BindRound(container);
    container.Bind<SoloGameOverController>();
    container.Bind<players::SoloDeathmatchSpawnPointsProvider>();
    BindPlaces(container);
    container.Bind<players::PlayerRespawner>().AndSelf();
    container.Bind<DeathmatchPlayerRespawner>();
}

} // namespace match
