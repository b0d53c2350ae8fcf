/*
 * Shows new content and rewards as cards on a shared panel, one batch at a time. StartDisplay
 * fetches the unlocked content, adds a daily reward if GetGift offers one, and opens the panel
 * with two callbacks: the first records what was shown and takes the reward, the second calls
 * StartDisplay again for the rest. The panel presenter turns the content into cards and gives the
 * buttons lists of steps that run once the panel has closed. ShowNewContent and ShowOwned use the
 * same panel without callbacks, so they record nothing.
 */
#include "menu/modes/NewContent.h"

#include "inventory/Attachments.h"
#include "menu/arsenal/CardGrid.h"
#include "menu/rewards/DailyRewardWindow.h"

namespace menu {

using namespace platform;
using meta::LockedContentModel;

// Runs in the initialiser of `_rows`, while the view is still being constructed. It is static and
// works on the stack it is given, so `card` must stay declared before `_rows`.
Stack& NewContentUnlockedPanelView::AddRows(Stack& card) {
    Stack& rows = AddWideRow(card, Placement::Top(0));
    rows.Object().Get<Rectangle>().fitsContentHeight = true;
    rows.wraps = true;
    rows.alignment = 0.5f;
    return rows;
}

// Card i shows content i, and the presenter relies on this when it assigns actions. Cards are
// added when there are too few and are never removed: if 8 were shown before and 3 are needed now,
// cards 3 to 7 are made inactive.
void NewContentUnlockedPanelView::Show(const std::vector<CardContent>& cardContents) {
    while (cards.size() < cardContents.size()) {
        cards.push_back(&AddItemCard(_rows, Placement::Middle({CardGrid::CardWidth, CardGrid::CardHeight})));
    }
    for (size_t i = 0; i < cards.size(); ++i) {
        cards[i]->Object().SetActive(i < cardContents.size());
        if (i < cardContents.size()) {
            cards[i]->Show(cardContents[i]);
        }
    }
}

void NewContentUnlockedPanelPresenter::Open(const std::vector<LockedContentModel>& content,
                                            const std::optional<CardContent>& gift, std::function<void()> onClose,
                                            std::function<void()> onNext) {
    // The buttons outlive one opening of the panel, so without this a press would also run the
    // steps of earlier openings.
    subscribed.End();
    std::vector<CardContent> cardContents;
    std::vector<std::function<void()>> actions;
    if (gift) {
        cardContents.push_back(*gift);
        // The empty action keeps `actions` in step with `cardContents`. Pressing the gift
        // therefore just closes the panel and runs `onClose`.
        actions.emplace_back();
    }
    for (const LockedContentModel& model : content) {
        cardContents.push_back(ContentOf(model));
        actions.push_back(_data.GetIntentAction(model));
    }
    view->Show(cardContents);
    for (size_t i = 0; i < actions.size(); ++i) {
        // The card's own window opens first, then `onClose` runs. `onNext` is left out, so the
        // next batch doesn't cover the window that the player asked for.
        SetAction(*view->cards[i], {actions[i], onClose});
    }
    // `onClose` has to come first: it records the shown content and takes the gift before `onNext`
    // looks for more.
    SetAction(view->close, {onClose, std::move(onNext)});
}

CardContent NewContentUnlockedPanelPresenter::ContentOf(const LockedContentModel& content) const {
    const ItemImage picture = _data.GetPicture(content);
    const Color rarity = _data.GetRarityColor(content);
    // The colour is that of the rarity if there is one, else the accent colour for modes and the
    // picture's ink for items. Content still to be bought says so in place of its kind.
    return {.picture = picture.sprite,
            .ink = picture.ink,
            .name = _data.GetName(content),
            .color = rarity.a > 0                            ? rarity
                     : meta::IsGameMode(content.ContentType) ? Style::Accent
                                                             : picture.ink,
            .terms = {"unlock", IsForSale(content) ? "Windows/NewContent.ForSale" : _data.GetKind(content)}};
}

bool NewContentUnlockedPanelPresenter::IsForSale(const LockedContentModel& content) const {
    using enum meta::ELockedContentType;
    // A weapon is for sale until the player has it, a consumable while the amount held is 0. Other
    // types, modes included, never count as for sale.
    return content.ContentType == Weapon       ? !_weapons.HasWeapon(inventory::ItemId(content.ItemId))
           : content.ContentType == Consumable ? _inventory.GetAmount(meta::TradeItemId(content.ItemId)) == 0
                                               : false;
}

void NewContentUnlockedPanelPresenter::SetAction(Button& button, std::vector<std::function<void()>> steps) {
    button.OnClick.Subscribe(subscribed, [this, steps = std::move(steps)] {
        const auto own = steps; // a copy, because ending the subscriptions destroys this lambda
        // The panel is closed and its handlers are dropped before the steps run, because a step
        // may open this same panel again. Otherwise StartDisplay would find it still open and
        // return, and ending the subscriptions afterwards would remove the new handlers.
        Detach();
        subscribed.End();
        for (const auto& step : own) {
            if (step) {
                step();
            }
        }
    });
}

void NewContentPopUpDisplayController::StartDisplay(Parent window) {
    // Opening again would replace the handlers of the visible panel, and its `onClose` would never
    // run.
    if (_panel.IsOpened()) {
        return;
    }
    std::vector<LockedContentModel> content = _content.Get();
    if (content.empty()) {
        // This also ends the chain of panels. A daily reward alone doesn't open one: the gift only
        // accompanies new content.
        return _content.SetShown(0);
    }
    const std::optional<CardContent> gift = GetGift();
    // The gift takes one of the 8 places. With 10 new items, 7 are kept beside a gift and 8
    // without one. With 3 items, `min` keeps the list at 3, so that it isn't padded with empty
    // entries.
    content.resize(std::min(content.size(), NewContentUnlockedPanelView::MaxCards - (gift ? 1 : 0)));
    // The callbacks run after this method has returned, so they hold copies. `shown` is the size
    // after trimming and doesn't count the gift.
    Open(
        window, content, gift,
        [this, shown = content.size(), hasGift = gift.has_value()] {
            _content.SetShown(shown);
            // The reward is taken when the panel closes, not when it opens, and before
            // StartDisplay runs again and asks GetGift anew.
            if (hasGift) {
                TakeDailyReward(_dailyReward, _analytics);
            }
        },
        [this, window] { StartDisplay(window); });
}

void NewContentPopUpDisplayController::Open(Parent window, const std::vector<LockedContentModel>& content,
                                            const std::optional<CardContent>& gift, std::function<void()> onClose,
                                            std::function<void()> onNext) {
    _panel.view->AttachInFront(window);
    _panel.Open(content, gift, std::move(onClose), std::move(onNext));
    _sounds.Play(shell::EUiAudioClipKind::LockShoot); // the sound of a lock being shot open
    _sounds.Play(shell::EUiAudioClipKind::LockHit);
}

std::vector<LockedContentModel> NewContentPopUpDisplayController::GetNewContent(meta::ERewardType type,
                                                                                const std::string& itemId) const {
    using enum meta::ELockedContentType;
    switch (type) {
    case meta::ERewardType::Weapon:
        return {{Weapon, itemId}};
    case meta::ERewardType::WeaponSkin:
        return {{WeaponSkin, itemId}};
    // The id names the skin, and the weapon is derived from it. Both are checked separately, so
    // the result can hold two entries, one or none. With none, ShowNewContent opens nothing.
    case meta::ERewardType::WeaponSkinAndWeapon: {
        const inventory::AttachmentId skin(itemId);
        const inventory::ItemId weapon = inventory::GetWeaponId(skin);
        std::vector<LockedContentModel> newContent;
        if (!_weapons.HasWeapon(weapon)) {
            newContent.push_back({Weapon, weapon.ToText()});
        }
        if (!_weapons.HasAttachment(skin)) {
            newContent.push_back({WeaponSkin, itemId});
        }
        return newContent;
    }
    case meta::ERewardType::CharacterSkin:
        return {{CharacterSkin, itemId}};
    default:
        return {};
    }
}

void NewContentPopUpDisplayController::ShowNewContent(Parent window,
                                                      const std::vector<LockedContentModel>& newContent) {
    if (!newContent.empty()) {
        Open(window, newContent, {}, {}, {});
    }
}

void NewContentPopUpDisplayController::ShowOwned(Parent window, meta::ERewardType type, const std::string& itemId,
                                                 const meta::CompensationModel& paid) {
    CardContent owned = _cards.Build(type, itemId, 1).card;
    owned.turn = 0; // upright, like the panel's other cards
    owned.terms = {"coins", {"Windows/NewContent.Owned", {{"amount", paid.Amount}}}};
    // The card is passed as the gift because it is already built and needs no window: pressing it
    // simply closes the panel.
    Open(window, {}, owned, {}, {});
}

std::optional<CardContent> NewContentPopUpDisplayController::GetGift() const {
    using enum meta::ERewardType;
    const meta::DailyRewardModel& reward = _dailyReward.GetCurrentReward();
    // This is a list of what is allowed, so a reward of any other type is not offered here, even
    // if it is due.
    const bool isCounted =
        reward.RewardType == Cores || reward.RewardType == LootBox || reward.RewardType == LootBoxKey;
    if (!isCounted || !_dailyReward.RewardIsAvailable()) {
        return {};
    }
    CardContent content = _cards.Build(reward.RewardType, reward.ItemId, reward.Amount).card;
    content.terms = {"gift", "Windows/Main.DailyReward"};
    return content;
}

} // namespace menu
