#pragma once

#include <cstdint>
#include <string>

namespace storage {

/// What was counted under one name.
struct StatisticsEntry {
    double Total = 0;
    int32_t Count = 0;
    double Last = 0;
};

/// Counts what the player does on this device.
class IStatistics {
public:
    virtual ~IStatistics() = default;
    /// Over all matches; zero for what was never counted.
    virtual StatisticsEntry GetGlobalEntry(const std::string& key) const = 0;
};

/// Where nothing is counted, nobody has won yet.
inline int32_t GetPlayerWins(const IStatistics* statistics) {
    return statistics ? static_cast<int32_t>(statistics->GetGlobalEntry("player.Wins").Total) : 0;
}

/// How many matches were played to their end.
inline int32_t GetPlayerRounds(const IStatistics* statistics) {
    return statistics ? static_cast<int32_t>(statistics->GetGlobalEntry("player.Rounds").Total) : 0;
}

} // namespace storage
