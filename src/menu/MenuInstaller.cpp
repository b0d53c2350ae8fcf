#include "menu/MenuInstaller.h"

#include "menu/MainWindow.h"
#include "menu/MessagePopUp.h"
#include "menu/PauseWindow.h"
#include "menu/SettingsWindow.h"
#include "menu/Showroom.h"
#include "shell/windows/WindowsInstaller.h"

namespace menu {

void MenuInstaller::InstallBindings() {
    core::RawInstaller::Install<shell::WindowsInstaller>(Container());
    Container().Bind<Showroom>();
    Container().Bind<MainWindowPresenter>().AndSelf();
    Container().Bind<SettingsWindowPresenter>().AndSelf();
    Container().Bind<MessagePopUpWindowPresenter>();
    Container().Bind<shell::BeginWindow<MainWindowPresenter>>();
}

void BattleMenuInstaller::InstallBindings() {
    core::RawInstaller::Install<shell::WindowsInstaller>(Container());
    Container().Bind<BattleWindowPresenter>().AndSelf();
    Container().Bind<PauseWindowPresenter>().AndSelf();
    Container().Bind<SettingsWindowPresenter>().AndSelf();
    Container().Bind<MessagePopUpWindowPresenter>();
    Container().Bind<shell::BeginWindow<BattleWindowPresenter>>();
}

} // namespace menu
