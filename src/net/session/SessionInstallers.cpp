/*
 * Adds the prediction, interpolation and session types of an online match to the bindings of
 * RawReplicaInstaller, all in one container.
 */
#include "net/session/SessionInstallers.h"

#include "net/session/Interpolation.h"
#include "net/session/LocalPlayerPrediction.h"
#include "net/session/NetworkGameSystem.h"
#include "net/session/Statistics.h"
#include "net/sync/SyncInstallers.h"
#include "players/movement/PlayerSeparation.h"

namespace net {

void RawOnlineInstaller::InstallBindings() {
    core::Container& container = Container();
    core::RawInstaller::Install<RawReplicaInstaller>(container);
    container.Bind<InputWriter>();
    container.Bind<players::PlayerSeparation>(); // the prediction must separate players as the server does
    // Its constructor takes references to the clock, the network settings and the character
    // controller, among others. This method doesn't bind those itself, so they must come from
    // another installer.
    container.Bind<PredictedPlayer>();
    container.Bind<PredictedAttacks>();
    container.Bind<InterpolationStatesController>();
    container.Bind<WorldStatesPlayer>();
    container.Bind<RoundtripTimeProvider>();
    container.Bind<NetworkGameSystem>();
    container.Bind<LocalPlayerPredictionController>();
    container.Bind<NetworkServiceGameOverHandler>();
}

} // namespace net
