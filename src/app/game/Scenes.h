#pragma once

#include "app/game/Game.h"

namespace app {

/// Registers the installers of each scene with the host. `memory` keeps the settings if the game doesn't save them to a
/// file. All arguments must outlive the host's scenes.
void RegisterScenes(platform::Host& host, core::IConfigReader& reader, GameSettings& settings,
                    storage::StoredSettings& memory, shell::FirstMatch& firstMatch);

inline constexpr const char* FirstScene = "Splash";

} // namespace app
