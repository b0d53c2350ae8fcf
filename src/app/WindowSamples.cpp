/*
 * Opens the menu's windows with made-up data, so that they can be looked at without playing.
 * OpenWindows goes through the presenters in the menu's container one at a time: it opens one,
 * hands it to the callback and goes back. OpenWithSample finds the right data by trying one sample
 * type after another until the window accepts one.
 */
#include "app/WindowSamples.h"

#include "menu/MessagePopUp.h"
#include "menu/rewards/RewardWindow.h"
#include "menu/shop/LootBoxOpenWindow.h"
#include "menu/shop/PurchasePopUps.h"

namespace app {

namespace {

/// Opens the window with a sample. Returns false if the window doesn't take this kind of data.
template <class T>
bool Open(shell::WindowsController& windows, shell::IWindowPresenter& window, const T& sample) {
    auto* listener = dynamic_cast<shell::IOpen<T>*>(&window);
    if (listener) {
        // Captures the sample by value, so the callback doesn't depend on the caller's temporary,
        // whenever the controller runs it.
        windows.Open(window, [listener, sample] { listener->Open(sample); });
    }
    return listener;
}

} // namespace

void OpenWithSample(shell::WindowsController& windows, shell::IWindowPresenter& window) {
    using enum meta::ELootBoxType;
    const meta::LootBoxReward cores{.Amount = 250, .Rarity = meta::ERarity::Rare};
    // The chain stops at the first type that the window takes, so a window that takes several gets
    // the earliest sample and is opened once.
    const bool isOpened =
        Open(windows, window,
             menu::MessageInfo{.Caption = "Windows/Reconnect",
                               .Message = "Windows/Reconnect.Message",
                               .ButtonLabel = "Windows/Ok"}) ||
        Open(windows, window, menu::BuyItemMessage{.Item = inventory::ItemId("Weapon.Strip")}) ||
        Open(windows, window, menu::MessageRewardCurrency{.Amount = 250}) ||
        Open(windows, window, menu::OpenLootBoxResultModel{.LootBoxType = Gold, .Rewards = {cores, cores, cores}}) ||
        Open(windows, window, Gold);
    if (!isOpened) {
        windows.Open(window);
    }
}

void OpenWindows(Game& game, const std::function<void(const shell::IWindowPresenter&)>& look) {
    core::Container& menu = *game.Containers()->SceneContainer();
    auto& windows = menu.Get<shell::WindowsController>();
    for (shell::IWindowPresenter& window : menu.All<shell::IWindowPresenter>()) {
        if (!window.IsOpened()) {
            OpenWithSample(windows, window);
            look(window);
            windows.Back();
        }
    }
}

} // namespace app
