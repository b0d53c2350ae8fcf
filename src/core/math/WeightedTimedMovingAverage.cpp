/*
 * Keeps a running average whose weights depend on the time between samples.
 */
#include "core/math/WeightedTimedMovingAverage.h"

#include <algorithm>

namespace core {

WeightedTimedMovingAverage::WeightedTimedMovingAverage(const ITimeStampProvider& timeStampProvider)
    : _timeStampProvider(timeStampProvider), _timeLastEntryMade(timeStampProvider.Time()) {}

void WeightedTimedMovingAverage::Add(float value, float now) {
    // With a duration of 1, a sample of 20 after 0.25 seconds moves an average of 10 to 12.5.
    const float weight = std::min((now - _timeLastEntryMade) / _duration, 1.0f);
    _value = weight * value + _value * (1 - weight);
    _timeLastEntryMade = now;
}

void WeightedTimedMovingAverage::Update(float value) {
    Add(value, _timeStampProvider.Time());
}

void WeightedTimedMovingAverage::UpdatePerSecond(float value) {
    const float now = _timeStampProvider.Time();
    const float seconds = now - _timeLastEntryMade;
    if (seconds != 0) {
        // `Add` resets the time of the last entry, so `seconds` must be taken before. An amount of
        // 3 over 0.5 seconds counts as 6.
        Add(value / seconds, now);
    }
}

} // namespace core
