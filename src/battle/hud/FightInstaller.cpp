/*
 * Registers the combat part of the HUD in the container it is given. The records with settings
 * come first, then the services and presenters for markers in the world, then the panels that lie
 * flat on the screen. Nothing is computed here, but the order of the lines is part of the
 * behaviour.
 */
#include "battle/hud/FightInstaller.h"

#include "battle/hud/markers/CaptureIndicators.h"
#include "battle/hud/markers/CharacterIndicators.h"
#include "battle/hud/markers/DamagePopups.h"
#include "battle/hud/markers/TargetCaptureIndicators.h"
#include "battle/hud/panels/CombatLog.h"
#include "battle/hud/panels/CrosshairPanel.h"
#include "battle/hud/panels/MiniMap.h"
#include "battle/hud/panels/SniperScope.h"
#include "battle/hud/screen/ScreenFeedback.h"
#include "core/installers/Records.h"

namespace battle {

void FightInstaller::InstallBindings() {
    core::Container& container = Container();
    core::BindRecord<MiniMapDatabaseAssets>(container);
    core::BindRecord<ScreenHighlightSettings>(container);
    core::BindRecord<SniperScopeDatabaseAsset>(container);

    container.Bind<TargetUnderAim>().AndSelf();
    container.Bind<WorldPositionToScreenDatabase>();
    // A presenter that sorts markers must stay below this line, or it would work with the places
    // of the previous update.
    container.Bind<WorldPositionToScreenController>(); // before presenters that sort the markers it has placed
    container.Bind<CharacterIndicatorsPanelPresenter>();
    container.Bind<CharacterDeathIndicatorsPanelPresenter>().AndSelf();
    container.Bind<DamagePopupHandler>();
    container.Bind<TargetCaptureIndicatorsPanelPresenter>();
    container.Bind<CaptureIndicatorPanelPresenter>();

    container.Bind<CrosshairPanelPresenter>();
    container.Bind<DamageIndicatorPanelPresenter>();
    container.Bind<ScreenHighlightPanelPresenter>();
    container.Bind<LowHealthIndicatorPanelPresenter>();
    container.Bind<SniperScopePanelPresenter>();
    container.Bind<CombatLogPanelPresenter>();
    container.Bind<MiniMapPanelPresenter>();
}

} // namespace battle
