#pragma once

#include "menu/quests/QuestCells.h"
#include "platform/ui/Animators.h"
#include "shell/windows/WindowBases.h"
#include "shell/windows/WindowsController.h"

// The quest panel in the main window.

namespace menu {

/// Slides its own object off the screen, and then back in with new content. Blocks pointer input until it has finished.
class QuestButtonAnimator final : public platform::AAnimator {
public:
    float hidingDuration = 0.5f;
    float showingDuration = 0.5f;
    core::Ease hidingEase = core::Ease::InOutBack;
    core::Ease showingEase = core::Ease::InOutBack;

    /// Calls `callback` while the object is off the screen. It is never called if the animation is interrupted before
    /// that.
    void StartAnimation(Rectangle& screen, std::function<void()> callback);
    void OnDisabled() override;

private:
    core::Routine Move(std::function<void()> callback);
    /// Moves the object: 0 is its normal position, 1 is off the screen.
    void Show(float away);
    void Finish();

    platform::Handle<Rectangle> _screen; // null if the animation isn't running
};

/// The rewards for the next rookie quests.
class RookieQuestChainPanelView final {
public:
    explicit RookieQuestChainPanelView(platform::Parent parent);

    /// Shows a few rewards, including the one for the current quest. `rewards` holds the rewards of all rookie quests.
    void Show(std::span<const ItemImage> rewards, size_t current);

private:
    static constexpr size_t VisibleStages = 4;

    struct Stage {
        Rectangle& area;
        platform::Image& reward;
        platform::Image& edge; // marks the current quest
        platform::Image& done;
    };
    Stage AddStage();

    Stack& _row;
    std::array<Stage, VisibleStages> _stages{AddStage(), AddStage(), AddStage(), AddStage()};
};

class QuestPanelView final : public shell::APanelView {
public:
    using APanelView::APanelView;

    Stack& column = AddColumn(panel);
    // Two buttons open the quest window: the header for keyboard users, and the background as a large target for
    // pointers
    Button& anywhere = AddBackground(column);
    Button& open = AddHeader(column);
    platform::Image& rewardBadge = AddBadge(open); // visible if a daily quest's reward can be claimed
    Text& heading = AddText(open, Placement::Inside(16, 0, 50, 0), "",
                            {.font = &platform::Font::Bold(), .size = Style::Body, .shrinks = true});
    RookieQuestChainPanelView chain{column};
    QuestCellView rookie{column, QuestCellView::Kind::Card};
    std::array<QuestCellView, meta::DailyQuestSettings::MaxQuests> daily{AddDaily(), AddDaily(), AddDaily()};
    Text& allDone =
        AddLabel(column, "Windows/Quests.AllDone", {.size = Style::Small, .wraps = true}, Style::FaintTextColor);
    QuestButtonAnimator& animator = rookie.Object().Add<QuestButtonAnimator>();

private:
    static Stack& AddColumn(Rectangle& panel);
    static Button& AddBackground(Stack& column);
    static Button& AddHeader(Stack& column);
    QuestCellView AddDaily() { return {column, QuestCellView::Kind::Compact}; }
};

/// The main window's panel with the current rookie quest, or today's quests.
class QuestPanelPresenter final : public core::Extends<shell::APanelPresenter<QuestPanelView>> {
public:
    QuestPanelPresenter(shell::CanvasProvider& canvas, shell::WindowsController& windows,
                        meta::QuestEntityController& quests, const meta::QuestsDatabase& table,
                        const RewardInfoHelper& rewards, std::unique_ptr<QuestCellsContainer> cells)
        : Extends(canvas),
          _canvas(canvas),
          _windows(windows),
          _quests(quests),
          _table(table),
          _rewards(rewards),
          _cells(std::move(cells)) {}

    void Subscribe() override;
    void Unsubscribe() override;

private:
    /// Shows the current rookie quest or the daily quests, depending on the player's progress.
    void ChooseCells();
    void Update();

    shell::CanvasProvider& _canvas;
    shell::WindowsController& _windows;
    meta::QuestEntityController& _quests;
    const meta::QuestsDatabase& _table;
    const RewardInfoHelper& _rewards;
    std::unique_ptr<QuestCellsContainer> _cells;
    core::Lifetime _showing; // subscriptions of the visible cells
};

} // namespace menu
