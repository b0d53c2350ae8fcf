/*
 * Declares two pages: camera images within the picture, and wireframe shapes.
 */
#pragma once

#include "platform/host/Host.h"

namespace gallery {

void BuildPictures(platform::Host& host);
void BuildWires(platform::Host& host);

} // namespace gallery
