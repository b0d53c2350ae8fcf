#pragma once

#include "core/mediation/Lifecycle.h"
#include "meta/trade/Store.h"
#include "platform/scene/Handle.h"
#include "shell/audio/Sounds.h"
#include "shell/windows/WindowsController.h"

// The menu's way of selling products. One call asks the player, takes the payment, delivers the product and thanks the
// player, or explains what went wrong:
//     purchases.Ask({.Product = id, .OnBought = [this] { Wear(); }});

namespace menu {

struct Purchase {
    meta::ProductId Product;
    bool ShowsThanks = true;              // whether the reward window thanks the player
    std::function<void()> OnBought;       // called once the player owns the product
    std::function<void()> OnUnaffordable; // called if the player can't afford the product; if empty, the bank opens
};

class IPurchases {
public:
    virtual ~IPurchases() = default;

    // During a payment, all other purchases are ignored.

    /// Asks the player for confirmation before paying, unless the product is paid for by watching adverts.
    virtual void Ask(const Purchase& purchase) = 0;
    /// Pays without asking, for purchases that the player has already confirmed.
    virtual void Pay(const Purchase& purchase) = 0;
    virtual bool IsPaying() const = 0;
    /// Opens the bank on the tab that explains how to get more Cores.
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
