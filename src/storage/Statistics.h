#pragma once

#include "core/collections/Dictionary.h"
#include "core/runtime/Event.h"

#include <boost/describe.hpp>

#include <cstdint>
#include <string>

// Counts what the player does on this device. Each match has its own statistics. They are added to the totals when the
// match is completed, and dropped if it isn't.

namespace storage {

enum class EValueKeyEnum { Total, Average, Count, Last };
BOOST_DESCRIBE_ENUM(EValueKeyEnum, Total, Average, Count, Last)

/// The total, count and last value of one statistic.
struct StatisticsEntry {
    double Total = 0;
    int32_t Count = 0;
    double Last = 0;

    static StatisticsEntry Of(double value) { return {value, 1, value}; }

    double Average() const { return Count == 0 ? 0 : Total / Count; }
    double operator[](EValueKeyEnum key) const;
    /// Combines two entries; the right one must be the newer one.
    StatisticsEntry operator+(const StatisticsEntry& newer) const;
    bool operator==(const StatisticsEntry&) const = default;
    std::string ToText() const;
};
BOOST_DESCRIBE_STRUCT(StatisticsEntry, (), (Total, Count, Last))

using StatisticsEntries = core::Dictionary<std::string, StatisticsEntry>;

/// The player's statistics by name. Names consist of words separated by dots. A group contains all names with the same
/// beginning, ignoring case. Values that were never counted are zero.
class IStatistics {
public:
    virtual ~IStatistics() = default;

    /// Adds a value to a statistic of the current match.
    virtual void IncrementValue(const std::string& parameter, double value) = 0;
    /// Adds a value to the totals of all matches, and saves them.
    virtual void IncrementGlobalValue(const std::string& parameter, double value) = 0;
    virtual void ClearGlobalEntry(const std::string& parameter) = 0;
    /// Sets an entry as if 1 had been added `value` times. Removes it if `value` is 0 or less.
    virtual void SetGlobalEntry(const std::string& key, int32_t value) = 0;

    /// Starts a stopwatch, or restarts it if it is already running.
    virtual void StartStopwatch(const std::string& parameter) = 0;
    /// Stops a stopwatch, adds its seconds to the current match (as `asParameter`, if given) and returns them. Returns
    /// 0 if there is no such stopwatch.
    virtual double StopStopwatch(const std::string& parameter, const std::string& asParameter = {}) = 0;
    virtual core::Dictionary<std::string, double> StopStopwatchGroup(const std::string& group) = 0;

    /// Returns how many seconds a stopwatch has been running; 0 if there is none.
    virtual double GetStopwatch(const std::string& parameter) const = 0;

    /// Returns the totals of all matches, including the current one.
    virtual StatisticsEntry GetEntry(const std::string& key) const = 0;
    /// Returns the totals of all matches, excluding the current one.
    virtual StatisticsEntry GetGlobalEntry(const std::string& key) const = 0;
    /// Returns the entry of the current match. If it is missing, its Count is 1, so that callers can divide by it.
    virtual StatisticsEntry GetSessionEntry(const std::string& key) const = 0;
    virtual StatisticsEntries GetSessionEntryGroup(const std::string& key) const = 0;

    /// Drops the statistics of the current match, and all stopwatches.
    virtual void SessionClear() = 0;
    /// Adds the statistics of the current match to the totals, then clears them and all stopwatches.
    virtual void SessionComplete() = 0;

    /// Raised when a value is added to a statistic of the current match, with the statistic's name and its updated
    /// entry.
    core::Event<const std::string&, const StatisticsEntry&> OnStatisticsChanged;
};

/// Direct access to the statistics for debugging tools.
class IDebugStatisticsDatabase {
public:
    virtual ~IDebugStatisticsDatabase() = default;
    virtual const StatisticsEntries& SessionEntries() const = 0;
    virtual const StatisticsEntries& GlobalEntries() const = 0;
    /// When each stopwatch was started, in seconds since the start of the program.
    virtual const core::Dictionary<std::string, double>& Stopwatches() const = 0;
};

int32_t GetPlayerRounds(const IStatistics& statistics);
void SetPlayerRounds(IStatistics& statistics, int32_t value);
int32_t GetPlayerWins(const IStatistics& statistics);
void SetPlayerWins(IStatistics& statistics, int32_t value);
void AddPlayerWins(IStatistics& statistics);
/// Returns how many seconds the last completed match lasted.
int32_t GetRoundDuration(const IStatistics& statistics);

} // namespace storage
