#pragma once

#include "app/game/Game.h"

namespace app {

/// Tells the host what each scene consists of. A game that keeps nothing has its settings in memory. All that is given
/// must outlive the host's scenes.
void RegisterScenes(platform::Host& host, core::IConfigReader& reader, GameSettings& settings,
                    storage::StoredSettings& memory, shell::FirstMatch& firstMatch);

inline constexpr const char* FirstScene = "Splash";

} // namespace app
