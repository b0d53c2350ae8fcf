#pragma once

#include "core/time/TimingSettings.h"

namespace core {

/// The program's time, as its host tells it: the same frame times give the same match on any machine. Nothing in the
/// logic asks the wall's clock.
class HostClock {
public:
    /// The length of a physics step in seconds.
    float fixedTimeStep = TimingSettings::ServerFixedTimeStep;

    /// A frame has passed.
    void Advance(float deltaTime) {
        _gameSeconds += deltaTime;
        _realSeconds += deltaTime;
    }
    /// Time has passed in which the game stood still, as while the program is paused.
    void AdvancePaused(double seconds) { _realSeconds += seconds; }

    /// Since the start of the program, without pauses.
    double GameSeconds() const { return _gameSeconds; }
    /// Since the start of the program.
    double RealSeconds() const { return _realSeconds; }

private:
    double _gameSeconds = 0;
    double _realSeconds = 0;
};

} // namespace core
