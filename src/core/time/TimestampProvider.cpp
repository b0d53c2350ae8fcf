/*
 * Keeps two starting points on the host's game clock: Start moves only the one behind TimeStamp,
 * while Restart moves both.
 */
#include "core/time/TimestampProvider.h"

#include <cmath>

namespace core {

TimestampProvider::TimestampProvider(const HostClock& clock)
    : _clock(clock), _startTime(clock.GameSeconds()), _gameStartTime(_startTime) {}

int32_t TimestampProvider::TimeStamp() const {
    // Floor keeps times before the start negative: -0.5 ms gives -1, not 0. The result wraps after
    // 2^31 ms, about 24.8 days.
    return static_cast<int32_t>(static_cast<int64_t>(std::floor((_clock.GameSeconds() - _gameStartTime) * 1000)));
}

float TimestampProvider::FixedTimeStep() const {
    return _clock.fixedTimeStep;
}

float TimestampProvider::Time() const {
    return static_cast<float>(Realtime());
}

double TimestampProvider::Realtime() const {
    return _clock.GameSeconds() - _startTime;
}

float TimestampProvider::DeltaTime() const {
    return _clock.DeltaTime();
}

void TimestampProvider::Restart() {
    _startTime = _gameStartTime = _clock.GameSeconds();
}

void TimestampProvider::Start() {
    _gameStartTime = _clock.GameSeconds();
}

} // namespace core
