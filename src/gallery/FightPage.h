#pragma once

#include "platform/host/Host.h"

namespace gallery {

/// The panels of a match that tell of the fight, side by side, each played again and again.
void BuildFight(platform::Host& host);

} // namespace gallery
