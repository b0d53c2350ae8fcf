/*
 * Registers what the arsenal needs in the installer's container: the loadout check, the helpers
 * for weapon stats and power, the card lists with their thumbnails, and the presenters of the
 * weapon stand and the three windows. The weapon and attachment windows take the stand and a card
 * list as constructor arguments, so they can't be created without those bindings.
 */
#include "menu/arsenal/ArsenalInstaller.h"

#include "core/installers/Records.h"
#include "menu/arsenal/ArsenalWindow.h"
#include "menu/arsenal/AttachmentsWindow.h"
#include "menu/arsenal/UpgradesWindow.h"
#include "meta/loadout/MatchLoadout.h"
#include "weapons/auras/WeaponAuras.h"

namespace menu {

void ArsenalInstaller::InstallBindings() {
    core::Container& container = Container();
    // Checks the loadout again, because the last match may have changed what the player owns.
    container.Bind<meta::LoadoutSettingsConsistencyChecker>().Eager();
    container.Bind<weapons::WeaponAttachmentsBuffsBuilder>();
    container.Bind<weapons::WeaponPowerCalculator>();
    container.Bind<meta::WeaponStatsProvider>();
    container.Bind<meta::WeaponUpgradeAvailabilityProvider>();
    core::BindRecord<WeaponCameraBoxConfig>(container);
    container.Bind<ItemThumbnails>();
    container.Bind<WeaponCardList>();
    container.Bind<AttachmentCardList>();
    container.Bind<WeaponStandPresenter>().AndSelf();
    container.Bind<ArsenalWindowPresenter>().AndSelf();
    container.Bind<WeaponAttachmentsWindowPresenter>().AndSelf();
    container.Bind<WeaponUpgradesWindowPresenter>().AndSelf();
}

} // namespace menu
