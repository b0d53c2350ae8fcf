#pragma once

#include "battle/sounds/BattleSounds.h"

namespace content {

/// Returns the sound of the recipe with this name.
shell::AudioClipEntry Clip(const std::string& name, float volume = 1);

shell::AudioSettings AudioSettings();
battle::BattleSounds BattleSounds();

} // namespace content
