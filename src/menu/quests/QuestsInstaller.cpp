#include "menu/quests/QuestsInstaller.h"

#include "menu/quests/QuestPanel.h"
#include "menu/quests/QuestWindow.h"
#include "meta/quests/QuestInstallers.h"
#include "meta/quests/QuestTracker.h"
#include "shell/settings/Settings.h"

namespace menu {

namespace {

/// Who plays is no affair of the rest of what counts.
class SkinQuestRule final {
public:
    SkinQuestRule(meta::QuestTracker& quests, shell::ILocalPlayerProfileStorage& profile) {
        profile.OnChangeSkin.Subscribe(_hearing, [&quests] {
            quests.Count(meta::EQuestControllerKind::CharacterSkinChange);
            quests.Save();
        });
    }

private:
    core::Lifetime _hearing;
};

} // namespace

void QuestsInstaller::InstallBindings() {
    core::RawInstaller::Install<meta::QuestMainMenuInstaller>(Container());
    Container().Bind<SkinQuestRule>().AtOnce();
    Container().Bind<QuestCellsContainer>().EachTime();
    Container().Bind<QuestPanelPresenter>().AndSelf();
    Container().Bind<QuestWindowPresenter>().AndSelf();
}

} // namespace menu
