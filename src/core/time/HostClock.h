#pragma once

#include "core/time/TimingSettings.h"

#include <cmath>
#include <cstdint>

namespace core {

/// The program's time in seconds, as its host tells it: the same frame times give the same match on any machine. Only
/// the host moves it, and nothing in the logic asks the wall's clock.
class HostClock {
public:
    /// The length of a physics step.
    float fixedTimeStep = TimingSettings::ServerFixedTimeStep;
    /// Whether the game's time stands still while the program goes on, as a match does behind its menu.
    bool isResting = false;
    /// Whether others play in the same time, so that a slow device has to keep up with it.
    bool isShared = false;

    /// A frame has passed.
    void Advance(double frameSeconds) {
        _isStill = isResting;
        const double seconds = _isStill ? 0 : frameSeconds;
        if (_fixedSeconds + fixedTimeStep <= _gameSeconds) {
            _fixedSeconds = _gameSeconds; // nobody took the last frame's steps, and nobody catches up on them
        }
        _deltaTime = static_cast<float>(seconds);
        ++_frameCount;
        _gameSeconds += seconds;
        _realSeconds += frameSeconds;
    }
    /// A match begins now, and is the same whenever that is: the frame in which it was loaded takes no time, the steps
    /// of physics begin with it, and no sum of times is rounded otherwise for what came before.
    void BeginMatch() {
        constexpr double Grain = 1.0 / 1024; // coarse enough that all times of a match are exact
        _gameSeconds = _fixedSeconds = std::ceil(_gameSeconds / Grain) * Grain;
        _deltaTime = 0;
        _isStill = false;
    }
    /// Time has passed in which the game stood still, as while the program is paused.
    void AdvancePaused(double seconds) { _realSeconds += seconds; }

    /// Calls `step(fixedTimeStep)` as often as the frame asks for. Meanwhile the game's time is that of the step.
    template <class Step>
    void RunFixedSteps(Step step) {
        while (_fixedSeconds + fixedTimeStep <= _gameSeconds) {
            _fixedSeconds += fixedTimeStep;
            _isInFixedStep = true;
            const struct Reset {
                ~Reset() { flag = false; }
                bool& flag;
            } reset{_isInFixedStep};
            step(fixedTimeStep);
        }
    }

    /// Seconds since the start of the program, without pauses.
    double GameSeconds() const { return _isInFixedStep ? _fixedSeconds : _gameSeconds; }
    /// Seconds since the start of the program.
    double RealSeconds() const { return _realSeconds; }
    /// How much of the game's time this frame took.
    float DeltaTime() const { return _deltaTime; }
    /// Whether the game rested when this frame began: nothing of the game happens in it, whatever begins or ends the
    /// rest meanwhile.
    bool IsStill() const { return _isStill; }
    uint64_t FrameCount() const { return _frameCount; }

private:
    double _gameSeconds = 0;
    double _realSeconds = 0;
    double _fixedSeconds = 0; // up to when fixed steps were taken
    float _deltaTime = 0;
    uint64_t _frameCount = 0;
    bool _isInFixedStep = false;
    bool _isStill = false;
};

} // namespace core
