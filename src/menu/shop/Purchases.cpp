/*
 * Takes a purchase from the question to the thanks, one at a time. Ask opens the question unless
 * the product is paid for with adverts, Pay hands the purchase to the store, and Finish deals with
 * the result. They share _isPaying, which is set before the store is called and cleared by Finish,
 * or by Pay if the store throws.
 */
#include "menu/shop/Purchases.h"

#include "menu/rewards/RewardWindow.h"
#include "menu/shop/BankWindow.h"
#include "menu/shop/PurchasePopUps.h"

namespace menu {

void Purchases::Ask(const Purchase& purchase) {
    // Pay checks this too, but without the check here a question could open whose Yes would be
    // ignored.
    if (_isPaying) {
        return;
    }
    const meta::Product* product = _products.TryGet(purchase.Product);
    if (product && product->Price.PurchaseMethod == meta::EPurchaseMethod::Advertise) {
        return Pay(purchase); // adverts need no confirmation
    }
    // The callback copies the purchase, because the caller's object may be gone when the player
    // answers. Yes to something unaffordable also goes to Pay, which then leads to OnUnaffordable
    // or the bank.
    _windows.Window<IPurchasePopUpWindowPresenter, PurchaseProductMessage>().Open(
        {.Product = purchase.Product,
         .NotEnoughCores = !_store.CanAfford(purchase.Product),
         .Callback = [this, purchase](EPopUpResult answer) {
             if (answer == EPopUpResult::Yes) {
                 Pay(purchase);
             }
         }});
}

void Purchases::Pay(const Purchase& purchase) {
    if (_isPaying) {
        return;
    }
    if (!_store.CanAfford(purchase.Product)) {
        return purchase.OnUnaffordable ? purchase.OnUnaffordable() : OpenCoresShop();
    }
    // Must come before Buy, because the store may report the result before Buy returns. Finish has
    // then cleared the flag, and the check further down doesn't open a waiting window that nobody
    // would close.
    _isPaying = true;
    try {
        _store.Buy(purchase.Product,
                   [self = platform::Handle(*this), purchase](const meta::ProductId&, meta::EPurchaseResult result) {
                       if (self) { // false if the menu has closed in the meantime
                           self->Finish(purchase, result);
                       }
                   });
    } catch (...) {
        // Otherwise a failed call would block all later purchases.
        _isPaying = false;
        throw;
    }
    if (_isPaying) {
        _windows.Window<PurchaseInProgressPresenter>().Open();
    }
}

void Purchases::Finish(const Purchase& purchase, meta::EPurchaseResult result) {
    _isPaying = false;
    // If another window is in front, Back would close that one instead.
    if (_windows.WindowIsOnTop<PurchaseInProgressPresenter>()) {
        _windows.Back();
    }
    if (result == meta::EPurchaseResult::NotEnoughCurrency) {
        return; // the player must watch more adverts for this product, and its card shows how many
    }
    if (result != meta::EPurchaseResult::Success) {
        core::Logger::LogError("On bought state fail: {0} ({1})", result, purchase.Product);
        return _windows.Window<PurchaseErrorWindowPresenter>().Open();
    }
    _sounds.Play(shell::EUiAudioClipKind::UnlockItem);
    if (purchase.OnBought) {
        purchase.OnBought();
    }
    if (purchase.ShowsThanks) {
        _windows.Window<IRewardWindowPresenter, MessagePurchaseCurrency>().Open({.Product = purchase.Product});
    }
}

void Purchases::OpenCoresShop() {
    _windows.Window<BankShopWindowPresenter, MessageShowTab>().Open({meta::EProductShelf::Currency});
}

} // namespace menu
