/*
 * Builds and shows the row of level cards, both when opened from the menu and after a match. The
 * shelf builder turns the level database into card data, the presenter passes that to the view,
 * and the view creates or reuses one card per entry. Progress is a single number, the levels done,
 * which the view spreads over the cards' bars. Cards are found by index, so the card of level n
 * must be at index n - 1. After a match, a coroutine fills the bars level by level, marks the
 * rewards and finally brings in the buttons.
 */
#include "menu/results/RankWindow.h"

#include "shell/language/TranslatorExtensions.h"
#include "shell/resources/IconsDatabaseExtensions.h"

namespace menu {

using namespace platform;
using meta::ERankName;
using meta::ERewardType;
using shell::EUiAudioClipKind;

namespace {

/// Returns the rank whose levels the window highlights. For the highest rank, which has only one level, this is the
/// rank before it.
ERankName DisplayedRank(ERankName rank) {
    return rank == ERankName::General ? ERankName::LtGeneral : rank;
}

} // namespace

// Resets everything that MarkReceived and MarkCurrent change, because ShowLevels reuses cards.
// Call it before either of them.
void RankRewardCardView::Initialize(const RankRewardData& data, bool isInCurrentRank) {
    _content = data.reward;
    _content.card.isMarked = false;
    _reward.Show(_content);
    _reward.Object().Get<Rectangle>().alpha = 1;
    _reward.card.SetChosen(false);
    _level.Set(Plain(data.level));
    _level.color = Style::FaintTextColor;
    _badge.tint = Style::Raised;
    // The edge separates a rank from the one before it, so the very first level has none.
    _edge.Object().SetActive(data.isFirstInRank && data.level > 1);
    // The last level has no next card to lead to. Hiding the parent removes the whole bar, not
    // just its filled part.
    _progress.Object().Parent()->SetActive(data.level < meta::IPlayerLevelController::LevelLimit);
    _forSale.Set(data.forSale);
    _title.Set(data.rankTitle);
    _rankIcon.sprite = data.rankIcon;
    _rankIcon.Object().SetActive(!data.rankTitle.IsEmpty());
    _line.Object().SetActive(isInCurrentRank);
}

// Shows the content again because the mark is part of it, and removes the highlight that
// MarkCurrent may have set earlier.
void RankRewardCardView::MarkReceived() {
    constexpr float Faint = 0.75f;
    _content.card.isMarked = true;
    _reward.Show(_content);
    _reward.card.SetChosen(false);
    _reward.Object().Get<Rectangle>().alpha = Faint;
    _badge.tint = Style::Accent;
    _level.color = Style::DarkTextColor;
}

void RankRewardCardView::MarkCurrent() {
    _reward.card.SetChosen(true);
    _level.color = Style::TextColor;
}

void RankRewardCardView::SetLevelProgress(float part, const Color& color) {
    _progress.tint = color;
    // Clamping lets SetProgress pass plain differences. With 3.4 levels done, the card at index 1
    // gets 2.4 and is full, index 3 gets 0.4, and index 4 gets -0.6 and stays empty.
    _progress.fill.amount = std::clamp(part, 0.0f, 1.0f);
}

// A card has room for one reward, so the first kind found wins: weapon, ability, consumables,
// keys, then cores. A level with both a weapon and keys shows only the weapon.
RewardContent RankRewardShelfBuilder::GetReward(const meta::LevelModel& level) const {
    if (!level.RewardWeapons.empty()) {
        return _cards.Build(ERewardType::Weapon, level.RewardWeapons.front(), 0);
    }
    if (!level.Abilities.empty()) {
        return _cards.Build(ERewardType::Ability, level.Abilities.front(), 0);
    }
    if (level.RewardItemNumber >= 1) {
        return _cards.Build(ERewardType::Consumables, level.RewardItem, level.RewardItemNumber);
    }
    // The order matters here too: gold keys hide silver ones, and silver keys hide bronze ones.
    for (const auto& [id, amount] :
         {std::pair("GKey", level.GoldKeys), {"SKey", level.SilverKeys}, {"BKey", level.BronzeKeys}}) {
        if (amount != 0) {
            return _cards.Build(ERewardType::LootBoxKey, id, amount);
        }
    }
    // The fallback for levels without any other reward, used whatever the number of cores is.
    return _cards.Build(ERewardType::Cores, "", level.Cores);
}

// Keeps the order of the database, on which the card indices in SetProgress and LevelUpAnimation
// depend.
std::vector<RankRewardData> RankRewardShelfBuilder::BuildRankRewards() const {
    constexpr int32_t TitledLevel = 3;
    std::vector<RankRewardData> cards;
    for (const meta::LevelModel& level : _levels.Values()) {
        if (level.Level > meta::IPlayerLevelController::LevelLimit) {
            continue;
        }
        RankRewardData& card = cards.emplace_back();
        card.reward = GetReward(level);
        card.level = level.Level;
        card.isFirstInRank = level.RankLevel == 1;
        card.rank = level.RankName;
        // Only weapons that the player lacks are announced, and only the first of them is named.
        const std::vector<inventory::ItemId> forSale = _weapons.GetMissing(level.UnlockWeapons);
        if (!forSale.empty()) {
            card.forSale = {"Windows/Ranks.ForSale",
                            {{"weapon", shell::TranslatorExtensions::GetWeapon(forSale.front())}}};
        }
        if (level.RankLevel == TitledLevel) {
            card.rankTitle = shell::TranslatorExtensions::GetRankName(level.RankName);
            card.rankIcon = shell::IconsDatabaseExtensions::GetRankIcon(_icons, level.RankName);
        }
    }
    return cards;
}

// Adds cards only when there are too few, so later calls reuse the existing ones. With `current`
// 4, levels 1 to 4 are marked as received, level 5 as the current one, and the rest stay plain.
void RankWindowView::ShowLevels(std::span<const RankRewardData> levels, int32_t current, ERankName rank) {
    while (cards.size() < levels.size()) {
        cards.push_back(&AddRectangle(*track.content, "Level", Placement::Middle(RankRewardCardView::Size))
                             .Object()
                             .Add<RankRewardCardView>());
    }
    for (size_t i = 0; i < levels.size(); ++i) {
        const RankRewardData& level = levels[i];
        cards[i]->Initialize(level, level.rank == rank);
        if (level.level <= current) {
            cards[i]->MarkReceived();
        } else if (level.level == current + 1) {
            cards[i]->MarkCurrent();
        }
    }
}

void RankWindowView::SetProgress(float levelsDone) {
    // Remembered as the starting point of the next FillTo.
    _levelsDone = levelsDone;
    for (size_t i = 0; i < cards.size(); ++i) {
        cards[i]->SetLevelProgress(levelsDone - static_cast<float>(i), color);
    }
}

// Takes the same time for any distance, because `part` runs from 0 to 1 over `times.Fill`. The
// start is read once, since SetProgress changes `_levelsDone` in every step.
core::Routine RankWindowView::FillTo(float levelsDone) {
    const float from = _levelsDone;
    co_await core::Tween(times.Fill, core::Ease::Linear,
                         [&](float part) { SetProgress(std::lerp(from, levelsDone, part)); });
}

void RankWindowPresenter::ShowLevels(int32_t current) {
    // Must come before SetProgress, which passes this colour on to the bars.
    view.color = _premium.IsActive() ? Style::Premium : Style::Accent;
    view.ShowLevels(_shelf.BuildRankRewards(), current, DisplayedRank(_level.Model().RankName));
    const float part = _data ? _data->ExpPercent : _level.PartOfLevel();
    // Level 5 with a part of 0.4 gives 4.4: four full bars and a fifth at 40 percent.
    view.SetProgress(part + static_cast<float>(current - 1));
    // The track counts from 0, so this is the index of the current level's card. It can't go below
    // the first card.
    view.track.JumpTo(std::max(current - 1, 0));
}

void RankWindowPresenter::Subscribe() {
    view.navigation.Hide();
    // With match data the window has its own title and buttons; the top panel is used only without
    // such data, and only where there is one.
    const bool isInMenu = !_data && _top;
    view.title.Object().SetActive(!isInMenu);
    view.track.Object().Get<Rectangle>().placement.position.y = isInMenu ? -TopPanelNeonView::Height / 2 : 8;
    view.speedUp.Object().SetActive(_data.has_value());
    if (_data) {
        _navigation.Subscribe(view.navigation, "new_rank", subscribed);
        ShowLevels(_data->CurrentLevel);
        view.sequence.Start(LevelUpAnimation(*_data));
    } else {
        ShowLevels(_level.Level());
    }
    if (isInMenu) {
        _top->Attach(view.window);
        _top->Subscribe();
        _top->view->SetState(ETopPanelState::BackButton | ETopPanelState::TitleWindow);
        _top->view->title.Set("Windows/Menu2d.RankProgress.Title");
    }
}

void RankWindowPresenter::Unsubscribe() {
    Extends::Unsubscribe();
    // The same condition as `isInMenu` in Subscribe, as the panel isn't subscribed there in other
    // cases.
    if (_top && !_data) {
        _top->Unsubscribe();
    }
}

// From level 4 to 6, the loop fills the bars to 4 and marks the card at index 4, which is level 5,
// then fills to 5 and marks level 6. Without a new level the loop is skipped. `data` is taken by
// value, so that the coroutine keeps its own copy while it is suspended.
core::Routine RankWindowPresenter::LevelUpAnimation(RankLevelUpData data) {
    // `level` is also the index of the next level's card.
    for (int32_t level = data.CurrentLevel; level < data.NextLevel; ++level) {
        const auto next = static_cast<size_t>(level);
        // Stops when there is no card for the next level.
        if (next >= view.cards.size()) {
            break;
        }
        co_await view.FillTo(static_cast<float>(level));
        _sounds.Play(EUiAudioClipKind::NewRankBarProgress);
        view.cards[next]->MarkReceived();
        view.cards[next]->Celebrate();
        co_await core::Seconds(view.times.AfterReceived);
        // The last card has no successor to highlight.
        if (next + 1 < view.cards.size()) {
            view.cards[next + 1]->MarkCurrent();
            co_await core::Seconds(view.times.AfterCurrent);
        }
        view.track.GoTo(level);
    }
    // Adds the progress within the new level to the levels completed before it.
    co_await view.FillTo(data.ExpPercent + static_cast<float>(data.NextLevel - 1));
    co_await view.navigation.Animate(view.times.Buttons);
    view.speedUp.Object().SetActive(false);
}

} // namespace menu
