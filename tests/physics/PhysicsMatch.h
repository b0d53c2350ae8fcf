#pragma once

#include "core/config/ConsoleConfigReader.h"
#include "core/config/GameSceneConfigData.h"
#include "core/installers/Installers.h"
#include "core/time/TimestampProvider.h"
#include "physics/PhysInstaller.h"
#include "physics/UpdateProvider.h"

namespace physics {

/// The physics of a match as its container composes it, and the frames that pass there.
struct PhysicsMatch {
    explicit PhysicsMatch(const std::filesystem::path& configs = FRACAS_DATA "/Configs") : records(configs) {
        container.BindInstance(driver);
        container.BindInstance(timeStamps);
        container.BindInstance(records);
        container.BindInstance(points);
        core::RawInstaller::Install<RawPhysInitializationInstaller>(container);
        container.Build();
    }

    void Play(float seconds) {
        for (int frame = 0; frame < seconds * 60; ++frame) {
            clock.Advance(1.0f / 60);
            driver.Advance();
        }
    }

    core::HostClock clock;
    core::TimestampProvider timeStamps{clock};
    UpdateProvider driver{clock};
    core::ConsoleConfigReader records;
    core::GameSceneConfigDataContext points;
    core::Container container;
};

} // namespace physics
