#include "menu/online/OnlineInstaller.h"

#include "menu/online/MatchLauncher.h"
#include "menu/online/SearchWindow.h"

namespace menu {

void OnlineInstaller::InstallBindings() {
    core::Container& container = Container();
    container.Bind<net::MatchMakingNetworkService>();
    container.Bind<net::MatchSearch>().AndSelf();
    container.Bind<SearchWindowPresenter>().AndSelf();
    container.Bind<MatchLauncher>().AndSelf();
}

} // namespace menu
