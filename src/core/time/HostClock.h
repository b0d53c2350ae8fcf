#pragma once

#include "core/time/TimingSettings.h"

#include <cmath>
#include <cstdint>

namespace core {

/// The program's time in seconds. Only the host advances it, and game logic must never read the system clock: the same
/// frame times then give the same match on any machine.
class HostClock {
public:
    /// The length of a physics step in seconds.
    float fixedTimeStep = TimingSettings::ServerFixedTimeStep;
    /// Whether game time is paused while the program keeps running, e.g. during a match while its menu is open.
    bool isPaused = false;
    /// Whether other people are playing in the same match. If so, even a slow device must keep up with them.
    bool isOnline = false;

    /// Starts a new frame.
    void Advance(double frameSeconds) {
        _isFramePaused = isPaused;
        const double seconds = _isFramePaused ? 0 : frameSeconds;
        if (_fixedSeconds + fixedTimeStep <= _gameSeconds) {
            _fixedSeconds = _gameSeconds; // the last frame's steps never ran: skip them
        }
        _deltaTime = static_cast<float>(seconds);
        ++_frameCount;
        _gameSeconds += seconds;
        _realSeconds += frameSeconds;
    }
    /// Aligns game time for the start of a match, so that the match plays out the same whenever it begins. The frame
    /// that loaded it counts as 0 seconds, and the first physics step starts now.
    void BeginMatch() {
        // Start at a multiple of this many seconds, so that later sums of times are rounded the same in every match.
        constexpr double Grain = 1.0 / 1024;
        _gameSeconds = _fixedSeconds = std::ceil(_gameSeconds / Grain) * Grain;
        _deltaTime = 0;
        _isFramePaused = false;
    }
    /// Advances only real time, while the whole program is paused.
    void AdvancePaused(double seconds) { _realSeconds += seconds; }

    /// Calls `step(fixedTimeStep)` for each physics step due in this frame. During the call, GameSeconds() is the
    /// step's time.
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

    /// Seconds since the start of the program, not counting pauses.
    double GameSeconds() const { return _isInFixedStep ? _fixedSeconds : _gameSeconds; }
    /// Seconds since the start of the program, including pauses.
    double RealSeconds() const { return _realSeconds; }
    /// The game time that passed in this frame.
    float DeltaTime() const { return _deltaTime; }
    /// Whether game time was paused when this frame began. Stays the same for the whole frame, even if the pause begins
    /// or ends during it.
    bool IsFramePaused() const { return _isFramePaused; }
    uint64_t FrameCount() const { return _frameCount; }

private:
    double _gameSeconds = 0;
    double _realSeconds = 0;
    double _fixedSeconds = 0; // game time at the end of the last physics step
    float _deltaTime = 0;
    uint64_t _frameCount = 0;
    bool _isInFixedStep = false;
    bool _isFramePaused = false;
};

} // namespace core
