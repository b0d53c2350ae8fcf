#include "battle/hud/HudInstaller.h"

#include "battle/flow/ClientStates.h"
#include "battle/hud/FightPanel.h"
#include "battle/hud/GoalMarks.h"
#include "battle/hud/LootPopUp.h"
#include "battle/hud/MainWindow.h"
#include "battle/hud/MatchPanel.h"
#include "battle/hud/Panels.h"
#include "battle/hud/RespawnPanel.h"
#include "battle/hud/SettingsButton.h"
#include "battle/hud/StatusPanel.h"
#include "battle/input/ControlsSettings.h"
#include "battle/input/HeldControls.h"
#include "battle/input/PlayerKeys.h"

namespace battle {

void HudInstaller::InstallBindings() {
    core::Container& container = Container();
    container.Bind<PlayerControlsSettings>();
    container.Bind<PlayerControlsHelper>();
    container.Bind<PlayerControls>().AndSelf();
    container.Bind<HeldControls>(); // last of the controls
    container.Bind<PlayerKeys>().AtOnce();
    container.Bind<ControlsSettingsChangeHandler>();
    container.Bind<weapons::WeaponPowerCalculator>();
    container.Bind<shell::MatchPause>();
    container.Bind<MainWindowPresenter>().AndSelf();
    container.Bind<HudPanelsMediator>();
    container.Bind<PanelsFsm>();
    container.Bind<RespawnPanelController>();
    container.Bind<RespawnPanelPresenter>();
    container.Bind<SettingsButtonsPanelPresenter>();
    container.Bind<GoalMarksPresenter>();
    container.Bind<StatusPanelPresenter>();
    container.Bind<MatchPanelPresenter>();
    container.Bind<FightPanelPresenter>();
    container.Bind<LootPopUpPanelPresenter>().AndSelf();
    container.Bind<ClientInitializeState>();
    container.Bind<ClientGameStartState>();
    container.Bind<ClientGameProcessState>();
    container.Bind<ClientGameOverState>();
}

} // namespace battle
