/*
 * Declares a single page builder, which works on the given host.
 */
#pragma once

#include "platform/host/Host.h"

namespace gallery {

void BuildFilm(platform::Host& host);

} // namespace gallery
