/*
 * Shows two kinds of purchase question in one pop-up, and closes the waiting window if its payment
 * is already over. Each Open stores the callback and reduces its message to a title, an amount, a
 * cost, a picture and whether the player can afford it, which Fill then puts on the card. Both
 * buttons lead to Answer, which hands the result to the stored callback.
 */
#include "menu/shop/PurchasePopUps.h"

#include "platform/ui/widgets/PriceAndStats.h"

namespace menu {

using namespace platform;

Stack& PurchasePopUpWindowView::AddCosts(Stack& card) {
    Stack& row = AddWideRow(card, Placement::Middle({0, Style::Title + 8}));
    row.alignment = 0.5f;
    row.fillsAcross = false;
    AddImage(row, Placement::Middle({38, 38}), Sprite::Symbol("coins"), Style::Accent);
    return row;
}

void PurchasePopUpWindowPresenter::Open(const PurchaseProductMessage& message) {
    _callback = message.Callback;
    if (const meta::Product* product = _products.Get(message.Product)) {
        // A product with several outcomes, say three, is described in words; one with a single
        // outcome shows its amount.
        Fill(_info.GetProductName(*product),
             product->Outcome.size() > 1 ? _info.GetProductDescription(*product) : _info.GetProductAmount(*product),
             product->GetPriceWithDiscount(), _info.GetProductPicture(*product), !message.NotEnoughCores);
    }
}

void PurchasePopUpWindowPresenter::Open(const BuyItemMessage& message) {
    _callback = message.Callback;
    const std::string& id = message.Item.ToText();
    // The prefix of the id alone decides the type, which selects both the name and the picture.
    // Ids with another prefix count as consumables.
    const auto type = id.starts_with("Weapon") ? meta::ERewardType::Weapon : meta::ERewardType::Consumables;
    const inventory::Item* item = _items.Get(message.Item);
    Fill(_info.GetItemName(type, id), {}, item ? item->Price : 0, _info.GetItemPicture(type, id),
         message.IsEnoughCurrency);
}

void PurchasePopUpWindowPresenter::Fill(const LocalisedText& title, const LocalisedText& amount, int32_t cost,
                                        const ItemImage& picture, bool isAffordable) {
    view.title.Set(title);
    view.picture.sprite = picture.sprite;
    view.picture.tint = picture.ink;
    view.amount.Set(amount);
    // Questions about items pass an empty amount. SetActive is called either way, so a later
    // question with an amount brings the label back.
    view.amount.Object().SetActive(!amount.IsEmpty());
    view.cost.Set(Plain(Grouped(cost)));
    view.cost.color = isAffordable ? Style::TextColor : Style::Bad;
    view.notEnoughCores.Object().SetActive(!isAffordable);
    SetCaption(view.yes, isAffordable ? "Windows/Purchase.Yes" : "Windows/Purchase.GetCores");
    // If the player can't afford it, Yes only leads to getting more Cores and spends nothing.
    view.yes.spendsMoney = isAffordable;
}

void PurchasePopUpWindowPresenter::Subscribe() {
    view.no.OnClick.Subscribe(subscribed, [this] { Answer(EPopUpResult::No); });
    view.yes.OnClick.Subscribe(subscribed, [this] { Answer(EPopUpResult::Yes); });
}

/// Closes the window and passes on the answer, in this order, because the callback may open another window.
void PurchasePopUpWindowPresenter::Answer(EPopUpResult answer) {
    // Empties the member first, so a second answer finds no callback, and a question opened by the
    // callback can store its own without losing it.
    const auto callback = std::exchange(_callback, {});
    _windows.Back();
    if (callback) {
        callback(answer);
    }
}

void PurchaseInProgressPresenter::Subscribe() {
    if (!_purchases.IsPaying()) { // the payment ended while another window was in front
        _host.Scheduler().NextFrame(subscribed, [this] { _windows.Back(); });
    }
}

} // namespace menu
