#include "menu/shop/ShopInstaller.h"

#include "menu/shop/BankWindow.h"
#include "menu/shop/PurchasePopUps.h"

namespace menu {

void ShopInstaller::InstallBindings() {
    Container().Bind<Purchases>();
    Container().Bind<PurchasePopUpWindowPresenter>().AndSelf();
    Container().Bind<PurchaseInProgressPresenter>().AndSelf();
    Container().Bind<PurchaseErrorWindowPresenter>().AndSelf();
    Container().Bind<BankShopItemsBuilder>();
    Container().Bind<BankShopWindowPresenter>().AndSelf();
}

} // namespace menu
