#pragma once

#include <cstdint>

namespace platform {

/// The engine's time, in seconds since the application started. Only the host moves it.
class Clock {
public:
    /// Game time; stands still while the application is paused. During a fixed step it is that step's time.
    double Time() const { return _time; }
    /// Goes on in a pause.
    double RealTime() const { return _realTime; }
    float DeltaTime() const { return _deltaTime; }
    uint64_t FrameCount() const { return _frameCount; }

    float FixedTimeStep() const { return _fixedTimeStep; }
    void SetFixedTimeStep(float seconds) { _fixedTimeStep = seconds; }

private:
    friend class Host;

    double _time = 0;
    double _realTime = 0;
    float _deltaTime = 0;
    float _fixedTimeStep = 1.0f / 60;
    uint64_t _frameCount = 0;
};

} // namespace platform
