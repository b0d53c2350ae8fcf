#include "net/session/SessionInstallers.h"

#include "net/session/LocalPlayerPrediction.h"
#include "net/session/NetworkGameSystem.h"
#include "net/sync/SyncInstallers.h"

namespace net {

void RawOnlineInstaller::InstallBindings() {
    core::Container& container = Container();
    core::RawInstaller::Install<RawToldInstaller>(container);
    container.Bind<InputWriter>();
    container.Bind<NetworkGameSystem>();
    container.Bind<LocalPlayerPredictionController>();
    container.Bind<NetworkServiceGameOverHandler>();
}

} // namespace net
