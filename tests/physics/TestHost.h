#pragma once

#include "core/mediation/EngineEvents.h"
#include "core/runtime/Scheduler.h"
#include "physics/UpdateProvider.h"

namespace physics {

/// What the program's host brings to a project, and its frames.
struct TestHost {
    void BindTo(core::Container& project) {
        project.BindInstance(clock);
        project.BindInstance(scheduler);
        project.BindInstance(driver);
    }

    /// One frame with everything that a host runs: delayed work, fixed steps and physics, early updates, updates and
    /// late updates. `logic` has the match (a match::SharedGameLogic), which delayed work may replace.
    template <class TLogic>
    void Frame(float deltaTime, TLogic& logic) {
        Advance(deltaTime);
        auto& events = logic.SceneContainer().template Get<core::IEngineEventMediator>();
        events.Update(deltaTime);
        events.LateUpdate(deltaTime);
    }

    /// What comes before the match's own updates.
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
