#pragma once

#include "platform/host/Host.h"

namespace gallery {

/// How each kind of gun is loaded, again and again.
void BuildLoading(platform::Host& host);

} // namespace gallery
