#include "menu/quests/QuestCells.h"

#include "shell/language/TranslatorExtensions.h"

namespace menu {

using namespace platform;

/// Where the pieces of a cell lie.
struct QuestCellView::Layout {
    float height;
    Placement reward;
    Placement rewardAmount;
    Placement title;
    float titleSize;
    Placement bar;
    Placement progress;
    Placement button;
};

const QuestCellView::Layout& QuestCellView::LayoutOf(Kind kind) {
    constexpr float ButtonWidth = 230;
    constexpr float Bar = 8;
    static const Layout row{124,
                            Placement::At({0, 0.5f}, {58, 58}, {28, 14}),
                            Placement::At({0, 0}, {114, 30}, {0, 14}),
                            Placement::Inside(120, 18, ButtonWidth + 56, 52),
                            Style::Heading - 4,
                            {{0, 0}, {1, 0}, {0, 0}, {120, 28}, {-ButtonWidth - 290, Bar}},
                            {{1, 0}, {1, 0}, {1, 0}, {-ButtonWidth - 56, 18}, {100, 28}},
                            Placement::At({1, 0.5f}, {ButtonWidth, Style::ControlHeight}, {-24, 0})};
    static const Layout card{170,
                             Placement::At({0, 1}, {46, 46}, {16, -14}),
                             Placement::At({0, 1}, {78, 24}, {0, -62}),
                             Placement::Inside(82, 10, 14, 84),
                             Style::Body,
                             {{0, 0}, {1, 0}, {0, 0}, {16, 34}, {-116, Bar}},
                             Placement::At({1, 0}, {90, 28}, {-16, 24}),
                             Placement::Bottom(Style::ControlHeight, 14, 14)};
    static const Layout compact{76,
                                Placement::At({1, 1}, {26, 26}, {-12, -8}),
                                Placement::At({1, 1}, {60, 26}, {-42, -8}),
                                Placement::Inside(14, 6, 100, 30),
                                Style::Small,
                                {{0, 0}, {1, 0}, {0, 0}, {14, 14}, {-104, Bar}},
                                Placement::At({1, 0}, {80, 24}, {-12, 6}),
                                Placement::Fill()};
    return kind == Kind::Row ? row : kind == Kind::Card ? card : compact;
}

QuestCellView::QuestCellView(Parent parent, Kind kind)
    : _kind(kind),
      _area(AddRectangle(parent, "Quest", Placement::Middle({0, LayoutOf(kind).height}))),
      _reward(AddImage(_area, LayoutOf(kind).reward, Sprite::Plain())),
      _rewardAmount(AddText(_area, LayoutOf(kind).rewardAmount, "",
                            {.font = &Font::Bold(),
                             .size = kind == Kind::Row ? Style::Body : Style::Small,
                             .align = kind == Kind::Compact ? Align::End : Align::Middle})),
      _title(AddText(_area, LayoutOf(kind).title, "",
                     {.font = &Font::Bold(),
                      .size = LayoutOf(kind).titleSize,
                      .shrinks = kind != Kind::Card,
                      .wraps = kind == Kind::Card})),
      _bar(AddBar(_area, LayoutOf(kind).bar, Style::Accent)),
      _progress(AddText(_area, LayoutOf(kind).progress, "", TextOf(Style::Small, Align::End), Style::FaintInk)),
      _mark(AddImage(_area, Placement::At({1, 0}, {24, 24}, {-12, 6}), Sprite::Symbol("check"), Style::Good)),
      take(AddButton(_area, LayoutOf(kind).button, "Windows/Quests.Take", "gift", ButtonKind::Main)),
      reset(_area, LayoutOf(kind).button, "Windows/Quests.Other") {
    _area.Object().Add<Plate>(Style::Panel, Style::Edge);
    take.leadsOn = reset.button.leadsOn = false; // Enter plays
    reset.button.Object().SetActive(false);
}

void QuestCellView::Show(const QuestFace& face) {
    const Color CompletedColor{1, 208 / 255.0f, 44 / 255.0f, 1};
    const bool isDone = face.IsCompleted();
    const bool offersReward = isDone && _kind != Kind::Compact;
    _area.Object().SetActive(true);
    _reward.sprite = face.reward.sprite;
    _reward.shades = face.reward.ink;
    _rewardAmount.Set(face.rewardAmount > 1 ? Plain(Grouped(face.rewardAmount)) : Words());
    _title.Set(face.title);
    _title.color = isDone ? CompletedColor : Style::Ink;
    _bar.fill.amount = static_cast<float>(face.progress) / static_cast<float>(face.goal);
    _bar.Object().Parent()->SetActive(_kind != Kind::Card || !isDone);
    _progress.Set(Plain(Grouped(face.progress) + "/" + Grouped(face.goal)));
    _progress.Object().SetActive(!isDone);
    _mark.Object().SetActive(isDone && !offersReward);
    take.Object().SetActive(offersReward);
}

void QuestCellView::UpdateResetButton(bool isVisible, int32_t price, bool isAffordable) {
    reset.button.Object().SetActive(isVisible);
    reset.button.isInteractable = isAffordable;
    reset.SetPrice(price, isAffordable);
}

void QuestCellsContainer::Subscribe(core::Lifetime& subscribed, std::vector<QuestCellView*> cells,
                                    std::function<void()> onChange) {
    _cells = std::move(cells);
    _onChange = std::move(onChange);
    const auto update = [this] { UpdateCells(); };
    _quests.OnAddQuestEntity.Subscribe(subscribed, update);
    _quests.OnRemoveQuestEntity.Subscribe(subscribed, update);
    _inventory.OnCurrencyChange.Subscribe(subscribed, update); // what one earns counts, and pays for another quest
    UpdateCells();
}

void QuestCellsContainer::UpdateCells() {
    const auto kind =
        _quests.IsRookieQuestsCompleted() ? meta::EQuestGiverKind::Daily : meta::EQuestGiverKind::Rookie;
    _shown = _quests.GetQuestEntities(kind);
    std::ranges::stable_sort(_shown, {}, [](const auto& quest) { return quest->Index; });
    _shown.resize(std::min(_shown.size(), _cells.size()));
    for (size_t i = 0; i < _cells.size(); ++i) {
        if (i >= _shown.size()) {
            _cells[i]->Hide();
            continue;
        }
        const meta::QuestEntity& quest = *_shown[i];
        _cells[i]->Show(FaceOf(quest));
        _cells[i]->UpdateResetButton(kind == meta::EQuestGiverKind::Daily && !quest.IsCompleted(),
                                     quest.QuestModel.ResetPrice, _resets.IsQuestResetAvailable(quest));
    }
    if (_onChange) {
        _onChange();
    }
}

QuestFace QuestCellsContainer::FaceOf(const meta::QuestEntity& quest) const {
    const meta::QuestModel& model = quest.QuestModel;
    return {.title = shell::TranslatorExtensions::GetQuest(model.LocalizationKey, model.Goal),
            .progress = quest.Progress(),
            .goal = model.Goal,
            .reward = _rewards.GetItemPicture(model.RewardType, model.RewardItemId),
            .rewardAmount = model.RewardAmount};
}

void QuestCellsContainer::TurnIn(size_t cell) {
    if (cell < _shown.size()) {
        const auto quest = _shown[cell]; // the cells change meanwhile
        _turnIn.TurnInQuest(*quest);
    }
}

void QuestCellsContainer::Reset(size_t cell) {
    if (cell < _shown.size()) {
        const auto quest = _shown[cell];
        _resets.ResetQuest(*quest);
    }
}

} // namespace menu
