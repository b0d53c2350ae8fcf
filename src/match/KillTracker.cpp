#include "match/KillTracker.h"

#include <algorithm>

namespace match {

void GameplayStatisticsPlayerTracker::OnPlayerDead(const players::PlayerDeadSignal& signal) {
    constexpr double AssistsPeriod = 10;
    constexpr double MultiKillsPeriod = 3;
    const double now = _time.Realtime();
    const core::EntityId victim = signal.Player.EntityId;
    const core::EntityId killer = signal.Killer.EntityId;

    if (const auto entry = killer == victim ? nullptr : _entries.TryGet(killer)) { // one's own grenade earns nothing
        entry->UpdateMultiKills(now, MultiKillsPeriod);
        entry->PlayerKill(now);
    }
    if (const auto entry = _entries.TryGet(victim)) {
        entry->PlayerDead();
    }

    std::vector<core::EntityId> helpers;
    for (const players::DamageEntry& damage : _characters.Get(victim)->DamageApplied) {
        const bool isNew = std::ranges::count(helpers, damage.Dealer) == 0;
        if (isNew && damage.Dealer != killer && damage.Dealer != victim && now - damage.Timestamp <= AssistsPeriod) {
            helpers.push_back(damage.Dealer);
        }
    }
    for (const core::EntityId helper : helpers) {
        if (const auto entry = _entries.TryGet(helper)) {
            ++entry->Assists;
        }
    }
}

} // namespace match
