#pragma once

#include "platform/host/Host.h"

namespace gallery {

/// Shows the HUD's combat elements side by side, most of them animated in a loop.
void BuildFight(platform::Host& host);

/// Shows the complete HUD at the busiest possible moment, to reveal panels that overlap.
void BuildScreen(platform::Host& host);
void BuildTouchScreen(platform::Host& host);

} // namespace gallery
