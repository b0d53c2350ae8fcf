#pragma once

#include "core/container/Implements.h"
#include "core/time/HostClock.h"
#include "physics/IUpdateProvider.h"

namespace physics {

/// Drives the physics of a program without a window. In each frame, Advance must be called before the match's own
/// updates.
class UpdateProvider final : public core::Implements<IUpdateProvider> {
public:
    explicit UpdateProvider(core::HostClock& clock) : _clock(clock) {}

    /// Runs the physics steps due in this frame, then the frame's update. Call this once per frame, after the clock has
    /// advanced.
    void Advance() {
        _clock.RunFixedSteps([this](float) { OnFixedUpdate(_clock.GameSeconds()); });
        OnUpdate(_clock.GameSeconds());
    }

private:
    core::HostClock& _clock;
};

} // namespace physics
