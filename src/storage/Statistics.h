#pragma once

#include "core/collections/Dictionary.h"
#include "core/runtime/Event.h"

#include <boost/describe.hpp>

#include <cstdint>
#include <string>

// Counts what the player does on this device. A match counts for itself; what it has counted joins the rest when it is
// complete, and is dropped when it isn't.

namespace storage {

enum class EValueKeyEnum { Total, Average, Count, Last };
BOOST_DESCRIBE_ENUM(EValueKeyEnum, Total, Average, Count, Last)

/// What was counted under one name.
struct StatisticsEntry {
    double Total = 0;
    int32_t Count = 0;
    double Last = 0;

    static StatisticsEntry Of(double value) { return {value, 1, value}; }

    double Average() const { return Count == 0 ? 0 : Total / Count; }
    double operator[](EValueKeyEnum key) const;
    /// Adds two entries, of which the right one is the newer.
    StatisticsEntry operator+(const StatisticsEntry& newer) const;
    bool operator==(const StatisticsEntry&) const = default;
    std::string ToText() const;
};
BOOST_DESCRIBE_STRUCT(StatisticsEntry, (), (Total, Count, Last))

using StatisticsEntries = core::Dictionary<std::string, StatisticsEntry>;

/// Names are words with dots between them. A group is all whose names begin alike, whatever the case of their letters.
/// What was never counted is zero.
class IStatistics {
public:
    virtual ~IStatistics() = default;

    /// Counts a value in the present match.
    virtual void IncrementValue(const std::string& parameter, double value) = 0;
    /// Counts a value over all matches, and keeps it at once.
    virtual void IncrementGlobalValue(const std::string& parameter, double value) = 0;
    virtual void ClearGlobalEntry(const std::string& parameter) = 0;
    /// Sets an entry as if 1 had been counted so many times; nothing is left of it for 0 and less.
    virtual void SetGlobalEntry(const std::string& key, int32_t value) = 0;

    /// Starts a stopwatch, anew when it runs already.
    virtual void StartStopwatch(const std::string& parameter) = 0;
    /// Counts the seconds in the present match, under another name if one is given, and returns them. 0 when there is
    /// no such stopwatch.
    virtual double StopStopwatch(const std::string& parameter, const std::string& asParameter = {}) = 0;
    virtual core::Dictionary<std::string, double> StopStopwatchGroup(const std::string& group) = 0;

    /// The seconds that a stopwatch has run by now; 0 when there is none.
    virtual double GetStopwatch(const std::string& parameter) const = 0;

    /// The entry over all matches, with the present one.
    virtual StatisticsEntry GetEntry(const std::string& key) const = 0;
    /// The entry over all matches before the present one.
    virtual StatisticsEntry GetGlobalEntry(const std::string& key) const = 0;
    /// The present match's entry. An absent one has a Count of 1, so that whoever divides by it may.
    virtual StatisticsEntry GetSessionEntry(const std::string& key) const = 0;
    virtual StatisticsEntries GetSessionEntryGroup(const std::string& key) const = 0;

    /// Forgets the present match.
    virtual void SessionClear() = 0;
    /// Lets the present match join the others.
    virtual void SessionComplete() = 0;

    /// What the present match has counted, with its entry as it now stands.
    core::Event<const std::string&, const StatisticsEntry&> OnStatisticsChanged;
};

/// What testers look at.
class IDebugStatisticsDatabase {
public:
    virtual ~IDebugStatisticsDatabase() = default;
    virtual const StatisticsEntries& SessionEntries() const = 0;
    virtual const StatisticsEntries& GlobalEntries() const = 0;
    /// The time since when each stopwatch runs, in seconds since the program's start.
    virtual const core::Dictionary<std::string, double>& Stopwatches() const = 0;
};

int32_t GetPlayerRounds(const IStatistics& statistics);
void SetPlayerRounds(IStatistics& statistics, int32_t value);
int32_t GetPlayerWins(const IStatistics& statistics);
void SetPlayerWins(IStatistics& statistics, int32_t value);
void AddPlayerWins(IStatistics& statistics);
/// The seconds that the last match took which was played to its end.
int32_t GetRoundDuration(const IStatistics& statistics);

} // namespace storage
