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

    static constexpr size_t Most = 8; // cards that have room

    /// Shows what is new, each as a card that leads there.
    void Show(const std::vector<platform::CardContent>& cardContents);
    Stack& card = AddCard(panel, CardWidth::FourCards);
    Text& title = AddLabel(card, "Windows/NewContent", TextOf(Style::Heading, platform::Align::Middle), Style::Accent);

private:
    static Stack& AddRows(Stack& card);

    Stack& _rows = AddRows(card);
    Stack& _buttons = AddButtonRow(card);

public:
    std::vector<platform::Card*> cards; // the first ones are seen
    Button& close = AsBackButton(AddRowButton(_buttons, "Windows/NewContent.GoOn", {}, ButtonKind::Main));
};

/// Shows what new levels have opened, and leads to it.
class NewContentUnlockedPanelPresenter final
    : public core::Extends<shell::APanelPresenter<NewContentUnlockedPanelView>> {
public:
    NewContentUnlockedPanelPresenter(shell::CanvasProvider& canvas, const LockedContentViewDataBuilder& data,
                                     const meta::IPlayerWeaponsController& weapons, const meta::IInventory& inventory)
        : Extends(canvas), _data(data), _weapons(weapons), _inventory(inventory) {}

    /// A gift stands first, if there is one. However the panel is left, `onClose` runs, and `onNext` after it if the
    /// player goes on from here.
    void Open(const std::vector<meta::LockedContentModel>& content, const std::optional<platform::CardContent>& gift,
              std::function<void()> onClose, std::function<void()> onNext);
    bool IsOpened() const { return view && view->IsRunning(); }

private:
    platform::CardContent ContentOf(const meta::LockedContentModel& content) const;
    /// Whether content has to be bought: its level only allows that.
    bool IsForSale(const meta::LockedContentModel& content) const;
    /// Takes these steps once the panel is gone.
    void Lead(Button& button, std::vector<std::function<void()>> steps);

    const LockedContentViewDataBuilder& _data;
    const meta::IPlayerWeaponsController& _weapons;
    const meta::IInventory& _inventory;
};

/// Tells once what the levels since the last visit have opened, as many things at a time as have room, and gives the
/// day's reward with it when that is due, so that one button leads on.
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
    /// What a reward is about to bring: weapons and skins, the greatest first. What is only counted needs no panel.
    std::vector<meta::LockedContentModel> GetNews(meta::ERewardType type, const std::string& itemId) const;
    void ShowNews(platform::Parent window, const std::vector<meta::LockedContentModel>& news);
    /// Shows what was paid for a weapon or a skin that the player had.
    void ShowOwned(platform::Parent window, meta::ERewardType type, const std::string& itemId,
                   const meta::CompensationModel& paid);

private:
    void Open(platform::Parent window, const std::vector<meta::LockedContentModel>& content,
              const std::optional<platform::CardContent>& gift, std::function<void()> onClose,
              std::function<void()> onNext);
    /// The day's reward as a card; nothing for what the player may own already: the week's window tells what is paid
    /// for that.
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
