/*
 * Keeps each player's counters for kills, deaths and streaks, and counts the dead. An entry is
 * created when its player is added, and the recorded kill times double as the multi-kill count.
 */
#include "match/GameplayStatistics.h"

#include "core/text/Format.h"

namespace match {

void StatisticsEntry::PlayerKill(double timestamp) {
    ++Kills;
    ++KillStreak;
    LongestKillStreak = std::max(LongestKillStreak, KillStreak);
    _killTimes.push_back(timestamp);
}

void StatisticsEntry::PlayerDead() {
    ++Deaths;
    KillStreak = 0;
    _killTimes.clear();
}

void StatisticsEntry::UpdateMultiKills(double realtime, double maxPeriod) {
    // Each kill is compared with the current time, not with the kill before it. One that is
    // exactly `maxPeriod` old stays.
    std::erase_if(_killTimes, [&](double time) { return realtime - time > maxPeriod; });
}

std::string StatisticsEntry::ToText() const {
    return core::Format("Player statistics:\nKills:{0}\nAssists:{1}\nDeaths:{2}\nKillStreak:{3}\nMultiKills:{4}", Kills,
                        Assists, Deaths, KillStreak, MultiKills());
}

void GameplayStatisticsHandler::OnPlayerAdded(const players::PlayerAddedSignal& signal) {
    _entries.Add(signal.Player.EntityId, std::make_shared<StatisticsEntry>());
}

int32_t GameplayStatisticsHandler::Dead() const {
    int32_t dead = 0;
    // Players without a character aren't counted here, so Alive includes them.
    for (const players::Character& character : _characters.Values()) {
        dead += HasDied(character);
    }
    return dead;
}

} // namespace match
