/*
 * Keeps a stored count of matches played while a completed quest waits to be claimed, and compares
 * it with the configured limit.
 */
#include "meta/quests/QuestRewardHint.h"

namespace meta {

void QuestRewardAvailabilityProvider::EnterMenu() {
    constexpr auto Hint = EHangarTooltipGroup::TakeFirstRookieQuestReward;
    std::vector<EHangarTooltipGroup>& complete = _hints.Data().SkippedGroups;
    // Read before the reset below. The second condition keeps the group from being listed twice.
    if (_store.GetInt(CounterKey, 0) >= _config.QuestRewardTooltipFightsAmount &&
        std::ranges::count(complete, Hint) == 0) {
        complete.push_back(Hint);
        _hints.Save();
    }
    SetCounter(0);
}

bool QuestRewardAvailabilityProvider::IsRewardAvailable() {
    const bool isWaiting = std::ranges::any_of(_quests.All(), [](const auto& quest) { return quest->IsCompleted(); });
    // With a limit of 3, the third match in a row with a waiting reward returns true. A match
    // without one sets the count back to 0.
    const int32_t matches = isWaiting ? _store.GetInt(CounterKey, 0) + 1 : 0;
    SetCounter(matches);
    return matches >= _config.QuestRewardTooltipFightsAmount;
}

void QuestRewardAvailabilityProvider::SetCounter(int32_t value) {
    _store.SetInt(CounterKey, value);
    _store.Save();
}

} // namespace meta
