#pragma once

#include "core/config/ConsoleConfigReader.h"
#include "core/config/DataFolder.h"
#include "core/installers/Installers.h"
#include "core/time/TimestampProvider.h"
#include "game/scenes/GameSceneConfigData.h"
#include "physics/HeadlessHost.h"
#include "physics/PhysInstaller.h"

namespace physics {

/// The physics of a match, set up as in the game, and the means to run its frames.
struct PhysicsMatch : HeadlessHost {
    explicit PhysicsMatch(const std::filesystem::path& configs = core::DataPath("Configs")) : records(configs) {
        BindTo(container);
        container.BindInstance(timeStamps);
        container.BindInstance(records);
        container.BindInstance(points);
        core::RawInstaller::Install<RawPhysInitializationInstaller>(container);
        container.Build();
    }

    void Play(float seconds) {
        for (int frame = 0; frame < seconds * 60; ++frame) {
            Advance(1.0f / 60);
        }
    }

    core::TimestampProvider timeStamps{clock};
    core::ConsoleConfigReader records;
    game::GameSceneConfigDataContext points;
    core::Container container;
};

} // namespace physics
