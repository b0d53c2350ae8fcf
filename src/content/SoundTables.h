#pragma once

#include "battle/sounds/BattleSounds.h"

namespace content {

/// A sound by the name of its recipe.
shell::AudioClipEntry Clip(const std::string& name, float volume = 1);

shell::AudioSettings AudioSettings();
battle::BattleSounds BattleSounds();

} // namespace content
