/*
 * Counts daily credits and grants each reward whose threshold an addition crosses.
 */
#include "meta/rewards/AccumulativeReward.h"

namespace meta {

int32_t AccumulativeRewardController::Credits() const {
    const core::LocalTime day = core::ParseDate(_stored.Get().CreditsResetDate, core::EarliestDate);
    // An unset or unreadable date keeps the stored credits; an earlier day resets them to 0.
    return day != core::EarliestDate && day < _clock.Today() ? 0 : _stored.Get().Credits;
}

void AccumulativeRewardController::AddCredits(int32_t credits) {
    const int32_t before = Credits();
    const int32_t now = std::min(before + credits, MaxCredits);
    if (now <= before) {
        return;
    }
    if (before < _stored.Get().Credits) {
        core::Logger::LogWarning("Reset acc reward counter!");
    }
    _stored.Set({now, core::DateText(_clock.Today())});
    core::Logger::Log("Accumulative progress {0}/{1}", now, MaxCredits);
    for (const AccRewardModel& reward : _rewards.Models) {
        // The lower bound is exclusive, so no threshold pays twice in a day: going from 40 to 70
        // grants a reward at 70 but not one at 40.
        if (before < reward.Credits && reward.Credits <= now) {
            core::Logger::Log("Got accumulative reward: {0}", reward);
            _inventory.Add(reward.RewardType, reward.Amount);
        }
    }
}

} // namespace meta
