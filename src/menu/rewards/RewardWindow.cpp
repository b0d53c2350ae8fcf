/*
 * Fills a small window with what the player received and closes it after a delay or a click. Each
 * `Open` keeps the message's callback and works out a title, picture, name and amount, which
 * `Fill` writes to the view. `Subscribe` sets up both ways of closing, of which only the click
 * runs the callback.
 */
#include "menu/rewards/RewardWindow.h"

#include "platform/ui/widgets/PriceAndStats.h"
#include "shell/language/TranslatorExtensions.h"

namespace menu {

using namespace platform;

/// Returns the total amount of currency and keys in a product, ignoring other items.
static int32_t AmountOf(const meta::Product& product) {
    int32_t amount = 0;
    for (const meta::ItemRecord& item : product.Outcome) {
        const bool isCounted = item.Type == meta::ETradeItemType::Currency || item.Type == meta::ETradeItemType::Key;
        // For example, 50 of a currency, 2 keys and a skin add up to 52.
        amount += isCounted ? item.Quantity : 0;
    }
    return amount;
}

void RewardWindowPresenter::Open(const MessageRewardSkin& message) {
    _callback = message.Callback;
    if (const meta::Product* product = _products.Get(message.Product)) {
        Fill("Windows/Reward", _info.GetProductPicture(*product), _info.GetProductName(*product), 0);
    }
}

void RewardWindowPresenter::Open(const MessageRewardCurrency& message) {
    _callback = message.Callback;
    Fill("Windows/Reward", _info.GetCurrencyPicture(message.CurrencyType),
         shell::TranslatorExtensions::GetCurrency(message.CurrencyType), message.Amount);
}

void RewardWindowPresenter::Open(const MessagePurchaseCurrency& message) {
    _callback = message.Callback;
    if (const meta::Product* product = _products.Get(message.Product)) {
        Fill("Windows/Reward.Purchase", _info.GetProductPicture(*product), _info.GetProductName(*product),
             AmountOf(*product));
    }
}

void RewardWindowPresenter::Fill(const LocalisedText& title, const ItemImage& picture, const LocalisedText& name,
                                 int32_t amount) {
    view.title.Set(title);
    view.picture.sprite = picture.sprite;
    view.picture.tint = picture.ink;
    view.glow.tint = Style::Faded(picture.ink, 0.3f);
    view.name.Set(name);
    // An amount of 0 is written too, but the next line hides the label; skins are shown that way.
    view.amount.Set(Plain("x" + Grouped(amount)));
    view.amount.Object().SetActive(amount != 0);
}

void RewardWindowPresenter::Subscribe() {
    _host.Scheduler().After(subscribed, Seconds, [this] { _windows.Back(); });
    view.close.OnClick.Subscribe(subscribed, [this] {
        // The function is taken out before the window closes and runs last, so it can open this
        // window again without replacing the function that is still running.
        const auto callback = std::move(_callback);
        _windows.Back();
        if (callback) {
            callback();
        }
    });
}

} // namespace menu
