#pragma once

#include "core/runtime/Scheduler.h"
#include "physics/UpdateProvider.h"

namespace physics {

/// The clock, scheduler and physics driver of a program without a window.
struct HeadlessHost {
    void BindTo(core::Container& project) {
        project.BindInstance(clock);
        project.BindInstance(scheduler);
        project.BindInstance(driver);
    }

    /// Runs the part of a frame that comes before the match's own updates: delayed work, then physics.
    void Advance(float deltaTime) {
        clock.Advance(deltaTime);
        scheduler.Advance(deltaTime);
        driver.Advance();
    }

    core::HostClock clock;
    core::Scheduler scheduler;
    UpdateProvider driver{clock};
};

} // namespace physics
