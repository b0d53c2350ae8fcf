/*
 * Lists the outfits that the player owns or can get, and lets the soldier try them on before one
 * is equipped or bought. BuildShelf joins the item database with the shop's shelf, the inventory
 * and the profile. The window keeps no list of its own: its methods build the shelf anew and find
 * an outfit by the text of its id, so a change of ownership or of the worn outfit shows at the
 * next refresh.
 */
#include "menu/loadout/SkinShop.h"

#include "shell/language/TranslatorExtensions.h"

namespace menu {

using namespace platform;

std::vector<CharacterSkin> ShelfProvider::BuildShelf() const {
    std::vector<CharacterSkin> skins;
    const auto& sold = _shelves.OnShelf(meta::EProductShelf::Skins);
    for (const meta::TradeItemEntry& item : _items.TradeItemEntries) {
        if (item.Type != meta::ETradeItemType::CharacterSkin) {
            continue;
        }
        // Only the first outcome of a product is compared, so each product on this shelf needs at
        // least one, and an outfit further down a bundle doesn't count as sold.
        const auto product = std::ranges::find_if(sold, [&](const meta::Product* each) {
            return each->Outcome.front().Id == item.Id && _shop.IsOffered(*each);
        });
        CharacterSkin skin{item.Id,
                           item.Data,
                           item.Rarity,
                           _inventory.Has(item.Id),
                           product == sold.end() ? nullptr : *product,
                           item.RedirectType == meta::ERedirectType::Lootbox};
        // An outfit that isn't owned gets in only with a product, even if it is found in loot
        // boxes. GetSelectables relies on this when it reads the price.
        if (skin.isOwned || skin.product) {
            skins.push_back(skin);
        }
    }
    // False sorts before true, so owned outfits come first and the worn one leads them: a worn
    // common outfit precedes an owned rarer one. Negating the rarity puts higher values first, and
    // the id settles ties, which keeps the order the same from one build to the next.
    std::ranges::stable_sort(skins, {}, [this](const CharacterSkin& skin) {
        return std::tuple(!skin.isOwned, skin.figure != _profile.SkinName(), -static_cast<int>(skin.rarity),
                          skin.id.ToText());
    });
    return skins;
}

SkinShopWindowPresenter::SkinShopWindowPresenter(shell::CanvasProvider& canvas, TopPanelNeonPresenter& top,
                                                 ITools& tools, shell::IUiSoundController& sounds,
                                                 const ShelfProvider& shelf, const BankShopItemsBuilder& shop,
                                                 shell::ILocalPlayerProfileStorage& profile,
                                                 IPlayerSkinBoxProvider& soldier, ItemThumbnails& pictures,
                                                 const shell::IRarityDatabase& rarities, IPurchases& purchases)
    : Extends(canvas, top, tools, sounds, soldier, {.name = "skin_shop", .title = "Windows/Skins"}, "skin"),
      _shelf(shelf),
      _shop(shop),
      _profile(profile),
      _pictures(pictures),
      _rarities(rarities),
      _purchases(purchases) {}

void SkinShopWindowPresenter::Subscribe() {
    Extends::Subscribe();
    reports::SendUiScreenEvent(tools.Analytics(), "shop_skins");
}

std::vector<Selectable> SkinShopWindowPresenter::GetSelectables() const {
    std::vector<Selectable> choices;
    for (const CharacterSkin& skin : _shelf.BuildShelf()) {
        Selectable& choice = choices.emplace_back();
        choice.id = skin.id.ToText();
        choice.content.picture = _pictures.GetHead(skin.figure);
        choice.content.ink = Color{};
        choice.content.name = LocalisedText(choice.id);
        _rarities.Get(skin.rarity)->Paint(choice.content);
        choice.badge = NotificationElemId::From(skin.id);
        choice.text = shell::TranslatorExtensions::GetRarity(skin.rarity);
        // The figure alone isn't enough: an outfit that isn't owned must not count as worn, even
        // if the profile names its figure.
        const bool isWorn = skin.isOwned && skin.figure == _profile.SkinName();
        choice.content.isMarked = isWorn;
        if (skin.isOwned) {
            choice.button = isWorn ? EButtonType::Equipped : EButtonType::Equip;
            choice.content.terms = isWorn ? CardTerms() : Owned();
        } else if (skin.isInBoxes) {
            // Loot boxes take precedence over a direct sale, so an outfit that has a product and
            // is also in boxes shows no price.
            choice.button = EButtonType::Lootbox;
            choice.content.terms = InBoxes();
        } else {
            choice.button = EButtonType::Buy;
            choice.price = _shop.GetPrice(*skin.product);
            choice.content.terms = ForPrice(choice.price);
        }
    }
    return choices;
}

std::string SkinShopWindowPresenter::GetChosen() const {
    // The worn outfit heads the shelf if it is owned. Otherwise this selects whatever sorts first,
    // and the result is empty only for an empty shelf.
    const std::vector<CharacterSkin> skins = _shelf.BuildShelf();
    return skins.empty() ? "" : skins.front().id.ToText();
}

void SkinShopWindowPresenter::ShowModel(const Selectable& choice) {
    for (const CharacterSkin& skin : _shelf.BuildShelf()) {
        if (skin.id.ToText() == choice.id) {
            // Changes only the soldier on display. The profile stays as it is until Equip, so
            // outfits that aren't owned can be tried on too.
            soldier.SetSkin(skin.figure);
        }
    }
}

void SkinShopWindowPresenter::Equip(const std::string& id) {
    for (const CharacterSkin& skin : _shelf.BuildShelf()) {
        // Ownership is checked against a fresh shelf. After a purchase, the outfit must therefore
        // be in the inventory before OnBought runs, or nothing is equipped.
        if (skin.id.ToText() == id && skin.isOwned) {
            _profile.SetSkinName(skin.figure);
            _profile.SetSkinRarity(skin.rarity);
        }
    }
}

void SkinShopWindowPresenter::Buy(const std::string& id) {
    for (const CharacterSkin& skin : _shelf.BuildShelf()) {
        if (skin.id.ToText() == id && skin.product) {
            // The callback copies the id because the shelf built here is gone when this method
            // returns. It equips first and refreshes second, so that the new card is already
            // marked as worn.
            _purchases.Ask({.Product = skin.product->Id, .OnBought = [this, id] {
                                reports::SendUiButtonEvent(tools.Analytics(), "skin_shop", "select");
                                Equip(id);
                                Refresh();
                            }});
        }
    }
}

} // namespace menu
