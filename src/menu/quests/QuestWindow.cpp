/*
 * Fills the quest window and passes its button presses on to the quest cells. Subscribe gives the
 * cell views to the container together with a callback that refreshes the title, the "all done"
 * label and the rookie path, so these follow the quests that the container shows. TurnIn and Reset
 * hand a cell's index to the container, and TurnIn also announces a currency reward. The path view
 * keeps its stations between calls and hides the ones it doesn't need.
 */
#include "menu/quests/QuestWindow.h"

#include "menu/rewards/RewardWindow.h"

namespace menu {

using namespace platform;

Stack& QuestWindowView::AddColumn(Rectangle& window) {
    constexpr float Width = 1080;
    // The offset of half the top panel's height centres the column in the space below the panel
    // instead of in the whole window.
    return AddStack(window, Placement::At({0.5f, 0.5f}, {Width, 0}, {0, -TopPanelNeonView::Height / 2}),
                    Direction::Down, 18);
}

// Both strips have the same placement, so _done covers _line as far as its fill amount reaches.
// Stations are added later, when Show first needs them.
QuestPathView::QuestPathView(Parent parent)
    : _area(AddRectangle(parent, "Way", Placement::Middle({0, 270}))),
      _line(AddImage(_area, Placement::Bottom(8, 0, 44), Sprite::Round(4), Style::Raised)),
      _done(AddImage(_area, Placement::Bottom(8, 0, 44), Sprite::Round(4), Style::Good)) {
    _area.Object().Add<Plate>(Style::Faded(Style::Panel, 0.92f), Style::Edge);
}

// The area gets an empty placement here, because its position depends on the number of rewards,
// which Show knows. The sign and the number are children of the disc, so they follow it when Show
// moves or resizes it.
QuestPathView::Station QuestPathView::AddStation() {
    Rectangle& area = AddRectangle(_area, "Station", {});
    Image& reward = AddImage(area, Placement::Top(140, 0, 28), Sprite::Plain());
    Image& disc = AddImage(area, Placement::At({0.5f, 0}, {44, 44}, {0, 26}), Sprite::Round(30));
    Image& sign = AddImage(disc, Placement::Middle({24, 24}), Sprite::Symbol("check"), Style::DarkTextColor);
    Text& number =
        AddText(disc, Placement::Fill(), "", {.font = &Font::Bold(), .size = Style::Body, .align = Align::Middle});
    return {area, reward, disc, sign, number};
}

void QuestPathView::Show(std::span<const ItemImage> rewards, size_t current) {
    _area.Object().SetActive(!rewards.empty());
    // Stations are added but never removed. If a later path is shorter, the loop below deactivates
    // the surplus ones.
    while (_stations.size() < rewards.size()) {
        _stations.push_back(AddStation());
    }
    // The maximum prevents a division by zero, since this also runs when there are no rewards and
    // the area is hidden.
    const float share = 1 / static_cast<float>(std::max<size_t>(rewards.size(), 1));
    // The fill ends in the middle of the current station. With 4 rewards and current = 1 it is 1.5
    // * 0.25 = 0.375, which is also that station's `middle` below.
    _done.fill.amount = (static_cast<float>(current) + 0.5f) * share;
    for (size_t i = 0; i < _stations.size(); ++i) {
        const Station& station = _stations[i];
        station.area.Object().SetActive(i < rewards.size());
        if (i >= rewards.size()) {
            continue;
        }
        const float middle = (static_cast<float>(i) + 0.5f) * share;
        // Both horizontal anchors are at the station's middle, so the width stays 122, while the
        // vertical anchors span the whole height of the path.
        station.area.placement = {{middle, 0}, {middle, 1}, {0.5f, 0}, {}, {122, 0}};
        station.reward.sprite = rewards[i].sprite;
        station.reward.tint = rewards[i].ink;
        station.reward.Area().alpha = i < current ? 0.35f : 1;
        const bool isNow = i == current;
        station.disc.Area().placement.size = isNow ? Vector2{58, 58} : Vector2{44, 44};
        // Keeps the disc centred on the strip at either size: 19 + 58 / 2 and 26 + 44 / 2 are both
        // 48, the same as 44 + 8 / 2 for the strip.
        station.disc.Area().placement.position.y = isNow ? 19.0f : 26.0f;
        station.disc.tint = i < current ? Style::Good : isNow ? Style::Accent : Style::Lighter(Style::Raised, 0.1f);
        station.sign.Object().SetActive(i < current);
        // The number shares the disc with the check sign, so it is emptied once the quest is done.
        // Numbers start at 1, so index 2 is shown as 3.
        station.number.Set(i < current ? LocalisedText() : LocalisedText(Plain(static_cast<int32_t>(i) + 1)));
        station.number.color = isNow ? Style::DarkTextColor : Style::FaintTextColor;
    }
}

QuestWindowPresenter::QuestWindowPresenter(shell::CanvasProvider& canvas, TopPanelNeonPresenter& top, ITools& tools,
                                           const meta::QuestEntityController& quests,
                                           std::unique_ptr<QuestCellsContainer> cells, core::Scheduler& scheduler,
                                           const meta::QuestsDatabase& table, const RewardInfoHelper& rewards)
    : Extends(canvas, top, tools,
              {.name = "quest",
               .top = ETopPanelState::BackButton | ETopPanelState::ShopButton | ETopPanelState::TitleWindow |
                      ETopPanelState::PlayerProgress}),
      _quests(quests),
      _cells(std::move(cells)),
      _scheduler(scheduler),
      _table(table),
      _rewards(rewards) {}

void QuestWindowPresenter::ShowPath() {
    std::vector<ItemImage> rewards;
    const meta::QuestEntities& shown = _cells->Shown();
    if (!_quests.IsRookieQuestsCompleted() && !shown.empty()) {
        rewards = GetRookieRewards(_table, _rewards);
    }
    // shown[0] is read only if there are rewards, and those are requested only if at least one
    // quest is shown. An empty list hides the path.
    view.path.Show(rewards, rewards.empty() ? 0 : static_cast<size_t>(shown[0]->Index));
}

void QuestWindowPresenter::TurnIn(size_t cell) {
    const meta::QuestEntities shown = _cells->Shown(); // a copy, because claiming the reward changes the cells
    if (!_cells->TurnIn(cell)) {
        return;
    }
    // The index refers to the copied list, so this is still the claimed quest, even if another one
    // has taken its cell by now.
    const meta::QuestModel& model = shown[cell]->QuestModel;
    // Rewards that aren't a currency give no value here and open no window.
    if (const auto currency = CurrencyOf(model.RewardType, model.RewardItemId)) {
        tools.Windows().Window<IRewardWindowPresenter, MessageRewardCurrency>().Open(
            {.Amount = model.RewardAmount, .CurrencyType = *currency});
    }
}

void QuestWindowPresenter::Reset(size_t cell) {
    // The second half of a double click mustn't replace the new quest as well.
    constexpr float DoubleClickSeconds = 0.4f;
    // std::exchange sets the flag and returns its former value, so only the first press within the
    // delay gets through.
    if (!std::exchange(_isResetting, true)) {
        _cells->Reset(cell);
        _scheduler.After(subscribed, DoubleClickSeconds, [this] { _isResetting = false; });
    }
}

void QuestWindowPresenter::Subscribe() {
    Extends::Subscribe();
    // The timer in Reset is bound to `subscribed` and may not fire if the window closes first.
    // Without this line the reset buttons could then stay blocked.
    _isResetting = false;
    std::vector<QuestCellView*> cells;
    for (size_t i = 0; i < view.cells.size(); ++i) {
        cells.push_back(&view.cells[i]);
        // The button captures its cell's index, which has to match the order of the pointers given
        // to the container.
        OnPress(view.cells[i].claim, "take_reward", [this, i] { TurnIn(i); });
        OnPress(view.cells[i].reset, "reset_quest", [this, i] { Reset(i); });
    }
    _cells->Subscribe(subscribed, cells, [this] {
        top.view->title.Set(_quests.IsRookieQuestsCompleted() ? "Windows/Quests.Today" : "Windows/Quests.Next");
        view.allDone.Object().SetActive(_cells->Shown().empty());
        ShowPath();
    });
}

} // namespace menu
