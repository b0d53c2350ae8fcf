#pragma once

#include "match/GameModesConfig.h"
#include "match/host/PlainProject.h"

namespace match {

struct TestProject : PlainProject {
    /// What team deathmatch sets, to be changed before a match.
    CommonSettings& Rules() { return container.Get<GameModesConfig>().DeathmatchSettingsList.front().CommonSettings; }
};

} // namespace match
