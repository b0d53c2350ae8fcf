/*
 * Shows the rewards of the current week and lets the player claim the one that is due. An adapter
 * polls once a second and opens the popup when a reward is available. The popup fills one tile per
 * day and then refreshes its timer and buttons in a loop. A claim switches the buttons at once,
 * plays the tile animations one after another and hides the popup after a set delay.
 */
#include "menu/rewards/DailyRewardWindow.h"

namespace menu {

using namespace platform;
using core::Ease;
using core::Tween;
using enum shell::EUiAudioClipKind;

// Serves both tiles that are already claimed and the end of Fade, so that they look the same.
constexpr float ClaimedAlpha = 0.5f;

std::optional<meta::IDailyRewardController::Taken> TakeDailyReward(meta::IDailyRewardController& rewards,
                                                                   reports::IAnalytics& analytics) {
    auto taken = rewards.TakeReward();
    // Only a successful claim is reported, so repeated presses don't add events.
    if (taken) {
        analytics.Create("daily_reward").SetParameter("daily_reward_collect", "collected").Flush(false);
        analytics.Create("daily_reward_collected")
            .SetParameter("board_number", taken->Reward.Week)
            .SetParameter("day", taken->Reward.Day)
            .Flush(false);
    }
    return taken;
}

void DailyRewardItemView::InitDaily(EDailyRewardStatus status, const LocalisedText& day) {
    const bool isTaken = status == EDailyRewardStatus::Taken;
    const bool isNext = status == EDailyRewardStatus::Available;
    _day.Set(day);
    _day.color = isNext ? Style::Accent : Style::FaintTextColor;
    reward.Object().Get<Rectangle>().alpha = isTaken ? ClaimedAlpha : 1;
    _taken.Object().SetActive(isTaken);
    // The position and the alphas are reset because CheckOff and LightUp change them and tiles are
    // reused.
    _taken.Object().SetLocalPosition({});
    _taken.Area().alpha = 1;
    _arrow.Object().SetActive(!isTaken);
    _arrow.Area().alpha = 1;
    _arrow.tint = isNext ? Style::Accent : Style::FaintTextColor;
    _glow.Area().alpha = isNext ? 1 : 0;
}

core::Routine DailyRewardItemView::Fade() {
    co_await Tween(_times.FadeDuration, Ease::OutSine, [this](float part) {
        reward.Object().Get<Rectangle>().alpha = std::lerp(1.0f, ClaimedAlpha, part);
    });
}

core::Routine DailyRewardItemView::CheckOff() {
    _taken.Object().SetActive(true);
    // OutBack goes past 1, so the mark slides slightly beyond its place and comes back. The alphas
    // are clamped to stay between 0 and 1.
    co_await Tween(_times.CheckmarkDuration, Ease::OutBack, [this](float part) {
        const Vector2 offset = _times.TakenImageStart * (1 - part);
        _taken.Object().SetLocalPosition({offset.x, offset.y, 0});
        _taken.Area().alpha = std::clamp(part, 0.0f, 1.0f);
        _arrow.Area().alpha = _glow.Area().alpha = std::clamp(1 - part, 0.0f, 1.0f);
    });
}

core::Routine DailyRewardItemView::LightUp() {
    co_await Tween(_times.FadeOutDuration, Ease::OutSine, [this](float part) {
        _arrow.tint = Mix(Style::FaintTextColor, Style::Accent, part);
        _glow.Area().alpha = part;
    });
}

void DailyRewardPopupView::UpdateView(std::chrono::milliseconds remaining, bool isAvailable) {
    // An overdue time shows as zero and not as negative. Fractions are cut off: 3725500 ms becomes
    // 01:02:05.
    const std::chrono::hh_mm_ss time(
        std::chrono::floor<std::chrono::seconds>(std::max(remaining, std::chrono::milliseconds(0))));
    timeRemains.Set({"Windows/Daily.Next",
                     {{"time", core::Format("{0:D2}:{1:D2}:{2:D2}", time.hours().count(), time.minutes().count(),
                                            time.seconds().count())}}});
    // While a reward is available, the close button is hidden and isn't the default button, so the
    // popup asks for a claim first.
    take.Object().SetActive(isAvailable);
    timeRemains.Object().SetActive(!isAvailable);
    close.Object().SetActive(!isAvailable);
    close.isDefaultButton = !isAvailable;
}

void DailyRewardPopupView::ShowWeek(std::span<const RewardContent> rewards) {
    while (days.size() < rewards.size()) {
        days.push_back(&AddRectangle(week, "Day", Placement::Middle(DailyRewardItemView::Size))
                            .Object()
                            .Add<DailyRewardItemView>());
    }
    for (size_t i = 0; i < days.size(); ++i) {
        days[i]->Object().SetActive(i < rewards.size());
        if (i < rewards.size()) {
            days[i]->reward.Show(rewards[i]);
        }
    }
}

void DailyRewardPopupPresenter::Subscribe() {
    ShowWeek();
    _analytics.Create("daily_reward").SetParameter("daily_reward_window", "show").Flush(false);
    view.take.OnClick.Subscribe(subscribed, [this] { Take(); });
    view.close.OnClick.Subscribe(subscribed, [this] { Hide(); });
    _host.Scheduler().Start(subscribed, Watch());
}

void DailyRewardPopupPresenter::ShowWeek() {
    constexpr int32_t DaysInWeek = 7;
    const std::vector<meta::DailyRewardModel> week = _rewards.GetCurrentWeekRewards();
    const int32_t today = _rewards.GetCurrentReward().Day;
    std::vector<RewardContent> contents;
    for (const meta::DailyRewardModel& reward : week) {
        contents.push_back(_cards.Build(reward.RewardType, reward.ItemId, reward.Amount));
    }
    view.ShowWeek(contents);
    for (size_t i = 0; i < week.size(); ++i) {
        const int32_t day = week[i].Day;
        // The label counts on across weeks: day 3 of week 2 is (2 - 1) * 7 + 3 = 10. The status
        // compares only days within the week.
        view.days[i]->InitDaily(day < today    ? EDailyRewardStatus::Taken
                                : day == today ? EDailyRewardStatus::Available
                                               : EDailyRewardStatus::NotAvailable,
                                {"Windows/Daily.Day", {{"day", (week[i].Week - 1) * DaysInWeek + day}}});
    }
    // Has to follow the loop, because InitDaily shows the arrow of a day that isn't taken.
    view.days.front()->HideArrow();
}

core::Routine DailyRewardPopupPresenter::Watch() {
    constexpr float Often = 0.2f; // seconds between two updates
    // Has no exit of its own and stops with the lifetime on which Subscribe starts it.
    for (;;) {
        view.UpdateView(_rewards.TimeRemains(), _rewards.RewardIsAvailable());
        co_await core::Seconds(Often);
    }
}

void DailyRewardPopupPresenter::Take() {
    // Read before the claim, so that the index doesn't depend on how claiming changes the current
    // reward. It assumes that the week's rewards are in order from day 1: day 3 is tile 2.
    const auto today = static_cast<size_t>(_rewards.GetCurrentReward().Day - 1);
    const auto taken = TakeDailyReward(_rewards, _analytics);
    if (!taken) { // a previous press has already claimed it
        return;
    }
    const meta::DailyRewardModel& reward = taken->Reward;
    // Switches the buttons now and not at the next pass of Watch, which can be 0.2 seconds away.
    view.UpdateView(_rewards.TimeRemains(), false);
    std::optional<RewardContent> duplicate;
    if (taken->Compensation) {
        duplicate = _cards.Build(reward.RewardType, reward.ItemId, reward.Amount, {}, taken->Compensation);
    }
    _host.Scheduler().Start(subscribed, PlayReward(today, duplicate));
    // Starts together with PlayReward and doesn't wait for it, so longer animations also need a
    // longer delay.
    _host.Scheduler().After(subscribed, Seconds, [this] { Hide(); });
}

// Takes duplicate by value, because the coroutine goes on after Take has returned and its local
// variable is gone.
core::Routine DailyRewardPopupPresenter::PlayReward(size_t today, std::optional<RewardContent> duplicate) {
    DailyRewardItemView& day = *view.days.at(today);
    if (duplicate) {
        day.reward.Show(*duplicate);
        _sounds.Play(DuplicateCard);
        co_await day.reward.AnimateDuplicate({});
    }
    _sounds.Play(DailyRewardFadeOut);
    co_await day.Fade();
    _sounds.Play(DailyRewardPickUp);
    co_await day.CheckOff();
    // The last tile has no next day to light up. The size alone isn't enough, because days may
    // also hold tiles that ShowWeek has hidden.
    if (today + 1 < view.days.size() && view.days[today + 1]->IsRunning()) {
        _sounds.Play(DailyRewardNextRewardAppear);
        co_await view.days[today + 1]->LightUp();
    }
}

void DailyRewardViewAdapter::Init() {
    // Ends an earlier poll, so that a second Init doesn't leave two loops running.
    _lifetime.End();
    _host.Scheduler().Start(_lifetime, Poll());
}

core::Routine DailyRewardViewAdapter::Poll() {
    for (;;) {
        if (_rewards.RewardIsAvailable() && !_newContent.IsOpened()) {
            Open();
        }
        co_await core::Seconds(1);
    }
}

void DailyRewardViewAdapter::Open() {
    const bool isLeaving = _switcher.CurrentGameMode() != game::EGameMode::Menu2D; // a match is about to start
    // Poll calls this on each pass while a reward is available, so an open popup must be left
    // alone.
    if (!_popup.IsOpened() && !isLeaving) {
        _popup.Show();
    }
}

} // namespace menu
