#include "battle/announcements/AnnouncementInstaller.h"

#include "battle/announcements/AnnouncementDispatcher.h"
#include "battle/announcements/AnnouncementService.h"
#include "battle/announcements/MatchAnnouncements.h"
#include "battle/announcements/PlayerAnnouncements.h"
#include "battle/announcements/ScoreAnnouncements.h"
#include "battle/tutorial/StepAnnouncements.h"
#include "core/installers/Records.h"
#include "meta/MetaInstaller.h"
#include "players/registry/PlayerInfo.h"

namespace battle {

static void BindControllersOf(game::EGameMode mode, core::Container& container) {
    if (mode == game::EGameMode::Tutorial) { // which has enough to say
        container.Bind<AnnouncementControllerTutorialStep>();
        return;
    }
    container.Bind<AnnouncementControllerGameStart>();
    container.Bind<AnnouncementControllerGameOver>();
    container.Bind<AnnouncementControllerTimer>();
    container.Bind<AnnouncementControllerPlayerKills>();
    container.Bind<AnnouncementControllerQuestCompleted>();
    container.Bind<AnnouncementControllerPlayerAssists>();
    container.Bind<AnnouncementControllerNumberPlayers>();
    switch (mode) {
    case game::EGameMode::Deathmatch:
        container.Bind<AnnouncementControllerTeamPoints>();
        break;
    case game::EGameMode::SoloDeathmatch:
        container.Bind<AnnouncementControllerSoloDeathmatchPoints>();
        container.Bind<AnnouncementControllerSoloDeathmatchLeaderChanged>();
        break;
    case game::EGameMode::Gunfight:
        container.Bind<AnnouncementControllerFlagCapture>();
        break;
    default:
        break;
    }
}

void AnnouncementInstaller::InstallBindings() {
    core::Container& container = Container();
    core::BindRecord<AnnouncementDefinitionDatabase>(container);
    container.Bind<match::WeaponHitsStatisticPlayerTracker>();
    BindControllersOf(container.Get<players::MatchInfo>().GameMode, container);
    container.Bind<AnnouncementService>();
    container.Bind<AnnouncementDispatcher>();
    if (meta::IsEarning(container)) {
        container.Bind<AnnouncementExperienceService>().AtOnce();
    }
}

} // namespace battle
