#pragma once

#include "platform/host/Host.h"

namespace gallery {

/// How each kind of gun is loaded, again and again.
void BuildLoading(platform::Host& host);

/// Every weapon before one's own eyes: held, then aimed through each kind of sight.
void BuildHands(platform::Host& host);

} // namespace gallery
