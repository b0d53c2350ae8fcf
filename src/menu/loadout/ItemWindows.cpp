/*
 * Builds the cards of the armour and consumables windows, saves the player's choice in the loadout
 * settings and starts purchases. ItemCardList::MakeSelectable makes a basic card with a lock or a
 * price, and each window's GetSelectables then changes the button to suit its own rules. Armour is
 * bought straight from its window, while consumables go through a pop-up that lists packs and
 * hands the chosen product back. If the player can't afford a purchase, it is suspended, the cores
 * shop opens, and the next Subscribe lets the purchase resume.
 */
#include "menu/loadout/ItemWindows.h"

#include "menu/loadout/ItemFigures.h"
#include "shell/language/TranslatorExtensions.h"

namespace menu {

using namespace platform;
using inventory::ItemId;

/// Returns the difference from the equipped item as text; empty if there is none.
static LocalisedText ChangeOf(int32_t difference) {
    // The plus sign is added by hand because std::to_string writes a sign for negative numbers
    // only: 20 becomes "+20" and -20 stays "-20".
    return difference == 0 ? LocalisedText() : Plain((difference > 0 ? "+" : "") + std::to_string(difference));
}

// The skin comes from the provider when it builds the figure. BuildItemFigure chooses the action
// from the item's id: a battery recharges a vest, an id that starts with "Armor." is worn, and
// anything else is thrown.
static void ShowInUse(IPlayerSkinBoxProvider& soldier, const std::string& item) {
    soldier.Perform(item,
                    [&](SceneObject& figure, const std::string& skin) { BuildItemFigure(figure, ItemId(item), skin); });
}

// Inventory amounts are kept per trade item, so this relies on an item and its trade item having
// the same id text.
int32_t ItemCardList::GetAmount(const ItemId& item) const {
    return _inventory.GetAmount(meta::TradeItemId(item.ToText()));
}

// Never is an ordinary number, so callers can compare and sort the result without treating a
// missing level separately.
int32_t ItemCardList::GetUnlockLevel(const ItemId& item) const {
    return meta::FindConsumableUnlockLevel(_levels, item).value_or(Never);
}

// One id text serves to find both the trade item and the product, and either may be missing.
// Without a trade item the card gets the common rarity; without a product it gets no price and
// keeps the default button.
Selectable ItemCardList::MakeSelectable(const ItemId& item) const {
    const std::string& id = item.ToText();
    const meta::TradeItemEntry* entry = _tradeItems.TryGet(meta::TradeItemId(id));
    const meta::Product* product = _products.TryGet(meta::ProductId(id));
    Selectable choice{
        .id = id, .text = LocalisedText("Consumables/" + id + ".Description"), .level = GetUnlockLevel(item)};
    choice.content.picture = _pictures.GetItem(item);
    choice.content.ink = Color{};
    choice.content.name = shell::TranslatorExtensions::GetWeapon(item);
    _rarities.Get(entry ? entry->Rarity : inventory::ERarity::Common)->Paint(choice.content);
    choice.content.isDim = !IsUnlocked(item);
    // The lock comes before the shop: an item that unlocks at level 7 shows that level to a level
    // 5 player and gets no price, even if the shop offers it.
    if (!IsUnlocked(item)) {
        choice.content.terms = FromLevel(choice.level);
        choice.button = EButtonType::Locked;
    } else if (product && _shop.IsOffered(*product)) {
        choice.price = _shop.GetPrice(*product);
        choice.button = EButtonType::Buy;
    }
    return choice;
}

ArmorSelectionWindowPresenter::ArmorSelectionWindowPresenter(
    shell::CanvasProvider& canvas, TopPanelNeonPresenter& top, ITools& tools, shell::IUiSoundController& sounds,
    IPlayerSkinBoxProvider& soldier, Host& host, const ItemCardList& shelf, const inventory::IArmorDatabase& armor,
    meta::ILoadoutSettingsProvider& loadout, IPurchases& purchases)
    : Extends(canvas, top, tools, sounds, soldier, {.name = "armor_selection", .title = "Windows/Armor"}, "consumable"),
      _shelf(shelf),
      _armor(armor),
      _loadout(loadout),
      _purchases(purchases),
      _purchaseResumer(host) {}

// The base class subscribes first. Then a purchase that Buy suspended on the way to the cores shop
// can continue.
void ArmorSelectionWindowPresenter::Subscribe() {
    Extends::Subscribe();
    _purchaseResumer.Resume(subscribed);
}

std::vector<Selectable> ArmorSelectionWindowPresenter::GetSelectables() const {
    const inventory::ArmorItem* worn = _armor.TryGet(_loadout.Get().Armor);
    // With no vest equipped, or one that the table lacks, the comparison starts from 0, so each
    // vest shows its whole amount as a gain.
    const int32_t usual = worn ? worn->Amount : 0;
    std::vector<Selectable> choices;
    for (const inventory::ArmorItem& armor : _armor.Values()) {
        Selectable& choice = choices.emplace_back(_shelf.MakeSelectable(armor.Id));
        const bool isOwned = _shelf.GetAmount(armor.Id) > 0;
        const bool isWorn = armor.Id == _loadout.Get().Armor;
        choice.text = {"Consumables/Armor.Description", {{"armorAmount", armor.Amount}}};
        // The last value is true only for an improvement. With a worn vest of 50, a vest of 80
        // shows "+30" and true, one of 30 shows "-20" and false, and the worn one shows no
        // difference.
        choice.facts = {{"Windows/Armor.Amount", Plain(std::to_string(armor.Amount)), ChangeOf(armor.Amount - usual),
                         armor.Amount > usual}};
        choice.content.isMarked = isWorn;
        // The order of these cases matters. The worn vest counts as equipped even if its level is
        // locked, a lock comes before ownership, and an owned vest offers Equip instead of the Buy
        // that MakeSelectable may have set.
        if (isWorn) {
            choice.button = EButtonType::Equipped;
        } else if (isOwned && choice.button != EButtonType::Locked) {
            choice.button = EButtonType::Equip;
            choice.content.terms = Owned();
        } else if (choice.button == EButtonType::Buy) {
            choice.content.terms = ForPrice(choice.price);
        }
    }
    // Stable sorting keeps the table's order among vests of the same level. Vests that no level
    // unlocks have the level Never and so come last.
    std::ranges::stable_sort(choices, {}, &Selectable::level);
    return choices;
}

void ArmorSelectionWindowPresenter::ShowModel(const Selectable& choice) {
    ShowInUse(soldier, choice.id);
}

// Changes one field in a copy of the current settings and stores the whole copy, so the other
// slots keep their values.
void ArmorSelectionWindowPresenter::Equip(const std::string& id) {
    meta::LoadoutSettingsData loadout = _loadout.Get();
    loadout.Armor = ItemId(id);
    _loadout.Set(loadout);
}

void ArmorSelectionWindowPresenter::Buy(const std::string& id) {
    _purchases.Ask({.Product = meta::ProductId(id), .OnUnaffordable = [this, id] {
                        // The purchase is stored before the shop opens, so that it is ready when
                        // the player returns. Resuming calls Buy again from the start, and the id
                        // is captured by value because the function outlives this call.
                        _purchaseResumer.Suspend([this, id] { Buy(id); });
                        _purchases.OpenCoresShop();
                    }});
}

ConsumablesSelectionWindowPresenter::ConsumablesSelectionWindowPresenter(
    shell::CanvasProvider& canvas, TopPanelNeonPresenter& top, ITools& tools, shell::IUiSoundController& sounds,
    IPlayerSkinBoxProvider& soldier, Host& host, const ItemCardList& shelf,
    const inventory::IConsumableItemsDatabase& consumables, const meta::ProductsDatabaseAsset& products,
    meta::ILoadoutSettingsProvider& loadout, IPurchases& purchases)
    : Extends(canvas, top, tools, sounds, soldier, {.name = "consumables_selection", .title = "Windows/Consumables"},
              "consumable", "buy"),
      _shelf(shelf),
      _consumables(consumables),
      _products(products),
      _loadout(loadout),
      _purchases(purchases),
      _purchaseResumer(host) {}

void ConsumablesSelectionWindowPresenter::Subscribe() {
    Extends::Subscribe();
    _purchaseResumer.Resume(subscribed);
}

// The product table decides which consumables appear. The consumables table only adds the number
// of uses per life, so an item without a row there still gets a card.
std::vector<Selectable> ConsumablesSelectionWindowPresenter::GetSelectables() const {
    std::vector<Selectable> choices;
    for (const meta::TradeItemEntry& entry : _products.TradeItemEntries) {
        if (entry.Type != meta::ETradeItemType::Consumable) {
            continue;
        }
        const ItemId item(entry.Id.ToText());
        Selectable& choice = choices.emplace_back(_shelf.MakeSelectable(item));
        const bool isChosen = item == _loadout.Get().Consumable;
        choice.content.isMarked = isChosen;
        choice.content.amount = Plain("x" + core::Grouped(_shelf.GetAmount(item)));
        choice.facts = {{.name = "Windows/Consumables.Amount", .count = _shelf.GetAmount(item)}};
        // A limit of 0 or less adds no line to the card.
        if (const inventory::ConsumableItem* row = _consumables.TryGet(item); row && row->UsesInLife > 0) {
            choice.facts.push_back({"Windows/Consumables.InLife", Plain(std::to_string(row->UsesInLife))});
        }
        // An unlocked consumable can be equipped even when the player has none left, so Equip
        // replaces a possible Buy here. Buying moves to the secondary button. A locked one stays
        // locked even if it is the chosen one.
        if (choice.button != EButtonType::Locked) {
            choice.button = isChosen ? EButtonType::Equipped : EButtonType::Equip;
            choice.more = "Windows/Selection.BuyMore";
        }
    }
    std::ranges::stable_sort(choices, {}, &Selectable::level);
    return choices;
}

void ConsumablesSelectionWindowPresenter::ShowModel(const Selectable& choice) {
    ShowInUse(soldier, choice.id);
}

void ConsumablesSelectionWindowPresenter::Equip(const std::string& id) {
    meta::LoadoutSettingsData loadout = _loadout.Get();
    loadout.Consumable = ItemId(id);
    _loadout.Set(loadout);
}

// Opens the pop-up with the item and a function that pays for whichever pack the player picks
// there.
void ConsumablesSelectionWindowPresenter::OnSecondaryButton(const std::string& id) {
    const auto pay = [this, id](const meta::ProductId& product) {
        _purchases.Pay({.Product = product,
                        .ShowsThanks = false,
                        .OnBought = [this] { tools.Windows().Back(); },
                        .OnUnaffordable =
                            [this, id] {
                                // The pop-up closes before the shop opens. Resuming then calls
                                // this method again, which opens the pop-up anew for the same
                                // item, and the player picks a pack again.
                                tools.Windows().Back();
                                _purchaseResumer.Suspend([this, id] { OnSecondaryButton(id); });
                                _purchases.OpenCoresShop();
                            }});
    };
    tools.Windows().Window<ConsumablesPurchasePopUpPresenter, ConsumablePurchase>().Open({ItemId(id), pay});
}

Stack& ConsumablesPurchasePopUpView::AddPacks(Stack& card) {
    constexpr float Height = 280;
    Stack& packs = AddWideRow(card, Placement::Middle({0, Height}), 18);
    packs.alignment = 0.5f;
    return packs;
}

// Shows the item that Open stored, so Open has to come first.
void ConsumablesPurchasePopUpPresenter::Subscribe() {
    view.close.OnClick.Subscribe(subscribed, [this] { _tools.Windows().Back(); });
    view.title.Set(shell::TranslatorExtensions::GetWeapon(_purchase.item));
    std::vector<const meta::Product*> packs = _items.GetProducts(meta::EProductShelf::Consumables);
    // A pack belongs to the item named by its first outcome; further outcomes are ignored. Each
    // product on this shelf needs at least one outcome.
    std::erase_if(packs, [this](const meta::Product* product) {
        return product->Outcome.front().Id.ToText() != _purchase.item.ToText();
    });
    // Cards are kept and reused between openings. If the first item has three packs and the next
    // has two, no card is added and the third is hidden below.
    while (_cards.size() < packs.size()) {
        _cards.push_back(&AddRectangle(view.packs, "Pack", Placement::Middle(BankProductButton::Size))
                              .Object()
                              .Add<BankProductButton>());
    }
    for (size_t i = 0; i < _cards.size(); ++i) {
        _cards[i]->Object().SetActive(i < packs.size());
        if (i < packs.size()) {
            _cards[i]->Show(_items.Build(*packs[i]));
            // The product id is copied because the list of packs ends with this method, long
            // before a click.
            _cards[i]->buy.button.OnClick.Subscribe(subscribed, [this, id = packs[i]->Id] {
                reports::SendUiButtonEvent(_tools.Analytics(), "consumables_purchase", "buy");
                // Calls a copy, because the function can close this pop-up and a later Open
                // overwrites _purchase, which would destroy the function while it runs. The check
                // skips an empty function, which would throw when called.
                if (const auto buy = _purchase.onBuy) {
                    buy(id);
                }
            });
        }
    }
}

} // namespace menu
