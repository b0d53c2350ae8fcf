#include "menu/quests/QuestPanel.h"

#include "core/runtime/Tween.h"
#include "menu/quests/QuestWindow.h"

namespace menu {

using namespace platform;

void QuestButtonAnimator::StartAnimation(Rectangle& screen, std::function<void()> callback) {
    if (_screen) {
        return; // the keyboard can press the button even while pointers are blocked
    }
    _screen = screen;
    _screen->blocksPointers = true;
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
        _screen->blocksPointers = false;
        _screen = {};
        Show(0);
    }
}

RookieQuestChainPanelView::RookieQuestChainPanelView(Parent parent)
    : _row(AddWideRow(parent, Placement::Middle({0, 58}), 8)) {}

RookieQuestChainPanelView::Stage RookieQuestChainPanelView::AddStage() {
    Rectangle& area = AddRectangle(_row, "Stage", Placement::Middle({}));
    area.growth = 1;
    area.Object().Add<Plate>(Tint{Style::Raised, Style::Panel}, Style::Edge);
    Image& reward = AddImage(area, Placement::Fill(5), Sprite::Plain());
    Image& edge = AddImage(area, Placement::Fill(), Sprite::Line(Style::Corner, 2), Style::Accent);
    Image& done = AddImage(area, Placement::At({1, 0}, {20, 20}, {-4, 4}), Sprite::Symbol("check"), Style::Good);
    return {area, reward, edge, done};
}

void RookieQuestChainPanelView::Show(std::span<const ItemImage> rewards, size_t current) {
    constexpr float Aside = 0.45f; // opacity of the rewards for other quests
    const size_t first = std::min(current, rewards.size() - std::min(rewards.size(), VisibleStages));
    for (size_t i = 0; i < VisibleStages; ++i) {
        const Stage& stage = _stages[i];
        const size_t number = first + i;
        stage.area.Object().SetActive(number < rewards.size());
        if (number < rewards.size()) {
            stage.reward.sprite = rewards[number].sprite;
            stage.reward.tint = rewards[number].ink;
            stage.reward.Area().alpha = number == current ? 1 : Aside;
            stage.edge.Object().SetActive(number == current);
            stage.done.Object().SetActive(number < current);
        }
    }
    _row.Object().SetActive(!rewards.empty());
}

Stack& QuestPanelView::AddColumn(Rectangle& panel) {
    Stack& column = AddStack(panel, Placement::Top(0), Direction::Down, 8, 8);
    column.Object().Add<Plate>(Style::Panel, Style::Edge, Style::ShadowReach);
    return column;
}

Button& QuestPanelView::AddBackground(Stack& column) {
    column.Object().Get<Rectangle>().isTouchable = true;
    Button& background = column.Object().Add<Button>();
    background.isSelectable = false;
    return background;
}

Button& QuestPanelView::AddHeader(Stack& column) {
    Button& header = AddTouchArea(column, Placement::Middle({0, Style::ControlHeight}));
    header.Object().SetName("Quests");
    header.Object().Add<Plate>(Style::Faded(Style::Raised, 0));
    AddImage(header, Placement::At({1, 0.5f}, {20, 20}, {-16, 0}), Sprite::Symbol("right"), Style::FaintTextColor);
    return header;
}

void QuestPanelPresenter::Subscribe() {
    for (Button* button : {&view->open, &view->anywhere}) {
        button->OnClick.Subscribe(subscribed, [this] { _windows.Window<QuestWindowPresenter>().Open(); });
    }
    view->rookie.claim.OnClick.Subscribe(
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
    view->chain.Show(isNew ? GetRookieRewards(_table, _rewards) : std::vector<ItemImage>(),
                     isNew ? static_cast<size_t>(shown[0]->Index) : 0);
    view->allDone.Object().SetActive(shown.empty());
    const bool isAnyDone = std::ranges::any_of(shown, [](const auto& quest) { return quest->IsCompleted(); });
    view->rewardBadge.Object().SetActive(isAnyDone && _quests.IsRookieQuestsCompleted());
}

} // namespace menu
