#pragma once

#include "platform/host/Host.h"

namespace gallery {

/// The panels of a match that tell of the fight, side by side, each played again and again.
void BuildFight(platform::Host& host);

/// All panels of a match in their places, at the busiest moment there can be: what comes into whose way?
void BuildScreen(platform::Host& host);
void BuildScreenForFingers(platform::Host& host);

} // namespace gallery
