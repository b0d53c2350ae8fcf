#pragma once

#include "core/config/ConsoleConfigReader.h"
#include "core/runtime/Scheduler.h"
#include "match/GameModesConfig.h"
#include "match/ProjectInstaller.h"
#include "physics/UpdateProvider.h"

namespace match {

/// What stands around a match without a window, with the stored records.
struct TestProject {
    TestProject() {
        container.BindInstance(clock);
        container.BindInstance(scheduler);
        container.BindInstance(driver);
        container.BindInstance(records);
        core::RawInstaller::Install<RawContainerProjectInstaller>(container);
    }

    /// What comes before the match's own updates.
    void Advance(float deltaTime) {
        clock.Advance(deltaTime);
        scheduler.Advance(deltaTime);
        driver.Advance();
    }

    /// What team deathmatch sets, to be changed before a match.
    CommonSettings& Rules() { return container.Get<GameModesConfig>().DeathmatchSettingsList.front().CommonSettings; }

    core::HostClock clock;
    core::Scheduler scheduler;
    physics::UpdateProvider driver{clock};
    core::ConsoleConfigReader records{FRACAS_DATA "/Configs"};
    core::Container container;
};

} // namespace match
