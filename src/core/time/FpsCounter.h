#pragma once

#include "core/container/Implements.h"
#include "core/mediation/Updatables.h"
#include "core/time/HostClock.h"

namespace core {

class IFpsCounter {
public:
    virtual ~IFpsCounter() = default;
    /// Returns the frames per second of real time, averaged over the last full second. Negative if no time has passed
    /// yet.
    virtual float Fps() const = 0;
};

class FpsCounter final : public Implements<IFpsCounter, IAlwaysUpdatable> {
public:
    explicit FpsCounter(const HostClock& clock) : _clock(clock), _last(clock.RealSeconds()) {}

    float Fps() const override { return _currentFps; }
    void Update(float) override {
        const double seconds = _clock.RealSeconds() - std::exchange(_last, _clock.RealSeconds());
        _accumulator += seconds;
        _timeLeft -= seconds;
        ++_frames;
        if (_timeLeft <= 0) { // includes the very first frame, so that there is a value at once
            _currentFps = _accumulator > 0 ? static_cast<float>(_frames / _accumulator) : -1;
            _frames = 0;
            _accumulator = 0;
            _timeLeft += 1;
        }
    }

private:
    const HostClock& _clock;
    double _last;
    float _currentFps = 0;
    int _frames = 0;
    double _accumulator = 0; // real seconds since the last result
    double _timeLeft = 0;    // real seconds until the next result
};

} // namespace core
