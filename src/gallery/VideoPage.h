/*
 * Declares the page that plays a film, if there is one.
 */
#pragma once

#include "platform/host/Host.h"

namespace gallery {

void BuildVideo(platform::Host& host);

} // namespace gallery
