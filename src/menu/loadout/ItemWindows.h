#pragma once

#include "inventory/ItemTables.h"
#include "menu/arsenal/ItemThumbnails.h"
#include "menu/loadout/SelectionWindow.h"
#include "menu/shop/BankCards.h"
#include "meta/loadout/LoadoutSettings.h"
#include "meta/trade/Store.h"
#include "shell/resources/Rarities.h"

// What one wears, and what one throws or uses up.

namespace menu {

/// What the windows of things have in common.
class ItemCardList final {
public:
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

    static constexpr int32_t Never = 100; // no level is as high

    int32_t GetAmount(const inventory::ItemId& item) const;
    /// The level that unlocks an item; Never for what no level unlocks.
    int32_t GetUnlockLevel(const inventory::ItemId& item) const;
    bool IsUnlocked(const inventory::ItemId& item) const { return GetUnlockLevel(item) <= _level.Level(); }
    /// Makes a thing's card with its picture, its price and its lock; what can be done with it is left to the window.
    Selectable MakeSelectable(const inventory::ItemId& item) const;

private:
    const meta::ITradeItemDatabase& _tradeItems;
    const meta::IProductDatabase& _products;
    const BankShopItemsBuilder& _shop;
    const meta::IInventory& _inventory;
    const meta::IPlayerLevelController& _level;
    const meta::ILevelModelDatabase& _levels;
    const shell::IRarityDatabase& _rarities;
    ItemThumbnails& _pictures;
};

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
    std::string GetChosen() const override { return _loadout.Get().Armor.ToText(); }
    void ShowModel(const Selectable& choice) override;
    void Take(const std::string& id) override;
    void Buy(const std::string& id) override;

    const ItemCardList& _shelf;
    const inventory::IArmorDatabase& _armor;
    meta::ILoadoutSettingsProvider& _loadout;
    IPurchases& _purchases;
    PurchaseResumer _purchaseResumer;
};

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
    void Take(const std::string& id) override;
    void OnSecondaryButton(const std::string& id) override;

    const ItemCardList& _shelf;
    const inventory::IConsumableItemsDatabase& _consumables;
    const meta::ProductsDatabaseAsset& _products;
    meta::ILoadoutSettingsProvider& _loadout;
    IPurchases& _purchases;
    PurchaseResumer _purchaseResumer;
};

/// Which consumable is wanted, and what to do with the chosen pack.
struct ConsumablePurchase {
    inventory::ItemId item = inventory::ItemId("Consumable.SimpleGrenade");
    std::function<void(const meta::ProductId&)> onBuy;
};

class ConsumablesPurchasePopUpView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    Stack& card = AddCard(window, CardWidth::Wide);
    Text& title = AddLabel(card, "", TextOf(Style::Heading, platform::Align::Middle));
    Stack& packs = AddPacks(card);
    Button& close = AsBackButton(AddButton(card, Placement::Middle({0, Style::ControlHeight}), "Windows/Back"));

private:
    static Stack& AddPacks(Stack& card);
};

/// The packs that the shop has of one consumable.
class ConsumablesPurchasePopUpPresenter final
    : public core::Extends<shell::AWindowPresenter<ConsumablesPurchasePopUpView>, shell::IOpen<ConsumablePurchase>,
                           shell::IPopUp> {
public:
    ConsumablesPurchasePopUpPresenter(shell::CanvasProvider& canvas, ITools& tools, const BankShopItemsBuilder& items)
        : Extends(canvas), _tools(tools), _items(items) {}

    void Open(const ConsumablePurchase& purchase) override { _purchase = purchase; }
    void Subscribe() override;

private:
    ITools& _tools;
    const BankShopItemsBuilder& _items;
    ConsumablePurchase _purchase;
    std::vector<BankProductButton*> _cards;
};

} // namespace menu
