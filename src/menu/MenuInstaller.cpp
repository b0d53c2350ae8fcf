/*
 * Fills the dependency containers for the screens that outlast a scene, for the main menu and for
 * a match. The menu and the match both start with `InstallWindows`, then add their own windows and
 * services. The menu's larger areas, such as the shop and the quests, are left to installers of
 * their own. What a match gets also depends on its type and on whether it earns anything.
 */
#include "menu/MenuInstaller.h"

#include "menu/MainWindow.h"
#include "menu/MenuServices.h"
#include "menu/MessagePopUp.h"
#include "menu/Showroom.h"
#include "menu/arsenal/ArsenalInstaller.h"
#include "menu/badges/NotificationSystem.h"
#include "menu/connection/ConnectionScreens.h"
#include "menu/connection/ReconnectWindow.h"
#include "menu/loadout/LoadoutInstaller.h"
#include "menu/modes/ModesInstaller.h"
#include "menu/online/OnlineInstaller.h"
#include "menu/quests/QuestsInstaller.h"
#include "menu/results/ResultsInstaller.h"
#include "menu/rewards/RewardsInstaller.h"
#include "menu/saves/RestoreScreen.h"
#include "menu/settings/BattleSettingsWindow.h"
#include "menu/settings/RenamePopUp.h"
#include "menu/shop/ShopInstaller.h"
#include "menu/tour/TourInstaller.h"
#include "meta/MetaInstaller.h"
#include "reports/device/LagsReporter.h"
#include "shell/connection/BattleServerConnectionController.h"
#include "shell/startup/AppVersion.h"
#include "shell/startup/ServerTime.h"
#include "shell/windows/WindowsInstaller.h"

namespace menu {

/// Installs the bindings shared by the main menu and matches.
static void InstallWindows(core::Container& container) {
    core::RawInstaller::Install<shell::WindowsInstaller>(container);
    container.Bind<ButtonSounds>();
    // Callers open the pop-up through `IMessagePopUpWindowPresenter`, so it is bound without
    // `AndSelf`, unlike windows that are opened by their own class.
    container.Bind<MessagePopUpWindowPresenter>();
}

void ConnectionScreensInstaller::InstallBindings() {
    Container().Bind<DisconnectedScreenPresenter>().AndSelf();
    Container().Bind<ForceUpdateScreenPresenter>().AndSelf();
    Container().Bind<PrivacyPolicyScreenPresenter>().AndSelf();
    Container().Bind<RestoreProgressScreenPresenter>().AndSelf();
}

/// Binds the menu's startup steps in the order they run.
static void InstallStart(core::Container& container) {
    container.Bind<Menu2DScenePreloader>();
    // Not a step itself: it starts the chain bound below once the scene has loaded.
    container.Bind<MenuStart>();
    container.Bind<shell::StartupControllersChain>();
    container.Bind<shell::AppVersionController>();
    container.Bind<shell::ServerTimeController>().AndSelf();
    container.Bind<shell::PrivacyPolicyController>();
    container.Bind<shell::CloudSavesServicesStartupController>();
    // Has to stay the last step, because it hides the load screen and opens the main window. A
    // step after it would run with the main window already open.
    container.Bind<FinalStartupController>();
}

/// Binds the main window, and the services that all menu windows use.
static void InstallHome(core::Container& container) {
    container.Bind<Showroom>();
    // Windows ask for this as `ITools`, so the class itself needs no binding of its own.
    container.Bind<Tools>();
    container.Bind<TopPanelNeonPresenter>().AndSelf();
    // Bound with `AndSelf` because `FinalStartupController` and `StorageWarning` name this class
    // when they ask for the window.
    container.Bind<MainWindowPresenter>().AndSelf();
    container.Bind<SettingsWindowPresenter>().AndSelf();
    container.Bind<RenamePopUpWindowPresenter>().AndSelf();
    // No window calls this. It does its work in `Update`.
    container.Bind<StorageWarning>();
    container.Bind<shell::InternetConnectionController>();
    container.Bind<shell::WeaponAddedSaver>().Eager();
    container.Bind<reports::LagsReporter>();
}

// Only the main menu installs the badges. Its windows reach the notification system through
// `ITools`.
static void InstallBadges(core::Container& container) {
    container.Bind<NewContentProvider>().AndSelf();
    container.Bind<NotificationHierarchy>();
    container.Bind<NotificationsCache>();
    container.Bind<NotificationSystem>();
}

// The connection screens are not bound here, since they live longer than the menu's scene and have
// their own installer.
void MenuInstaller::InstallBindings() {
    using core::RawInstaller;
    InstallWindows(Container());
    InstallStart(Container());
    InstallHome(Container());
    InstallBadges(Container());
    RawInstaller::Install<ShopInstaller>(Container());
    RawInstaller::Install<ModesInstaller>(Container());
    RawInstaller::Install<RewardsInstaller>(Container());
    RawInstaller::Install<ResultsInstaller>(Container());
    RawInstaller::Install<ArsenalInstaller>(Container());
    RawInstaller::Install<LoadoutInstaller>(Container());
    RawInstaller::Install<QuestsInstaller>(Container());
    RawInstaller::Install<TourInstaller>(Container());
    RawInstaller::Install<OnlineInstaller>(Container());
}

// Both conditions below are checked once, while the bindings are made, so a later change to the
// match adds or removes nothing. They are also independent: a local match that earns gets the
// results and the tour, but not the reconnection windows.
void BattleMenuInstaller::InstallBindings() {
    InstallWindows(Container());
    Container().Bind<shell::BattleServerConnectionController>();
    Container().Bind<BattleSettingsWindowPresenter>().AndSelf();
    // `MatchInfo` is read straight from the container, so it must be available there before this
    // installer runs.
    if (Container().Get<players::MatchInfo>().GameplayType == game::EGameplayType::Network) {
        Container().Bind<ConnectionLostPresenter>().AndSelf();
        Container().Bind<ReconnectWindowPresenter>().AndSelf();
        Container().Bind<ReconnectionUiAdapter>();
    }
    if (meta::IsEarning(Container())) {
        core::RawInstaller::Install<BattleResultsInstaller>(Container());
        core::RawInstaller::Install<BattleTourInstaller>(Container());
    }
}

} // namespace menu
