#pragma once

#include "app/game/Game.h"

namespace app {

/// Registers the installers of each scene with the host. `memory` holds the settings of a game that doesn't store them.
/// All arguments must outlive the host's scenes.
void RegisterScenes(platform::Host& host, core::IConfigReader& reader, GameSettings& settings,
                    storage::StoredSettings& memory, shell::FirstMatch& firstMatch);

inline constexpr const char* FirstScene = "Splash";

} // namespace app
