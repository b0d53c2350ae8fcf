#include "battle/players/PlayerInstallerView.h"

#include "battle/players/LocalPlayerServices.h"

namespace battle {

void PlayerInstallerView::InstallBindings() {
    core::Container& container = Container();
    container.Bind<ClientPlayerSignalBus>().AtOnce();
    container.Bind<LocalPlayerAddedSignalHandler>().AtOnce();
    container.Bind<LocalPlayerProvider>();
    container.Bind<PlayerHealthLevelChangedSignalHandler>().AtOnce();
}

} // namespace battle
