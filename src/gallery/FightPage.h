#pragma once

#include "platform/host/Host.h"

namespace gallery {

/// Shows the panels for combat side by side, each in a loop.
void BuildFight(platform::Host& host);

/// Shows all panels of a match in their places at the busiest possible moment, to find panels that overlap.
void BuildScreen(platform::Host& host);
void BuildScreenForFingers(platform::Host& host);

} // namespace gallery
