#pragma once

#include "platform/host/Host.h"

namespace gallery {

/// Shows how each kind of gun is reloaded, in a loop.
void BuildLoading(platform::Host& host);

/// Shows every weapon in first-person view: held, then aimed through each kind of sight.
void BuildHands(platform::Host& host);

} // namespace gallery
