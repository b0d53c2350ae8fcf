#pragma once

#include "menu/quests/QuestCells.h"
#include "platform/ui/Animators.h"
#include "shell/windows/WindowBases.h"
#include "shell/windows/WindowsController.h"

// What the main window shows of quests.

namespace menu {

/// Pushes its object aside, with the button that was pressed, and brings it back with what is new there. Meanwhile the
/// screen takes no presses.
class QuestButtonAnimator final : public platform::AAnimator {
public:
    float hidingDuration = 0.5f;
    float showingDuration = 0.5f;
    core::Ease hidingEase = core::Ease::InOutBack;
    core::Ease showingEase = core::Ease::InOutBack;

    /// Calls back while the object is out of sight; never, when it is interrupted before.
    void StartAnimation(Rectangle& screen, std::function<void()> callback);
    void OnDisabled() override;

private:
    core::Routine Move(std::function<void()> callback);
    /// Places the button: 0 is where it belongs, 1 beside the screen.
    void Show(float away);
    void Finish();

    platform::Handle<Rectangle> _screen; // while it plays
};

/// The way of a new player: what the next quests bring.
class RookieQuestChainPanelView final {
public:
    explicit RookieQuestChainPanelView(platform::Parent parent);

    /// Shows the rewards of all quests.
    void Show(std::span<const ItemImage> rewards, size_t current);

private:
    static constexpr size_t Seen = 4;

    struct Stage {
        Rectangle& area;
        platform::Image& reward;
        platform::Image& edge; // of the present one
        platform::Image& done;
    };
    Stage AddStage();

    Stack& _row;
    std::array<Stage, Seen> _stages{AddStage(), AddStage(), AddStage(), AddStage()};
};

class QuestPanelView final : public shell::APanelView {
public:
    using APanelView::APanelView;

    Stack& column = AddColumn(panel);
    // Two buttons lead to the window of quests: keys find the header, and a pointer needn't aim at it
    Button& anywhere = AddBackground(column);
    Button& open = AddHeader(column);
    platform::Image& waiting = AddBadge(open); // a reward of the day, which is taken behind it
    Text& heading = AddText(open, Placement::Inside(16, 0, 50, 0), "",
                            {.font = &platform::Font::Bold(), .size = Style::Body, .shrinks = true});
    RookieQuestChainPanelView chain{column};
    QuestCellView rookie{column, QuestCellView::Kind::Card};
    std::array<QuestCellView, meta::DailyQuestSettings::Most> daily{AddDaily(), AddDaily(), AddDaily()};
    Text& allDone =
        AddLabel(column, "Windows/Quests.AllDone", {.size = Style::Small, .wraps = true}, Style::FaintTextColor);
    QuestButtonAnimator& animator = rookie.Object().Add<QuestButtonAnimator>();

private:
    static Stack& AddColumn(Rectangle& panel);
    static Button& AddBackground(Stack& column);
    static Button& AddHeader(Stack& column);
    QuestCellView AddDaily() { return {column, QuestCellView::Kind::Compact}; }
};

/// Lies in the main window: what one is to do next, or today.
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
    /// The new player's one quest, or those of the day.
    void ChooseCells();
    void Update();

    shell::CanvasProvider& _canvas;
    shell::WindowsController& _windows;
    meta::QuestEntityController& _quests;
    const meta::QuestsDatabase& _table;
    const RewardInfoHelper& _rewards;
    std::unique_ptr<QuestCellsContainer> _cells;
    core::Lifetime _showing; // of the chosen cells
};

} // namespace menu
