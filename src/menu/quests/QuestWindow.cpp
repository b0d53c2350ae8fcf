#include "menu/quests/QuestWindow.h"

namespace menu {

using namespace platform;

Stack& QuestWindowView::AddColumn(Rectangle& window) {
    constexpr float Width = 940;
    return AddStack(window, Placement::At({0.5f, 0.5f}, {Width, 0}, {0, -TopPanelNeonView::Height / 2}),
                    Direction::Down, 18);
}

QuestWindowPresenter::QuestWindowPresenter(shell::CanvasProvider& canvas, TopPanelNeonPresenter& top, ITools& tools,
                                           const meta::QuestEntityController& quests,
                                           std::unique_ptr<QuestCellsContainer> cells, core::Scheduler& scheduler)
    : Extends(canvas, top, tools,
              {.name = "quest",
               .top = ETopPanelState::BackButton | ETopPanelState::ShopButton | ETopPanelState::TitleWindow |
                      ETopPanelState::PlayerProgress}),
      _quests(quests),
      _cells(std::move(cells)),
      _scheduler(scheduler) {}

void QuestWindowPresenter::Reset(size_t cell) {
    constexpr float DoubleClickSeconds = 0.4f; // whose second half was meant for the quest before
    if (!std::exchange(_isResetting, true)) {
        _cells->Reset(cell);
        _scheduler.After(subscribed, DoubleClickSeconds, [this] { _isResetting = false; });
    }
}

void QuestWindowPresenter::Subscribe() {
    Extends::Subscribe();
    _isResetting = false;
    std::vector<QuestCellView*> cells;
    for (size_t i = 0; i < view.cells.size(); ++i) {
        cells.push_back(&view.cells[i]);
        OnPress(view.cells[i].take, "take_reward", [this, i] { _cells->TurnIn(i); });
        OnPress(view.cells[i].reset, "reset_quest", [this, i] { Reset(i); });
    }
    _cells->Subscribe(subscribed, cells, [this] {
        top.view->title.Set(_quests.IsRookieQuestsCompleted() ? "Windows/Quests.Today" : "Windows/Quests.Next");
        view.allDone.Object().SetActive(_cells->Shown().empty());
    });
}

} // namespace menu
