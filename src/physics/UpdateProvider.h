#pragma once

#include "core/container/Implements.h"
#include "core/time/HostClock.h"
#include "physics/IUpdateProvider.h"

namespace physics {

/// The frame driver of a host without a window. It goes before the update mediator.
class UpdateProvider final : public core::Implements<IUpdateProvider> {
public:
    explicit UpdateProvider(core::HostClock& clock) : _clock(clock) {}

    /// Runs, once per frame, after the clock has moved on, as many fixed steps as that asks for, then the frame's
    /// update.
    void Advance() {
        _clock.RunFixedSteps([this](float) { OnFixedUpdate(_clock.GameSeconds()); });
        OnUpdate(_clock.GameSeconds());
    }

private:
    core::HostClock& _clock;
};

} // namespace physics
