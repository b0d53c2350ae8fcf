#pragma once

#include "app/game/Game.h"

namespace app {

/// Tells the host what each scene consists of. All that is given must outlive the host's scenes.
void RegisterScenes(platform::Host& host, core::IConfigReader& reader, GameSettings& settings,
                    shell::FirstMatch& firstMatch);

inline constexpr const char* FirstScene = "Splash";

} // namespace app
