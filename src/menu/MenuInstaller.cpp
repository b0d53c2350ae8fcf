#include "menu/MenuInstaller.h"

#include "menu/ConnectionScreens.h"
#include "menu/MainWindow.h"
#include "menu/MenuServices.h"
#include "menu/MessagePopUp.h"
#include "menu/PauseWindow.h"
#include "menu/SettingsWindow.h"
#include "menu/Showroom.h"
#include "menu/rewards/RewardsInstaller.h"
#include "menu/shop/ShopInstaller.h"
#include "shell/connection/BattleServerConnectionController.h"
#include "shell/startup/AppVersion.h"
#include "shell/startup/ServerTime.h"
#include "shell/windows/WindowsInstaller.h"

namespace menu {

/// The main menu and the matches share these.
static void InstallWindows(core::Container& container) {
    core::RawInstaller::Install<shell::WindowsInstaller>(container);
    container.Bind<ButtonSounds>();
    container.Bind<SettingsWindowPresenter>().AndSelf();
    container.Bind<MessagePopUpWindowPresenter>();
}

void ConnectionScreensInstaller::InstallBindings() {
    Container().Bind<DisconnectedScreenPresenter>().AndSelf();
    Container().Bind<ForceUpdateScreenPresenter>().AndSelf();
    Container().Bind<PrivacyPolicyScreenPresenter>().AndSelf();
}

void MenuInstaller::InstallBindings() {
    InstallWindows(Container());
    Container().Bind<MenuStart>();
    Container().Bind<Showroom>();
    Container().Bind<Tools>();
    Container().Bind<TopPanelNeonPresenter>().AndSelf();
    Container().Bind<MainWindowPresenter>().AndSelf();
    Container().Bind<shell::InternetConnectionController>();
    core::RawInstaller::Install<RewardsInstaller>(Container());
    core::RawInstaller::Install<ShopInstaller>(Container());

    // The steps of the start, in this order
    Container().Bind<shell::StartupControllersChain>();
    Container().Bind<shell::AppVersionController>();
    Container().Bind<shell::ServerTimeController>().AndSelf();
    Container().Bind<shell::PrivacyPolicyController>();
    Container().Bind<FinalStartupController>();
}

void BattleMenuInstaller::InstallBindings() {
    InstallWindows(Container());
    Container().Bind<shell::BattleServerConnectionController>();
    Container().Bind<PauseWindowPresenter>().AndSelf();
}

} // namespace menu
