#pragma once

#include "core/mediation/Lifecycle.h"
#include "meta/trade/Store.h"
#include "platform/scene/Handle.h"
#include "shell/audio/Sounds.h"
#include "shell/windows/WindowsController.h"

// How the menu's windows sell. One line asks, takes the money, gives, and thanks, or says why not:
//     purchases.Ask({.Product = id, .OnBought = [this] { Wear(); }});

namespace menu {

struct Purchase {
    meta::ProductId Product;
    bool IsThanked = true;          // by the reward window
    std::function<void()> OnBought; // once all is the player's
    std::function<void()> OnPoor;   // in place of the way to the bank
};

class IPurchases {
public:
    virtual ~IPurchases() = default;

    // While one purchase is being paid, nothing else can be bought.

    /// Asks first, if it costs money.
    virtual void Ask(const Purchase& purchase) = 0;
    /// Pays at once, for who has been asked already.
    virtual void Pay(const Purchase& purchase) = 0;
    virtual bool IsPaying() const = 0;
    /// Leads to the place in the bank where those go who have too little.
    virtual void OpenCoresShop() = 0;
};

class Purchases final : public platform::HandleTarget, public core::Implements<IPurchases, core::IDisposable> {
public:
    Purchases(shell::WindowsController& windows, const meta::IProductDatabase& products, meta::IStore& store,
              shell::IUiSoundController& sounds)
        : _windows(windows), _products(products), _store(store), _sounds(sounds) {}

    void Ask(const Purchase& purchase) override;
    void Pay(const Purchase& purchase) override;
    bool IsPaying() const override { return _isPaying; }
    void OpenCoresShop() override;
    void Dispose() override { InvalidateHandles(); }

private:
    void Finish(const Purchase& purchase, meta::EPurchaseResult result);

    shell::WindowsController& _windows;
    const meta::IProductDatabase& _products;
    meta::IStore& _store;
    shell::IUiSoundController& _sounds;
    bool _isPaying = false;
};

} // namespace menu
