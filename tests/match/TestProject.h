#pragma once

#include "core/config/ConsoleConfigReader.h"
#include "core/config/DataFolder.h"
#include "match/GameModesConfig.h"
#include "match/ModeChoice.h"
#include "match/ProjectInstaller.h"
#include "physics/TestHost.h"

namespace match {

/// What stands around a match without a window, with the stored records.
struct TestProject : physics::TestHost {
    TestProject() {
        BindTo(container);
        container.BindInstance(records);
        container.Bind<ModeChoice>().AndSelf();
        core::RawInstaller::Install<RawContainerProjectInstaller>(container);
    }

    /// What team deathmatch sets, to be changed before a match.
    CommonSettings& Rules() { return container.Get<GameModesConfig>().DeathmatchSettingsList.front().CommonSettings; }

    core::ConsoleConfigReader records{core::DataPath("Configs")};
    core::Container container;
};

} // namespace match
