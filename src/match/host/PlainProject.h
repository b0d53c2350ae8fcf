#pragma once

#include "core/config/ConsoleConfigReader.h"
#include "core/config/DataFolder.h"
#include "match/ProjectInstaller.h"
#include "match/SharedGameLogic.h"
#include "match/host/ModeChoice.h"
#include "match/host/SampleLoadout.h"
#include "physics/PlainHost.h"

namespace match {

/// What stands around matches without the application, with the stored records.
struct PlainProject : physics::PlainHost {
    PlainProject() {
        BindTo(container);
        container.BindInstance(records);
        container.Bind<ModeChoice>().AndSelf();
        core::RawInstaller::Install<RawContainerProjectInstaller>(container);
        container.Bind<SampleLoadout>();
    }

    /// One frame with everything that a host runs. Delayed work may replace the match.
    void Frame(float deltaTime, SharedGameLogic& logic) {
        Advance(deltaTime);
        logic.Update(deltaTime);
    }

    core::ConsoleConfigReader records{core::DataPath("Configs")};
    core::Container container;
};

} // namespace match
