/*
 * Registers the lists that supply the loadout's content, and the presenters of its windows and
 * pop-ups. The presenters are bound with AndSelf, and windows open one another by concrete
 * presenter type, so a new window needs a line here too.
 */
#include "menu/loadout/LoadoutInstaller.h"

#include "menu/loadout/AbilityUpgrades.h"
#include "menu/loadout/AbilityWindow.h"
#include "menu/loadout/ItemWindows.h"
#include "menu/loadout/LoadoutWindow.h"
#include "menu/loadout/SkinShop.h"

namespace menu {

void LoadoutInstaller::InstallBindings() {
    core::Container& container = Container();
    container.Bind<AbilityList>();
    // Shared by the armour and consumables windows, whose constructors take it as a const
    // reference.
    container.Bind<ItemCardList>();
    container.Bind<ShelfProvider>();
    container.Bind<LoadoutSlots>();
    container.Bind<LoadoutWindowPresenter>().AndSelf();
    container.Bind<AbilitySelectionWindowPresenter>().AndSelf();
    container.Bind<AbilityUpgradesPopUpPresenter>().AndSelf();
    container.Bind<ArmorSelectionWindowPresenter>().AndSelf();
    container.Bind<ConsumablesSelectionWindowPresenter>().AndSelf();
    container.Bind<ConsumablesPurchasePopUpPresenter>().AndSelf();
    container.Bind<SkinShopWindowPresenter>().AndSelf();
}

} // namespace menu
