/*
 * Registers the classes of this folder with the container, so that others can receive them, such
 * as the builder that both panel presenters take.
 */
#include "menu/modes/ModesInstaller.h"

#include "menu/modes/GameModeWindow.h"
#include "menu/modes/NewContent.h"

namespace menu {

void ModesInstaller::InstallBindings() {
    Container().Bind<GameModeNeonWindowPresenter>().AndSelf();
    Container().Bind<LockedContentViewDataBuilder>();
    Container().Bind<ContentLockedPanelPresenter>().AndSelf();
    Container().Bind<NewContentUnlockedPanelPresenter>().AndSelf();
    Container().Bind<NewContentPopUpDisplayController>();
}

} // namespace menu
