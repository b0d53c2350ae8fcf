/*
 * Registers the quest rules, cells, panel and window of the main menu with the container.
 */
#include "menu/quests/QuestsInstaller.h"

#include "menu/quests/QuestPanel.h"
#include "menu/quests/QuestWindow.h"
#include "meta/quests/QuestInstallers.h"
#include "meta/quests/QuestRules.h"
#include "shell/settings/Settings.h"

namespace menu {

void QuestsInstaller::InstallBindings() {
    core::RawInstaller::Install<meta::QuestMainMenuInstaller>(Container());
    // Created eagerly, so that the rule gets the skin change event without anyone having to ask
    // for it first.
    Container()
        .BindFactory<meta::SkinQuestRule>([](core::Container& c) {
            return std::make_unique<meta::SkinQuestRule>(c.Get<meta::QuestTracker>(),
                                                         c.Get<shell::ILocalPlayerProfileStorage>().OnChangeSkin);
        })
        .Eager();
    // Transient, because QuestWindowPresenter takes its cells as a unique_ptr and therefore needs
    // an instance of its own.
    Container().Bind<QuestCellsContainer>().Transient();
    Container().Bind<QuestPanelPresenter>().AndSelf();
    Container().Bind<QuestWindowPresenter>().AndSelf();
}

} // namespace menu
