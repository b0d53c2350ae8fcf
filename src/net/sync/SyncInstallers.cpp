#include "net/sync/SyncInstallers.h"

#include "net/sync/RemoteEventsSender.h"
#include "net/sync/WorldStateApplicator.h"

namespace net {

void RawReplicationInstaller::InstallBindings() {
    core::Container& container = Container();
    container.Bind<StateWriter>();
    container.Bind<WorldStateWriter>();
    container.Bind<RemoteEventsSender>().AndSelf();
}

void RawReplicaInstaller::InstallBindings() {
    core::Container& container = Container();
    container.Bind<ReplicatedInventory>();
    container.Bind<ReplicatedArms>();
    container.Bind<PlayerStateApplicator>();
    container.Bind<ItemLootStateApplicator>();
    container.Bind<MatchStateApplicator>();
    container.Bind<WorldStateApplicator>();
    container.Bind<RemoteEventsApplicator>();
}

} // namespace net
