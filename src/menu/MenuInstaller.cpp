#include "menu/MenuInstaller.h"

#include "menu/MainWindow.h"
#include "menu/MenuServices.h"
#include "menu/MessagePopUp.h"
#include "menu/PauseWindow.h"
#include "menu/SettingsWindow.h"
#include "menu/Showroom.h"
#include "shell/windows/WindowsInstaller.h"

namespace menu {

/// The main menu and the matches share these.
static void InstallWindows(core::Container& container) {
    core::RawInstaller::Install<shell::WindowsInstaller>(container);
    container.Bind<ButtonSounds>();
    container.Bind<SettingsWindowPresenter>().AndSelf();
    container.Bind<MessagePopUpWindowPresenter>();
}

void MenuInstaller::InstallBindings() {
    InstallWindows(Container());
    Container().Bind<MenuStart>();
    Container().Bind<Showroom>();
    Container().Bind<MainWindowPresenter>().AndSelf();
    Container().Bind<shell::BeginWindow<MainWindowPresenter>>();
}

void BattleMenuInstaller::InstallBindings() {
    InstallWindows(Container());
    Container().Bind<BattleWindowPresenter>().AndSelf();
    Container().Bind<PauseWindowPresenter>().AndSelf();
    Container().Bind<shell::BeginWindow<BattleWindowPresenter>>();
}

} // namespace menu
