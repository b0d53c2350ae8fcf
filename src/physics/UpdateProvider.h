#pragma once

#include "core/container/Implements.h"
#include "core/time/HostClock.h"
#include "physics/IUpdateProvider.h"

namespace physics {

/// The frame driver of a host without a window. It goes first in each frame, before the update mediator.
class UpdateProvider final : public core::Implements<IUpdateProvider> {
public:
    explicit UpdateProvider(core::HostClock& clock) : _clock(clock), _fixedSeconds(clock.GameSeconds()) {}

    /// Lets time pass: as many fixed steps as it asks for, then the frame's update.
    void Advance(float deltaTime) {
        _clock.Advance(deltaTime);
        while (_fixedSeconds + _clock.fixedTimeStep <= _clock.GameSeconds()) {
            _fixedSeconds += _clock.fixedTimeStep;
            OnFixedUpdate(static_cast<float>(_fixedSeconds));
        }
        OnUpdate(static_cast<float>(_clock.GameSeconds()));
    }

private:
    core::HostClock& _clock;
    double _fixedSeconds; // up to when fixed steps were taken
};

} // namespace physics
