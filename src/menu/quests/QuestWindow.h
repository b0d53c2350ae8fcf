/*
 * Declares the quest window's view, which builds its widgets in its member initialisers, and the
 * presenter that fills it and reacts to its buttons. The widgets share one column, so the order of
 * the members is also the order in which they are added to it.
 */
#pragma once

#include "menu/FullWindow.h"
#include "menu/WindowBackground.h"
#include "menu/quests/QuestCells.h"

namespace menu {

/// The path of rookie quests: a numbered station for each quest, with its reward above it.
class QuestPathView final {
public:
    explicit QuestPathView(platform::Parent parent);

    /// Shows the path, or hides it if there are no rewards.
    void Show(std::span<const ItemImage> rewards, size_t current);

private:
    // References to the widgets of one station, so that Show can update them without searching the
    // scene.
    struct Station {
        Rectangle& area;
        platform::Image& reward;
        platform::Image& disc;
        platform::Image& sign;
        Text& number;
    };
    Station AddStation();

    // Has to be declared before the two images, because they are created inside it and members are
    // initialised in the order of their declaration.
    Rectangle& _area;
    platform::Image& _line;
    platform::Image& _done;
    std::vector<Station> _stations;
};

/// The player's current quests and their rewards.
class QuestWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    WindowBackground background{window};
    // Must precede path, cells and allDone, which are all added to it.
    Stack& column = AddColumn(window);
    QuestPathView path{column};
    // One AddCell is needed for each of MaxQuests, so change both together.
    std::array<QuestCellView, meta::DailyQuestSettings::MaxQuests> cells{AddCell(), AddCell(), AddCell()};
    Text& allDone =
        AddLabel(column, "Windows/Quests.AllDone",
                 {.size = Style::Body, .align = platform::Align::Middle, .wraps = true}, Style::FaintTextColor);

private:
    static Stack& AddColumn(Rectangle& window);
    QuestCellView AddCell() { return {column, QuestCellView::Kind::Row}; }
};

class QuestWindowPresenter final : public core::Extends<ANeonWindowPresenter<QuestWindowView>> {
public:
    QuestWindowPresenter(shell::CanvasProvider& canvas, TopPanelNeonPresenter& top, ITools& tools,
                         const meta::QuestEntityController& quests, std::unique_ptr<QuestCellsContainer> cells,
                         core::Scheduler& scheduler, const meta::QuestsDatabase& table,
                         const RewardInfoHelper& rewards);

    void Subscribe() override;

private:
    void TurnIn(size_t cell);
    void Reset(size_t cell);
    void ShowPath();

    const meta::QuestEntityController& _quests;
    std::unique_ptr<QuestCellsContainer> _cells;
    core::Scheduler& _scheduler;
    const meta::QuestsDatabase& _table;
    const RewardInfoHelper& _rewards;
    // True for a short time after a reset, during which further resets are ignored.
    bool _isResetting = false;
};

} // namespace menu
