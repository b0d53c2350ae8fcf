#pragma once

#include "menu/Showroom.h"
#include "menu/arsenal/ItemThumbnails.h"
#include "menu/loadout/SelectionWindow.h"
#include "shell/resources/Rarities.h"

namespace menu {

/// An outfit for the player's soldier.
struct CharacterSkin {
    meta::TradeItemId id;
    std::string figure;
    inventory::ERarity rarity = inventory::ERarity::Common;
    bool isOwned = false;
    const meta::Product* product = nullptr; // null if the outfit isn't for sale
    bool isInBoxes = false;
};

class ShelfProvider final {
public:
    ShelfProvider(const meta::ProductsDatabaseAsset& items, const meta::IProductShelfDatabase& shelves,
                  const meta::IInventory& inventory, const shell::ILocalPlayerProfileStorage& profile,
                  const BankShopItemsBuilder& shop)
        : _items(items), _shelves(shelves), _inventory(inventory), _profile(profile), _shop(shop) {}

    /// Returns the owned outfits, including those not for sale, and then the others in the shop. The worn outfit comes
    /// first, and each group starts with the rarest.
    std::vector<CharacterSkin> BuildShelf() const;

private:
    const meta::ProductsDatabaseAsset& _items;
    const meta::IProductShelfDatabase& _shelves;
    const meta::IInventory& _inventory;
    const shell::ILocalPlayerProfileStorage& _profile;
    const BankShopItemsBuilder& _shop;
};

/// The window for choosing and buying outfits. The player's soldier tries on the selected one.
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
    void Equip(const std::string& id) override;
    void Buy(const std::string& id) override;

    const ShelfProvider& _shelf;
    const BankShopItemsBuilder& _shop;
    shell::ILocalPlayerProfileStorage& _profile;
    ItemThumbnails& _pictures;
    const shell::IRarityDatabase& _rarities;
    IPurchases& _purchases;
};

} // namespace menu
