#pragma once

#include "menu/Showroom.h"
#include "menu/arsenal/ItemThumbnails.h"
#include "menu/loadout/SelectionWindow.h"
#include "shell/resources/Rarities.h"

namespace menu {

/// What one can look like.
struct CharacterSkin {
    meta::TradeItemId id;
    std::string figure;
    inventory::ERarity rarity = inventory::ERarity::Common;
    bool isOwned = false;
    const meta::Product* product = nullptr; // that sells it, if there is one
    bool isInBoxes = false;
};

class ShelfProvider final {
public:
    ShelfProvider(const meta::ProductsDatabaseAsset& items, const meta::IProductShelfDatabase& shelves,
                  const meta::IInventory& inventory, const shell::ILocalPlayerProfileStorage& profile,
                  const BankShopItemsBuilder& shop)
        : _items(items), _shelves(shelves), _inventory(inventory), _profile(profile), _shop(shop) {}

    /// What one owns comes first, also what isn't sold. In both parts, what one wears is first, then the rarest.
    std::vector<CharacterSkin> BuildShelf() const;

private:
    const meta::ProductsDatabaseAsset& _items;
    const meta::IProductShelfDatabase& _shelves;
    const meta::IInventory& _inventory;
    const shell::ILocalPlayerProfileStorage& _profile;
    const BankShopItemsBuilder& _shop;
};

/// One's own soldier tries on what is selected.
class SkinShopWindowPresenter final : public core::Extends<ASelectionWindowPresenter> {
public:
    SkinShopWindowPresenter(shell::CanvasProvider& canvas, TopPanelNeonPresenter& top, ITools& tools,
                            shell::IUiSoundController& sounds, const ShelfProvider& shelf,
                            const BankShopItemsBuilder& shop, shell::ILocalPlayerProfileStorage& profile,
                            IPlayerSkinBoxProvider& soldier, ItemThumbnails& pictures,
                            const shell::IRarityDatabase& rarities, IPurchases& purchases);

    void Subscribe() override;

private:
    std::vector<Selectable> GetSelectables() const override;
    std::string GetChosen() const override;
    void ShowModel(const Selectable& choice) override;
    void Take(const std::string& id) override;
    void Buy(const std::string& id) override;

    const ShelfProvider& _shelf;
    const BankShopItemsBuilder& _shop;
    shell::ILocalPlayerProfileStorage& _profile;
    ItemThumbnails& _pictures;
    const shell::IRarityDatabase& _rarities;
    IPurchases& _purchases;
};

} // namespace menu
