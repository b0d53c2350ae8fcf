/*
 * Declares the card list that both item windows share, the two window presenters and the pop-up
 * that sells packs of a consumable. The presenters fill in the steps of ASelectionWindowPresenter:
 * they supply the cards, show the chosen item on the soldier and save it in the loadout settings.
 * The consumables window passes a ConsumablePurchase to the pop-up, which stores it in Open and
 * lays out its packs in Subscribe.
 */
#pragma once

#include "inventory/ItemTables.h"
#include "menu/arsenal/ItemThumbnails.h"
#include "menu/loadout/SelectionWindow.h"
#include "menu/shop/BankCards.h"
#include "meta/loadout/LoadoutSettings.h"
#include "meta/trade/Store.h"
#include "shell/resources/Rarities.h"

// The windows for choosing armour and consumables.

namespace menu {

/// Item data shared by the armour and consumables windows.
class ItemCardList final {
public:
    // Keeps references to all its arguments, so they must outlive the list.
    ItemCardList(const meta::ITradeItemDatabase& tradeItems, const meta::IProductDatabase& products,
                 const BankShopItemsBuilder& shop, const meta::IInventory& inventory,
                 const meta::IPlayerLevelController& level, const meta::ILevelModelDatabase& levels,
                 const shell::IRarityDatabase& rarities, ItemThumbnails& pictures)
        : _tradeItems(tradeItems),
          _products(products),
          _shop(shop),
          _inventory(inventory),
          _level(level),
          _levels(levels),
          _rarities(rarities),
          _pictures(pictures) {}

    // Takes part in ordinary comparisons: it keeps an item locked for players below level 100,
    // puts it last when cards are sorted by level, and is the starting value when the loadout
    // looks for the earliest vest.
    static constexpr int32_t Never = 100; // higher than any level

    int32_t GetAmount(const inventory::ItemId& item) const;
    /// Returns the level that unlocks an item, or Never if no level does.
    int32_t GetUnlockLevel(const inventory::ItemId& item) const;
    // The level itself counts: an item of level 5 is unlocked for a player of level 5.
    bool IsUnlocked(const inventory::ItemId& item) const { return GetUnlockLevel(item) <= _level.Level(); }
    /// Creates an item's card with its picture, price and lock. If the item is for sale, its button offers to buy it.
    /// Each window adds its own actions.
    Selectable MakeSelectable(const inventory::ItemId& item) const;

private:
    const meta::ITradeItemDatabase& _tradeItems;
    const meta::IProductDatabase& _products;
    const BankShopItemsBuilder& _shop;
    const meta::IInventory& _inventory;
    // The player's current level, in contrast to _levels, which tells what each level unlocks.
    const meta::IPlayerLevelController& _level;
    const meta::ILevelModelDatabase& _levels;
    const shell::IRarityDatabase& _rarities;
    ItemThumbnails& _pictures;
};

// Equips a vest that the player owns, or buys one directly. Because a vest is compared with the
// worn one, each card depends on the current loadout as well as on the item.
class ArmorSelectionWindowPresenter final : public core::Extends<ASelectionWindowPresenter> {
public:
    ArmorSelectionWindowPresenter(shell::CanvasProvider& canvas, TopPanelNeonPresenter& top, ITools& tools,
                                  shell::IUiSoundController& sounds, IPlayerSkinBoxProvider& soldier,
                                  platform::Host& host, const ItemCardList& shelf,
                                  const inventory::IArmorDatabase& armor, meta::ILoadoutSettingsProvider& loadout,
                                  IPurchases& purchases);

    void Subscribe() override;

private:
    std::vector<Selectable> GetSelectables() const override;
    // Reads the settings on each call, so it follows Equip without a second copy of the choice to
    // keep in step.
    std::string GetChosen() const override { return _loadout.Get().Armor.ToText(); }
    void ShowModel(const Selectable& choice) override;
    void Equip(const std::string& id) override;
    void Buy(const std::string& id) override;

    const ItemCardList& _shelf;
    const inventory::IArmorDatabase& _armor;
    meta::ILoadoutSettingsProvider& _loadout;
    IPurchases& _purchases;
    // Holds a purchase between leaving for the cores shop and the next Subscribe, so it has to
    // live as long as the presenter and not just for one subscription.
    PurchaseResumer _purchaseResumer;
};

// Unlike the armour window, this one doesn't override Buy. Its main button equips, and the
// secondary button opens the pop-up with packs, so that the player can stock up on an item already
// in use.
class ConsumablesSelectionWindowPresenter final : public core::Extends<ASelectionWindowPresenter> {
public:
    ConsumablesSelectionWindowPresenter(shell::CanvasProvider& canvas, TopPanelNeonPresenter& top, ITools& tools,
                                        shell::IUiSoundController& sounds, IPlayerSkinBoxProvider& soldier,
                                        platform::Host& host, const ItemCardList& shelf,
                                        const inventory::IConsumableItemsDatabase& consumables,
                                        const meta::ProductsDatabaseAsset& products,
                                        meta::ILoadoutSettingsProvider& loadout, IPurchases& purchases);

    void Subscribe() override;

private:
    std::vector<Selectable> GetSelectables() const override;
    std::string GetChosen() const override { return _loadout.Get().Consumable.ToText(); }
    void ShowModel(const Selectable& choice) override;
    void Equip(const std::string& id) override;
    void OnSecondaryButton(const std::string& id) override;

    const ItemCardList& _shelf;
    const inventory::IConsumableItemsDatabase& _consumables;
    // Supplies the trade items that become cards; its order decides between items of the same
    // level.
    const meta::ProductsDatabaseAsset& _products;
    meta::ILoadoutSettingsProvider& _loadout;
    IPurchases& _purchases;
    PurchaseResumer _purchaseResumer;
};

/// The consumable to buy, and the function that receives the chosen pack.
struct ConsumablePurchase {
    // A starting value that lets the pop-up hold a purchase before its first Open.
    inventory::ItemId item = inventory::ItemId("Consumable.SimpleGrenade");
    // May be empty, so check it before calling.
    std::function<void(const meta::ProductId&)> onBuy;
};

// The members build the window as they are initialised, in the order of declaration. The card must
// stay first because the others are added to it, and moving a member also changes the order in
// which its element is added.
class ConsumablesPurchasePopUpView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    Stack& card = AddCard(window, CardWidth::Wide);
    Text& title = AddLabel(card, "", TextOf(Style::Heading, platform::Align::Middle));
    Stack& packs = AddPacks(card);
    Button& close = AsBackButton(AddButton(card, Placement::Middle({0, Style::ControlHeight}), "Windows/Back"));

private:
    // Static because it runs while the members are still being initialised, and so must not use
    // the view itself.
    static Stack& AddPacks(Stack& card);
};

/// Shows the packs in which the shop sells a consumable.
class ConsumablesPurchasePopUpPresenter final
    : public core::Extends<shell::AWindowPresenter<ConsumablesPurchasePopUpView>, shell::IOpen<ConsumablePurchase>,
                           shell::IPopUp> {
public:
    ConsumablesPurchasePopUpPresenter(shell::CanvasProvider& canvas, ITools& tools, const BankShopItemsBuilder& items)
        : Extends(canvas), _tools(tools), _items(items) {}

    // Only stores the purchase. The title and packs change when Subscribe runs next.
    void Open(const ConsumablePurchase& purchase) override { _purchase = purchase; }
    void Subscribe() override;

private:
    ITools& _tools;
    const BankShopItemsBuilder& _items;
    ConsumablePurchase _purchase;
    // Pointers to components that belong to objects under the view's row of packs. The list grows
    // to the largest number of packs shown so far, and the card at index i shows pack i.
    std::vector<BankProductButton*> _cards;
};

} // namespace menu
