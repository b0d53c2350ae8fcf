#pragma once

#include "core/time/TimingSettings.h"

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

    /// A frame has passed.
    void Advance(double frameSeconds) {
        const double seconds = isResting ? 0 : frameSeconds;
        if (_fixedSeconds + fixedTimeStep <= _gameSeconds) {
            _fixedSeconds = _gameSeconds; // nobody took the last frame's steps, and nobody catches up on them
        }
        _deltaTime = static_cast<float>(seconds);
        ++_frameCount;
        _gameSeconds += seconds;
        _realSeconds += frameSeconds;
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

    /// Since the start of the program, without pauses.
    double GameSeconds() const { return _isInFixedStep ? _fixedSeconds : _gameSeconds; }
    /// Since the start of the program.
    double RealSeconds() const { return _realSeconds; }
    /// How much of the game's time this frame took.
    float DeltaTime() const { return _deltaTime; }
    uint64_t FrameCount() const { return _frameCount; }

private:
    double _gameSeconds = 0;
    double _realSeconds = 0;
    double _fixedSeconds = 0; // up to when fixed steps were taken
    float _deltaTime = 0;
    uint64_t _frameCount = 0;
    bool _isInFixedStep = false;
};

} // namespace core
