#pragma once

#include "platform/host/Host.h"

namespace gallery {

/// Shows how each kind of gun is reloaded, in a loop.
void BuildLoading(platform::Host& host);

/// Shows weapons in first-person view: held, then aimed, some of them with an attached sight.
void BuildHands(platform::Host& host);

} // namespace gallery
