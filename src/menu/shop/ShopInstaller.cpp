/*
 * Registers the purchase service, the builder of the bank's items and the presenters of the shop's
 * windows with the container.
 */
#include "menu/shop/ShopInstaller.h"

#include "menu/shop/BankWindow.h"
#include "menu/shop/LootBoxOpenWindow.h"
#include "menu/shop/LootBoxPreviewWindow.h"
#include "menu/shop/LootBoxShopWindow.h"
#include "menu/shop/PurchasePopUps.h"

namespace menu {

void ShopInstaller::InstallBindings() {
    Container().Bind<Purchases>();
    // AndSelf also binds a presenter under its own class, which is how Purchases asks for
    // PurchaseInProgressPresenter, for example.
    Container().Bind<PurchasePopUpWindowPresenter>().AndSelf();
    Container().Bind<PurchaseInProgressPresenter>().AndSelf();
    Container().Bind<PurchaseErrorWindowPresenter>().AndSelf();
    Container().Bind<BankShopItemsBuilder>();
    Container().Bind<BankShopWindowPresenter>().AndSelf();
    Container().Bind<LootBoxShopWindowPresenter>().AndSelf();
    Container().Bind<LootBoxPreviewWindowPresenter>().AndSelf();
    Container().Bind<LootBoxOpenWindowPresenter>().AndSelf();
}

} // namespace menu
