/*
 * Registers the classes of the profile, rank and after-match windows with the dependency
 * container. One installer serves the menu and the other the end of a match. Both take the rank
 * bindings from one helper, so a class that the rank window needs is added once for both.
 */
#include "menu/results/ResultsInstaller.h"

#include "core/installers/Records.h"
#include "menu/badges/NotificationSystem.h"
#include "menu/results/BattleFinishWindow.h"
#include "menu/results/GameResultWindow.h"
#include "menu/results/LocalPlayerStats.h"
#include "menu/results/NewRankWindow.h"
#include "menu/results/PlayerProfileWindow.h"
#include "menu/results/RankWindow.h"
#include "menu/results/StatisticsWindow.h"

namespace menu {

static void InstallRanks(core::Container& container) {
    container.Bind<RankRewardShelfBuilder>();
    container.Bind<LevelRewardsBuilder>();
    container.Bind<RankWindowPresenter>().AndSelf();
}

void ResultsInstaller::InstallBindings() {
    InstallRanks(Container());
    Container().Bind<MenuNavigationButtonsPresenter>();
    Container().Bind<PlayerProfilePresenter>().AndSelf();
}

void BattleResultsInstaller::InstallBindings() {
    core::Container& container = Container();
    container.Bind<ItemThumbnails>();
    container.Bind<RewardInfoHelper>();
    container.Bind<RewardItemViewBuilder>();
    InstallRanks(container);
    container.Bind<Podium>();
    container.Bind<PlayerTable>().AndSelf();
    container.Bind<LocalPlayerStats>().AndSelf();
    container.Bind<MatchLocation>();
    container.Bind<ResultCountdown>();
    container.Bind<BattleFinishWindowPresenter>().AndSelf();
    // Its constructor takes PlayerTable, MatchLocation and ResultCountdown, among others, so the
    // container must be able to resolve them too.
    container.Bind<GameStatisticResultWindowPresenter>().AndSelf();
    container.Bind<GameResultWindowPresenter>().AndSelf();
    container.Bind<NewRankWindowPresenter>().AndSelf();
    core::BindRecord<RateUsSettings>(container);
    container.Bind<RateUsDataProvider>();
    container.Bind<RateUsPopUpPresenter>().OnlySelf();
    container.Bind<NotificationsCache>();
    container.Bind<AfterBattleNotificationSystem>().Eager();
    // The navigation buttons come from a different presenter than in ResultsInstaller, so this
    // binding can't move into the shared helper.
    container.Bind<CoreNavigationButtonsPresenter>();
}

} // namespace menu
