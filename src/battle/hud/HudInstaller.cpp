/*
 * Puts together the client's side of a match in one container: controls, main window, HUD panels
 * and the states of the game's flow. Two further installers add to the same container, one for
 * combat in the middle and one for the mode at the end, so their bindings take their place in this
 * order. Some lines depend on that order, as classes are updated one after another.
 */
#include "battle/hud/HudInstaller.h"

#include "battle/cameras/LocalPlayerCameras.h"
#include "battle/flow/ClientStates.h"
#include "battle/flow/FirstBattles.h"
#include "battle/hud/BattleFinishing.h"
#include "battle/hud/FightInstaller.h"
#include "battle/hud/MainWindow.h"
#include "battle/hud/Panels.h"
#include "battle/hud/panels/AbilityButton.h"
#include "battle/hud/panels/AnnouncementPanel.h"
#include "battle/hud/panels/BottomPanel.h"
#include "battle/hud/panels/ConsumablesButton.h"
#include "battle/hud/panels/LootPopUp.h"
#include "battle/hud/panels/RespawnPanel.h"
#include "battle/hud/panels/SettingsButton.h"
#include "battle/hud/panels/TopButtons.h"
#include "battle/hud/panels/TouchPanels.h"
#include "battle/hud/screen/FullscreenFade.h"
#include "battle/input/ControlsSettings.h"
#include "battle/input/HeldControls.h"
#include "battle/input/PlayerKeys.h"
#include "battle/modes/ModeInstaller.h"
#include "core/installers/Records.h"
#include "meta/MetaInstaller.h"

namespace battle {

void HudInstaller::InstallBindings() {
    core::Container& container = Container();
    core::BindRecord<PlayerControlsSettings>(container);
    container.Bind<PlayerControlsHelper>();
    // Also bound under its own class, since ConsumablesPanelPresenter asks for PlayerControls
    // itself and not for an interface.
    container.Bind<PlayerControls>().AndSelf();
    container.Bind<ThirdPersonAim>();
    // Keep it below PlayerControls, or it would work with the buttons of the previous update.
    container.Bind<HeldControls>(); // updates after PlayerControls, which reads the buttons
    container.Bind<PlayerKeys>().Eager();
    container.Bind<ControlsSettingsChangeHandler>();
    container.Bind<weapons::WeaponPowerCalculator>();
    container.Bind<shell::MatchPause>().AndSelf();
    container.Bind<MainWindowPresenter>().AndSelf();
    container.Bind<FullscreenFadePanelPresenter>().AndSelf();
    container.Bind<HudPanelsMediator>();
    container.Bind<PanelsFsm>();
    // Names MainWindowPresenter as the window to begin with, which is bound above under its own
    // class.
    container.Bind<shell::BeginWindow<MainWindowPresenter>>();
    // Runs at once and on this container, so the combat bindings come after the window and the
    // phases, and before the panels below.
    core::RawInstaller::Install<FightInstaller>(container);
    container.Bind<RespawnPanelController>();
    container.Bind<RespawnPanelPresenter>();
    container.Bind<SettingsButtonsPanelPresenter>();
    container.Bind<TopButtonsPanelPresenter>();
    container.Bind<AnnouncementPanelPresenter>();
    // ConsumablesPanelPresenter takes this one by its class too.
    container.Bind<PassThroughMediator>().AndSelf();
    container.Bind<TouchInputPanelPresenter>().AndSelf();
    container.Bind<WeaponButtonsPanelPresenter>();
    container.Bind<JumpButtonPanelPresenter>();
    container.Bind<ActionButtons>();
    container.Bind<AbilityButtonPanelPresenter>();
    container.Bind<ConsumablesPanelPresenter>();
    container.Bind<BottomPanelPresenter>().AndSelf();
    container.Bind<BattleFinishingPanelPresenter>().AndSelf();
    container.Bind<LootPopUpPanelPresenter>().AndSelf();
    container.Bind<ClientInitializeState>();
    container.Bind<ClientGameStartState>();
    container.Bind<ClientGameProcessState>();
    container.Bind<ClientGameOverState>();
    // Asked once, during installation, so the answer rests on what the container holds at this
    // point. A later change does not add the binding.
    if (meta::IsEarning(container)) {
        container.Bind<FirstBattlesAnalytic>();
    }
    // Comes last, so the mode's bindings follow all those that the modes have in common.
    core::RawInstaller::Install<ModePanelInstaller>(container);
}

} // namespace battle
