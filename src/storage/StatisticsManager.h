/*
 * Holds one set of statistics for the current match and one for all matches, together with the
 * running stopwatches. The values of a match reach the totals only through SessionComplete, which
 * Dispose calls as well; SessionClear drops them instead. The totals are read from the store on
 * construction.
 */
#pragma once

#include "core/container/Implements.h"
#include "core/mediation/Lifecycle.h"
#include "core/time/HostClock.h"
#include "storage/Statistics.h"
#include "storage/StoredRecords.h"

namespace storage {

/// Keeps the totals in the data store, and the statistics of the current match in memory.
class StatisticsManager final : public core::Implements<IStatistics, IDebugStatisticsDatabase, core::IDisposable> {
public:
    // Changing the record's name would leave existing totals unread. The store and the clock are
    // held by reference and must outlive this object; Dispose still saves to the store.
    StatisticsManager(IDataService& store, const core::HostClock& clock)
        : _global(store, "Player.GlobalStatistics"), _clock(clock) {}

    void IncrementValue(const std::string& parameter, double value) override;
    void IncrementGlobalValue(const std::string& parameter, double value) override;
    void ClearGlobalEntry(const std::string& parameter) override;
    void SetGlobalEntry(const std::string& key, int32_t value) override;

    void StartStopwatch(const std::string& parameter) override;
    double StopStopwatch(const std::string& parameter, const std::string& asParameter) override;
    core::Dictionary<std::string, double> StopStopwatchGroup(const std::string& group) override;
    double GetStopwatch(const std::string& parameter) const override;

    StatisticsEntry GetEntry(const std::string& key) const override;
    StatisticsEntry GetGlobalEntry(const std::string& key) const override;
    StatisticsEntry GetSessionEntry(const std::string& key) const override;
    StatisticsEntries GetSessionEntryGroup(const std::string& key) const override;

    void SessionClear() override;
    void SessionComplete() override;
    /// If the program ends during a match, the match counts as completed.
    void Dispose() override { SessionComplete(); }

    // These are references to the live data, so later calls change what the caller sees.
    const StatisticsEntries& SessionEntries() const override { return _session; }
    const StatisticsEntries& GlobalEntries() const override { return _global.Get(); }
    const core::Dictionary<std::string, double>& Stopwatches() const override { return _stopwatches; }

private:
    // Has the same base class as _session, so both can be updated by the same code.
    APlayerDataStorage<SerializableDictionary<std::string, StatisticsEntry>> _global;
    const core::HostClock& _clock;
    StatisticsEntries _session;
    // Start times, not durations. A stopwatch that is still running when the match ends is dropped
    // without being counted.
    core::Dictionary<std::string, double> _stopwatches;
};

} // namespace storage
