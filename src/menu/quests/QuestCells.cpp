#include "menu/quests/QuestCells.h"

#include "shell/language/TranslatorExtensions.h"

namespace menu {

using namespace platform;

QuestContent ContentOf(const meta::QuestEntity& quest, const RewardInfoHelper& rewards) {
    const meta::QuestModel& model = quest.QuestModel;
    return {.title = shell::TranslatorExtensions::GetQuest(model.LocalizationKey, model.Goal),
            .progress = quest.Progress(),
            .goal = model.Goal,
            .reward = rewards.GetItemPicture(model.RewardType, model.RewardItemId),
            .rewardName = rewards.GetItemName(model.RewardType, model.RewardItemId),
            .rewardAmount = model.RewardAmount};
}

/// The arrangement of a cell's elements.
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
    static const Layout Row{176,
                            Placement::At({0, 0.5f}, {176, 104}, {16, 14}),
                            Placement::At({0, 0}, {176, 30}, {16, 16}),
                            Placement::Inside(220, 24, ButtonWidth + 180, 76),
                            Style::Heading - 4,
                            Placement::Inside(220, 112, ButtonWidth + 56, 176 - 112 - Bar),
                            Placement::At({1, 1}, {120, 32}, {-ButtonWidth - 56, -54}),
                            Placement::At({1, 0.5f}, {ButtonWidth, Style::ControlHeight}, {-24, 0})};
    static const Layout Card{178,
                             Placement::At({0, 0}, {70, 38}, {10, 9}),
                             Placement::Inside(90, 178 - 48, 16, 6),
                             Placement::Inside(16, 6, 16, 178 - 62),
                             Style::Body,
                             Placement::Inside(16, 92, 96, 178 - 92 - Bar),
                             Placement::At({1, 1}, {90, 28}, {-16, -82}),
                             Placement::Top(Style::ControlHeight, 16, 68)};
    static const Layout Compact{82,
                                Placement::At({1, 1}, {44, 26}, {-10, -10}),
                                Placement::At({1, 1}, {44, 26}, {-58, -10}),
                                Placement::Inside(16, 8, 100, 82 - 54),
                                Style::Small,
                                Placement::Inside(16, 62, 100, 82 - 62 - Bar),
                                Placement::At({1, 0}, {84, 24}, {-14, 7}),
                                Placement::Fill()};
    return kind == Kind::Row ? Row : kind == Kind::Card ? Card : Compact;
}

QuestCellView::QuestCellView(Parent parent, Kind kind)
    : _kind(kind),
      _area(AddRectangle(parent, "Quest", Placement::Middle({0, LayoutOf(kind).height}))),
      _reward(AddImage(_area, LayoutOf(kind).reward, Sprite::Plain())),
      _rewardAmount(AddText(_area, LayoutOf(kind).rewardAmount, "",
                            {.font = &Font::Bold(),
                             .size = kind == Kind::Row ? Style::Body : Style::Small,
                             .align = kind == Kind::Row    ? Align::Middle
                                      : kind == Kind::Card ? Align::Start
                                                           : Align::End,
                             .shrinks = true})),
      _title(AddText(_area, LayoutOf(kind).title, "",
                     {.font = &Font::Bold(), .size = LayoutOf(kind).titleSize, .wraps = true})),
      _bar(AddBar(_area, LayoutOf(kind).bar, Style::Accent)),
      _progress(AddText(_area, LayoutOf(kind).progress, "",
                        {.size = Style::Small, .align = Align::End, .shrinks = true}, Style::FaintTextColor)),
      _mark(AddImage(_area, Placement::At({1, 0}, {24, 24}, {-15, 7}), Sprite::Symbol("check"), Style::Good)),
      _replace(_area, LayoutOf(kind).button, "Windows/Quests.Other", "coins", ButtonKind::Plain),
      claim(AddButton(_area, LayoutOf(kind).button, "Windows/Quests.Take", "gift", ButtonKind::Main)),
      reset(AsLastSelection(_replace.button)) {
    _area.Object().Add<Plate>(
        kind == Kind::Row ? Style::Faded(Style::Panel, 0.92f) : Style::Faded(Style::Raised, 0.55f), Style::Edge);
    claim.isDefaultButton = false; // in the main window, Enter starts a match instead
    // This badge is always visible. After a match, a trail of badges leads from the home button to this button.
    AddBadge(claim).Object().SetActive(true);
    LightUp(claim);
    reset.Object().SetActive(false);
}

void QuestCellView::Show(const QuestContent& content) {
    const Color CompletedColor{1, 208 / 255.0f, 44 / 255.0f, 1};
    const bool isDone = content.IsCompleted();
    const bool offersReward = isDone && _kind != Kind::Compact;
    _area.Object().SetActive(true);
    _reward.sprite = content.reward.sprite;
    _reward.tint = content.reward.ink;
    const bool isOne = content.rewardAmount == 1;
    _rewardAmount.Set(
        _kind != Kind::Card ? (isOne ? LocalisedText() : Plain(Grouped(content.rewardAmount)))
        : isOne             ? content.rewardName
                : LocalisedText("Reward.Several", {{"name", content.rewardName}, {"amount", content.rewardAmount}}));
    _title.Set(content.title);
    _title.color = isDone ? CompletedColor : Style::TextColor;
    _bar.fill.amount = static_cast<float>(content.progress) / static_cast<float>(content.goal);
    _bar.Object().Parent()->SetActive(_kind != Kind::Card || !isDone);
    _progress.Set(Plain(Grouped(content.progress) + "/" + Grouped(content.goal)));
    _progress.Object().SetActive(!isDone);
    _mark.Object().SetActive(isDone && !offersReward);
    claim.Object().SetActive(offersReward);
}

void QuestCellView::UpdateResetButton(bool isVisible, int32_t price, bool isAffordable) {
    reset.Object().SetActive(isVisible && _kind == Kind::Row);
    reset.isInteractable = isAffordable;
    _replace.SetPrice(price, isAffordable);
}

std::vector<ItemImage> GetRookieRewards(const meta::QuestsDatabase& table, const RewardInfoHelper& rewards) {
    std::vector<ItemImage> pictures;
    for (const meta::QuestModel* quest : table.RookieQuests()) {
        pictures.push_back(rewards.GetItemPicture(quest->RewardType, quest->RewardItemId));
    }
    return pictures;
}

void QuestCellsContainer::Subscribe(core::Lifetime& subscribed, std::vector<QuestCellView*> cells,
                                    std::function<void()> onChange) {
    _cells = std::move(cells);
    _onChange = std::move(onChange);
    const auto update = [this] { UpdateCells(); };
    _quests.OnAddQuestEntity.Subscribe(subscribed, update);
    _quests.OnRemoveQuestEntity.Subscribe(subscribed, update);
    _quests.OnQuestProgress.Subscribe(subscribed, update);
    // Earning currency can advance quests, and can make replacing them affordable.
    _inventory.OnCurrencyChange.Subscribe(subscribed, update);
    UpdateCells();
}

void QuestCellsContainer::UpdateCells() {
    const auto kind = _quests.IsRookieQuestsCompleted() ? meta::EQuestGiverKind::Daily : meta::EQuestGiverKind::Rookie;
    _shown = _quests.GetQuestEntities(kind);
    std::ranges::stable_sort(_shown, {}, [](const auto& quest) { return quest->Index; });
    _shown.resize(std::min(_shown.size(), _cells.size()));
    for (size_t i = 0; i < _cells.size(); ++i) {
        if (i >= _shown.size()) {
            _cells[i]->Hide();
            continue;
        }
        const meta::QuestEntity& quest = *_shown[i];
        _cells[i]->Show(ContentOf(quest, _rewards));
        _cells[i]->UpdateResetButton(kind == meta::EQuestGiverKind::Daily && !quest.IsCompleted(),
                                     quest.QuestModel.ResetPrice, _resets.IsQuestResetAvailable(quest));
    }
    if (_onChange) {
        _onChange();
    }
}

bool QuestCellsContainer::TurnIn(size_t cell) {
    if (cell >= _shown.size()) {
        return false;
    }
    const auto quest = _shown[cell]; // a copy, because claiming the reward changes the cells
    const Parent window = _cells[cell]->Object().FindInParents<shell::AWindowView>()->window;
    const meta::QuestModel& model = quest->QuestModel;
    const auto newContent = _newContent.GetNewContent(model.RewardType, model.RewardItemId);
    const auto reward = _turnIn.TurnInQuest(*quest);
    if (reward && reward->Compensation) {
        _newContent.ShowOwned(window, model.RewardType, model.RewardItemId, *reward->Compensation);
    } else if (reward) {
        _newContent.ShowNewContent(window, newContent);
    }
    return reward.has_value();
}

void QuestCellsContainer::Reset(size_t cell) {
    if (cell < _shown.size()) {
        const auto quest = _shown[cell];
        _resets.ResetQuest(*quest);
    }
}

} // namespace menu
