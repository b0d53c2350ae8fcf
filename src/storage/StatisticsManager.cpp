/*
 * Collects values in _session for the current match and in _global for all matches. IncrementValue
 * and the stopwatches feed _session, which stays in memory; changes to _global are saved at once.
 * SessionComplete merges the first into the second and then clears it, so that no value is counted
 * twice.
 */
#include "storage/StatisticsManager.h"

namespace storage {

// The newer entry must be on the right, because the sum takes its Last from there.
static void Add(StatisticsEntries& entries, const std::string& key, const StatisticsEntry& newer) {
    const StatisticsEntry* entry = entries.Find(key);
    entries.Set(key, entry ? *entry + newer : newer);
}

// A key shorter than the group doesn't match, since substr stops at its end. An empty group
// matches every key.
static bool IsInGroup(std::string_view key, std::string_view group) {
    return core::detail::EqualIgnoringCase(key.substr(0, group.size()), group);
}

void StatisticsManager::IncrementValue(const std::string& parameter, double value) {
    Add(_session, parameter, StatisticsEntry::Of(value));
    OnStatisticsChanged(parameter, GetSessionEntry(parameter));
}

void StatisticsManager::IncrementGlobalValue(const std::string& parameter, double value) {
    Add(_global.Data(), parameter, StatisticsEntry::Of(value));
    _global.Save();
}

void StatisticsManager::ClearGlobalEntry(const std::string& parameter) {
    _global.Data().Remove(parameter);
    _global.Save();
}

void StatisticsManager::SetGlobalEntry(const std::string& key, int32_t value) {
    if (value <= 0) {
        ClearGlobalEntry(key);
        return;
    }
    // A value of 5 gives a total of 5, a count of 5 and a last value of 1, so the average is 1.
    _global.Data().Set(key, {static_cast<double>(value), value, 1});
    _global.Save();
}

void StatisticsManager::StartStopwatch(const std::string& parameter) {
    _stopwatches.Set(parameter, _clock.RealSeconds());
}

double StatisticsManager::StopStopwatch(const std::string& parameter, const std::string& asParameter) {
    const std::optional<double> start = _stopwatches.Take(parameter);
    if (!start) {
        return 0;
    }
    const double seconds = _clock.RealSeconds() - *start;
    IncrementValue(asParameter.empty() ? parameter : asParameter, seconds);
    return seconds;
}

// Collects the names first, because StopStopwatch takes entries out of the dictionary that the
// loop is reading.
core::Dictionary<std::string, double> StatisticsManager::StopStopwatchGroup(const std::string& group) {
    std::vector<std::string> names;
    for (const auto& [name, start] : _stopwatches) {
        if (IsInGroup(name, group)) {
            names.push_back(name);
        }
    }
    core::Dictionary<std::string, double> stopped;
    for (const std::string& name : names) {
        stopped.Set(name, StopStopwatch(name, {}));
    }
    return stopped;
}

double StatisticsManager::GetStopwatch(const std::string& parameter) const {
    const double* start = _stopwatches.Find(parameter);
    return start ? _clock.RealSeconds() - *start : 0;
}

StatisticsEntry StatisticsManager::GetEntry(const std::string& key) const {
    const StatisticsEntry* session = _session.Find(key);
    const StatisticsEntry* global = _global.Get().Find(key);
    // The match is newer, so it goes on the right. If neither has the key, GetGlobalEntry returns
    // zeros.
    return session && global ? *global + *session : session ? *session : GetGlobalEntry(key);
}

StatisticsEntry StatisticsManager::GetGlobalEntry(const std::string& key) const {
    const StatisticsEntry* entry = _global.Get().Find(key);
    return entry ? *entry : StatisticsEntry();
}

StatisticsEntry StatisticsManager::GetSessionEntry(const std::string& key) const {
    const StatisticsEntry* entry = _session.Find(key);
    return entry ? *entry : StatisticsEntry{.Count = 1};
}

StatisticsEntries StatisticsManager::GetSessionEntryGroup(const std::string& key) const {
    StatisticsEntries group;
    for (const auto& [name, entry] : _session) {
        if (IsInGroup(name, key)) {
            group.Set(name, entry);
        }
    }
    return group;
}

void StatisticsManager::SessionClear() {
    _session.Clear();
    _stopwatches.Clear();
}

void StatisticsManager::SessionComplete() {
    // Merges everything before saving once, instead of saving for each entry.
    for (const auto& [key, entry] : _session) {
        Add(_global.Data(), key, entry);
    }
    _global.Save();
    // Must follow the merge. A second call, such as Dispose after a completed match, then finds
    // nothing to add.
    SessionClear();
}

} // namespace storage
