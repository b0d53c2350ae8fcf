#include "meta/rewards/DailyReward.h"

namespace meta {

std::string PlayerDailyRewardData::ToText() const {
    return core::Format("Id: {0}{1}, Week: {0}, Day: {1}. Date: {2}", Week, Day, Date);
}

DailyRewardController::DailyRewardController(const DailyRewardDatabaseAsset& rewards,
                                             Stored<PlayerDailyRewardData>& stored,
                                             const core::IDateTimeProvider& clock, IRewardController& giver,
                                             const storage::IStatistics& statistics)
    : _rewards(rewards.Models), _stored(stored), _clock(clock), _giver(giver), _statistics(statistics) {
    for (const DailyRewardModel& reward : _rewards) {
        _giver.CheckReward(reward.RewardType, reward.ItemId);
    }
}

const DailyRewardModel& DailyRewardController::GetCurrentReward() const {
    const PlayerDailyRewardData& data = _stored.Get();
    const auto found = std::ranges::find_if(
        _rewards, [&](const DailyRewardModel& reward) { return reward.Week == data.Week && reward.Day == data.Day; });
    // New players, and those who have finished the last week, start with the first reward.
    return found == _rewards.end() ? _rewards.at(0) : *found;
}

std::vector<DailyRewardModel> DailyRewardController::GetCurrentWeekRewards() const {
    std::vector<DailyRewardModel> week;
    std::ranges::copy_if(_rewards, std::back_inserter(week),
                         [&](const DailyRewardModel& reward) { return reward.Week == GetCurrentReward().Week; });
    return week;
}

bool DailyRewardController::RewardIsAvailable() const {
    return storage::GetPlayerRounds(_statistics) > 0 &&
           (!_stored.Get().RewardIsTaken || TimeRemains() <= std::chrono::seconds(0));
}

std::optional<IDailyRewardController::Taken> DailyRewardController::TakeReward() {
    if (!RewardIsAvailable()) {
        return {};
    }
    Taken taken{.Reward = GetCurrentReward()};
    const DailyRewardModel& reward = taken.Reward;
    _giver.CheckReward(reward.RewardType, reward.ItemId);
    _stored.Data().Date = core::DateText(_clock.Now() + std::chrono::days(1));
    Advance();
    _stored.Save();
    taken.Compensation = _giver.GiveReward(reward.RewardType, reward.ItemId, reward.Amount);
    core::Logger::LogWarning("Daily reward given: {0}", reward);
    core::Logger::LogWarning("Next daily reward set: {0}", _stored.Get());
    OnRewardTaken();
    return taken;
}

void DailyRewardController::Advance() {
    constexpr int32_t DaysInWeek = 7;
    PlayerDailyRewardData& data = _stored.Data();
    const DailyRewardModel& current = GetCurrentReward();
    const bool isLastDay = current.Day == DaysInWeek;
    data = {.RewardIsTaken = true,
            .Week = isLastDay ? current.Week + 1 : current.Week,
            .Day = isLastDay ? 1 : current.Day + 1,
            .Date = data.Date};
    const DailyRewardModel& next = GetCurrentReward(); // the first reward again after the last one
    data.Week = next.Week;
    data.Day = next.Day;
}

void DailyRewardController::ResetTimerCheat() {
    _stored.Data().Date = core::DateText(_clock.Now() + std::chrono::seconds(5));
    core::Logger::LogWarning("Daily reward reset cheat applied: {0}", _stored.Get());
    _stored.Save();
}

} // namespace meta
