/*
 * Measures how long the local player's inputs wait for an answer, and counts received messages by
 * name. Sample serves both the arrival and the application of states, each with its own average
 * and last time stamp, so neither hides an answer from the other.
 */
#include "net/session/Statistics.h"

#include <algorithm>
#include <numeric>

namespace net {

void RoundtripTimeProvider::Sample(const WorldState& state, core::WeightedTimedMovingAverage& average,
                                   int32_t& answered) const {
    const auto* received = state.EntitiesState ? state.EntitiesState->Find(_localPlayer.EntityId().Value) : nullptr;
    const auto* record = received ? std::get_if<std::shared_ptr<PlayerStateDto>>(received) : nullptr;
    if (!record || (*record)->ClientTimeStamp == 0) { // full states don't answer inputs
        return;
    }
    // Stores the new stamp and compares the old one: input 1000 answered at 1080 adds 80, and a
    // later state with stamp 1000 adds nothing.
    if (const int32_t stamp = (*record)->ClientTimeStamp; std::exchange(answered, stamp) != stamp) {
        average.Update(static_cast<float>(int64_t(_clock.TimeStamp()) - stamp));
    }
}

void NetworkStatistics::Enable() {
    // A second subscription would count each message twice.
    if (!std::exchange(_isEnabled, true)) {
        _server.OnMessageReceived().Subscribe(_counting,
                                              [this](const BaseMessageDto& message) { ++_counts[message.Name()]; });
    }
}

void NetworkStatistics::Disable() {
    // The counts stay, so GetView still shows them afterwards.
    _isEnabled = false;
    _counting.End();
}

std::string NetworkStatistics::GetView() const {
    std::vector<std::pair<int32_t, std::string>> rows;
    for (const auto& [name, count] : _counts) {
        rows.emplace_back(count, name);
    }
    // Sorts by count, then by name.
    std::ranges::sort(rows);
    const auto sum = std::accumulate(rows.begin(), rows.end(), 0.0f,
                                     [](float all, const auto& row) { return all + static_cast<float>(row.first); });
    std::string view = "<b>DTO Stats:</b>";
    for (const auto& [count, name] : rows) {
        // Counts of 1 and 3 give 25% and 75%. Without messages, the loop doesn't run, so nothing
        // is divided by zero.
        view += core::Format("\n{0}: {1} ({2:F2} %)", name, count, static_cast<float>(count) / sum * 100);
    }
    return view;
}

} // namespace net
