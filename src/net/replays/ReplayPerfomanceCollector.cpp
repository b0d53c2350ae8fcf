/*
 * Turns the frame counter into one sample per second or more while a replay is active, and
 * computes statistics from the samples. These lie in the ReplayFrameRates passed in, so they
 * outlive this object.
 */
#include "net/replays/ReplayPerfomanceCollector.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace net {

void ReplayPerfomanceCollector::Update(float deltaTime) {
    if (!_replayer.IsActive()) {
        return;
    }
    if (!std::exchange(_isCollecting, true)) {
        _lastFrame = _clock.FrameCount();
    }
    _seconds += deltaTime;
    if (_seconds > 1) {
        // Only whole seconds are used up. If _seconds is 2.5 and 120 frames have passed, one
        // sample of 60 is added and 0.5 seconds are carried over.
        const float whole = std::floor(_seconds);
        _seconds -= whole;
        const uint64_t frames = _clock.FrameCount() - std::exchange(_lastFrame, _clock.FrameCount());
        _samples.push_back(static_cast<int32_t>(frames / static_cast<uint64_t>(whole)));
    }
}

float ReplayPerfomanceCollector::GetAverage() const {
    return std::accumulate(_samples.begin(), _samples.end(), 0.0f) / static_cast<float>(_samples.size());
}

float ReplayPerfomanceCollector::GetMin() const {
    return static_cast<float>(std::ranges::min(_samples));
}

float ReplayPerfomanceCollector::GetMax() const {
    return static_cast<float>(std::ranges::max(_samples));
}

// Returns the population standard deviation: samples of 50 and 70 give 10.
float ReplayPerfomanceCollector::StdError() const {
    const float mean = GetAverage();
    float sum = 0;
    for (const int32_t sample : _samples) {
        sum += (static_cast<float>(sample) - mean) * (static_cast<float>(sample) - mean);
    }
    return std::sqrt(sum / static_cast<float>(_samples.size()));
}

// Sorts the shared samples in place, so their order in time is lost. With 10 samples, a share of
// 0.5 reads index 5, and a share of 1 is limited to index 9.
int32_t ReplayPerfomanceCollector::GetPercentile(float share) {
    std::ranges::sort(_samples);
    const auto index = static_cast<size_t>(static_cast<float>(_samples.size()) * share);
    return _samples.at(std::min(index, _samples.size() - 1));
}

} // namespace net
