/*
 * Declares the page on which sounds play around a listener.
 */
#pragma once

#include "platform/host/Host.h"

namespace gallery {

void BuildSounds(platform::Host& host);

} // namespace gallery
