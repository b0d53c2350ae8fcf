#pragma once

#include "core/runtime/Scheduler.h"
#include "physics/UpdateProvider.h"

namespace physics {

/// What a program without a window brings to its project, and its frames.
struct HeadlessHost {
    void BindTo(core::Container& project) {
        project.BindInstance(clock);
        project.BindInstance(scheduler);
        project.BindInstance(driver);
    }

    /// What comes before a match's own updates: delayed work, then fixed steps and physics.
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
