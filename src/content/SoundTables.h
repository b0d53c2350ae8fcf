#pragma once

#include "battle/sounds/BattleSounds.h"

namespace content {

shell::AudioSettings AudioSettings();
battle::BattleSounds BattleSounds();

} // namespace content
