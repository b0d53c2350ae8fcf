#pragma once

#include "menu/modes/LockedContent.h"
#include "menu/rewards/RewardCards.h"
#include "meta/rewards/DailyReward.h"
#include "platform/ui/widgets/Card.h"
#include "reports/Analytics.h"
#include "shell/audio/Sounds.h"

namespace menu {

class NewContentUnlockedPanelView final : public shell::APanelView {
public:
    using APanelView::APanelView;

    static constexpr size_t MaxCards = 8; // number of cards that fit

    /// Shows one card for each new item.
    void Show(const std::vector<platform::CardContent>& cardContents);
    Stack& card = AddCard(panel, CardWidth::FourCards);
    Text& title = AddLabel(card, "Windows/NewContent", TextOf(Style::Heading, platform::Align::Middle), Style::Accent);

private:
    static Stack& AddRows(Stack& card);

    Stack& _rows = AddRows(card);
    Stack& _buttons = AddButtonRow(card);

public:
    std::vector<platform::Card*> cards; // reused; only as many as needed are visible
    Button& close = AsBackButton(AddRowButton(_buttons, "Windows/NewContent.GoOn", {}, ButtonKind::Main));
};

/// Shows newly unlocked content. Pressing a card opens the window for its content.
class NewContentUnlockedPanelPresenter final
    : public core::Extends<shell::APanelPresenter<NewContentUnlockedPanelView>> {
public:
    NewContentUnlockedPanelPresenter(shell::CanvasProvider& canvas, const LockedContentViewDataBuilder& data,
                                     const meta::IPlayerWeaponsController& weapons, const meta::IInventory& inventory)
        : Extends(canvas), _data(data), _weapons(weapons), _inventory(inventory) {}

    /// Shows the content, after the gift if there is one. `onClose` runs however the panel is closed. `onNext` runs
    /// after `onClose`, but only if the player pressed the button rather than a card.
    void Open(const std::vector<meta::LockedContentModel>& content, const std::optional<platform::CardContent>& gift,
              std::function<void()> onClose, std::function<void()> onNext);
    bool IsOpened() const { return view && view->IsRunning(); }

private:
    platform::CardContent ContentOf(const meta::LockedContentModel& content) const;
    /// Whether the player still has to buy the content, because reaching its level only put it on sale.
    bool IsForSale(const meta::LockedContentModel& content) const;
    /// Makes a button close the panel and then run these steps.
    void SetAction(Button& button, std::vector<std::function<void()>> steps);

    const LockedContentViewDataBuilder& _data;
    const meta::IPlayerWeaponsController& _weapons;
    const meta::IInventory& _inventory;
};

/// Shows the content unlocked since the last visit, in as many panels as necessary. The first panel includes the daily
/// reward if it is due and can't be something that the player already owns, so that one click is enough for both.
class NewContentPopUpDisplayController final {
public:
    NewContentPopUpDisplayController(meta::NewContent& content, NewContentUnlockedPanelPresenter& panel,
                                     meta::IDailyRewardController& dailyReward,
                                     const meta::IPlayerWeaponsController& weapons, const RewardItemViewBuilder& cards,
                                     reports::IAnalytics& analytics, shell::IUiSoundController& sounds)
        : _content(content),
          _panel(panel),
          _dailyReward(dailyReward),
          _weapons(weapons),
          _cards(cards),
          _analytics(analytics),
          _sounds(sounds) {}

    void StartDisplay(platform::Parent window);
    /// Returns the weapons and skins in a reward, weapons first. If a skin comes with its weapon, whatever the player
    /// already owns is left out, so this must be called before the reward is given.
    std::vector<meta::LockedContentModel> GetNewContent(meta::ERewardType type, const std::string& itemId) const;
    void ShowNewContent(platform::Parent window, const std::vector<meta::LockedContentModel>& newContent);
    /// Shows the compensation for a weapon or skin that the player already owned.
    void ShowOwned(platform::Parent window, meta::ERewardType type, const std::string& itemId,
                   const meta::CompensationModel& paid);

private:
    void Open(platform::Parent window, const std::vector<meta::LockedContentModel>& content,
              const std::optional<platform::CardContent>& gift, std::function<void()> onClose,
              std::function<void()> onNext);
    /// Returns a card for the daily reward, or nullopt if it isn't due or the player may already own it. The daily
    /// reward window explains the compensation for owned items.
    std::optional<platform::CardContent> GetGift() const;

    meta::NewContent& _content;
    NewContentUnlockedPanelPresenter& _panel;
    meta::IDailyRewardController& _dailyReward;
    const meta::IPlayerWeaponsController& _weapons;
    const RewardItemViewBuilder& _cards;
    reports::IAnalytics& _analytics;
    shell::IUiSoundController& _sounds;
};

} // namespace menu
