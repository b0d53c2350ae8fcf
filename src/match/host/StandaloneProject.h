#pragma once

#include "core/config/ConsoleConfigReader.h"
#include "core/config/DataFolder.h"
#include "match/ProjectInstaller.h"
#include "match/SharedGameLogic.h"
#include "match/host/SampleLoadout.h"
#include "physics/HeadlessHost.h"

#include <functional>

namespace match {

/// The services that matches need from the program around them: a clock, a physics driver, and the services that all
/// matches share. For programs that run matches without the application.
struct StandaloneProject : physics::HeadlessHost {
    /// `addBindings` adds bindings or replaces them.
    explicit StandaloneProject(const std::function<void(core::Container&)>& addBindings = {}) {
        BindTo(container);
        container.BindInstance(records);
        core::RawInstaller::Install<RawContainerProjectInstaller>(container);
        container.Bind<SampleLoadout>();
        if (addBindings) {
            addBindings(container);
        }
    }

    /// Runs one frame of the host and the match. Scheduled callbacks may replace the match.
    void Frame(float deltaTime, SharedGameLogic& logic) {
        Advance(deltaTime);
        logic.Update(deltaTime);
    }

    core::ConsoleConfigReader records{core::DataPath("Configs")};
    core::Container container;
};

} // namespace match
