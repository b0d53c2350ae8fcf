#include "menu/quests/QuestPanel.h"

#include "core/runtime/Tween.h"
#include "menu/quests/QuestWindow.h"

namespace menu {

using namespace platform;

void QuestButtonAnimator::StartAnimation(Rectangle& screen, std::function<void()> callback) {
    if (_screen) {
        return; // a key was faster
    }
    _screen = screen;
    _screen->keepsPointers = true;
    Play(Move(std::move(callback)));
}

core::Routine QuestButtonAnimator::Move(std::function<void()> callback) {
    co_await core::Tween(hidingDuration, hidingEase, [this](float part) { Show(part); });
    callback();
    co_await core::Tween(showingDuration, showingEase, [this](float part) { Show(1 - part); });
    Finish();
}

void QuestButtonAnimator::Show(float away) {
    constexpr float Beyond = 100;
    Object().SetLocalPosition({away * (Object().Get<Rectangle>().Size().x + Beyond), 0, 0});
}

void QuestButtonAnimator::OnDisabled() {
    AAnimator::OnDisabled();
    Finish();
}

void QuestButtonAnimator::Finish() {
    if (_screen) {
        _screen->keepsPointers = false;
        _screen = {};
        Show(0);
    }
}

RookieQuestChainPanelView::RookieQuestChainPanelView(Parent parent)
    : _row(AddStack(parent, Placement::Middle({0, 26}), Direction::Right, 6)) {
    _row.fillsAcross = false;
    _row.alignment = 0.5f;
}

void RookieQuestChainPanelView::Show(size_t count, size_t current) {
    constexpr Vector2 Size{24, 24};
    while (_stages.size() < count) {
        _stages.push_back(&AddImage(_row, Placement::Middle(Size), Sprite::Plain()));
    }
    for (size_t i = 0; i < _stages.size(); ++i) {
        Image& stage = *_stages[i];
        stage.Object().SetActive(i < count);
        stage.sprite = Sprite::Symbol(i < current ? "check" : i == current ? "star" : "lock");
        stage.shades = i < current ? Style::Good : i == current ? Style::Accent : Style::FaintInk;
    }
    _row.Object().SetActive(count > 0);
}

Stack& QuestPanelView::AddColumn(Rectangle& panel) {
    Stack& column = AddStack(panel, Placement::Top(0), Direction::Down, 8, 8);
    column.Object().Add<Plate>(Style::Panel, Style::Edge, Style::ShadowReach);
    return column;
}

Button& QuestPanelView::AddHeader(Stack& column) {
    Button& header = AddTouchArea(column, Placement::Middle({0, Style::ControlHeight}));
    header.Object().SetName("Quests");
    header.Object().Add<Plate>(Style::Faded(Style::Raised, 0));
    AddImage(header, Placement::At({1, 0.5f}, {20, 20}, {-16, 0}), Sprite::Symbol("right"), Style::FaintInk);
    return header;
}

void QuestPanelPresenter::Subscribe() {
    view->open.OnClick.Subscribe(subscribed, [this] { _windows.Window<QuestWindowPresenter>().Open(); });
    view->rookie.take.OnClick.Subscribe(
        subscribed, [this] { view->animator.StartAnimation(_canvas.Canvas(), [this] { _cells->TurnIn(0); }); });
    _quests.OnRookieQuestsCompleteChange.Subscribe(subscribed, [this] { ChooseCells(); });
    ChooseCells();
}

void QuestPanelPresenter::Unsubscribe() {
    Extends::Unsubscribe();
    _showing.End();
}

void QuestPanelPresenter::ChooseCells() {
    _showing.End();
    const bool isNew = !_quests.IsRookieQuestsCompleted();
    std::vector<QuestCellView*> chosen;
    for (QuestCellView& cell : view->daily) {
        cell.Hide();
        chosen.push_back(&cell);
    }
    view->rookie.Hide();
    view->heading.Set(isNew ? "Windows/Quests.Next" : "Windows/Quests.Today");
    _cells->Subscribe(_showing, isNew ? std::vector{&view->rookie} : chosen, [this] { Update(); });
}

void QuestPanelPresenter::Update() {
    const meta::QuestEntities& shown = _cells->Shown();
    const bool isNew = !_quests.IsRookieQuestsCompleted() && !shown.empty();
    view->chain.Show(isNew ? _table.RookieQuests().size() : 0, isNew ? static_cast<size_t>(shown[0]->Index) : 0);
    view->allDone.Object().SetActive(shown.empty());
    const bool isAnyDone = std::ranges::any_of(shown, [](const auto& quest) { return quest->IsCompleted(); });
    view->waiting.Object().SetActive(isAnyDone && _quests.IsRookieQuestsCompleted());
}

} // namespace menu
