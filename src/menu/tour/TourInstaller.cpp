/*
 * Registers the hints for two places, the menu and the time after a match. Both share the table,
 * storage and controller, and differ in the condition checker that the controller receives.
 */
#include "menu/tour/TourInstaller.h"

#include "core/installers/Records.h"
#include "menu/tour/HangarTooltipController.h"
#include "menu/tour/HangarTooltipsMigrator.h"
#include "menu/tour/TutorialOffer.h"

namespace menu {

// Needs a condition checker bound by the caller, since the controller's constructor takes one.
static void InstallHints(core::Container& container) {
    core::BindRecord<HangarTooltipConfig>(container);
    container.Bind<TooltipStorage>();
    container.Bind<HangarTooltipController>().AndSelf().Eager();
}

void TourInstaller::InstallBindings() {
    // The constructor does all the work, so the object has to be created even if no other class
    // requests it.
    Container().Bind<HangarTooltipsMigrator>().Eager();
    Container().Bind<AbilityStatesProvider>();
    Container().Bind<WeaponSkinAvailabilityProvider>();
    Container().Bind<Menu2dTooltipConditionChecker>();
    InstallHints(Container());
    Container().Bind<TutorialOffer>().AndSelf();
}

void BattleTourInstaller::InstallBindings() {
    Container().Bind<BattleHangarTooltipConditionChecker>();
    InstallHints(Container());
}

} // namespace menu
