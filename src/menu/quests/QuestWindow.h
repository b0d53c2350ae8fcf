#pragma once

#include "menu/FullWindow.h"
#include "menu/quests/QuestCells.h"

namespace menu {

/// All quests that one has now, with their rewards.
class QuestWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    platform::Image& ground = platform::AddBackdrop(window);
    Stack& column = AddColumn(window);
    std::array<QuestCellView, 3> cells{AddCell(), AddCell(), AddCell()};
    Text& allDone = AddLabel(column, "Windows/Quests.AllDone",
                             {.size = Style::Body, .align = platform::Align::Middle, .wraps = true}, Style::FaintInk);

private:
    static Stack& AddColumn(Rectangle& window);
    QuestCellView AddCell() { return {column, QuestCellView::Kind::Row}; }
};

class QuestWindowPresenter final : public core::Extends<ANeonWindowPresenter<QuestWindowView>> {
public:
    QuestWindowPresenter(shell::CanvasProvider& canvas, TopPanelNeonPresenter& top, ITools& tools,
                         const meta::QuestEntityController& quests, std::unique_ptr<QuestCellsContainer> cells,
                         core::Scheduler& scheduler);

    void Subscribe() override;

private:
    void Reset(size_t cell);

    const meta::QuestEntityController& _quests;
    std::unique_ptr<QuestCellsContainer> _cells;
    core::Scheduler& _scheduler;
    bool _isResetting = false;
};

} // namespace menu
