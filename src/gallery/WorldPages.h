#pragma once

#include "platform/host/Host.h"

namespace gallery {

void BuildHud(platform::Host& host);
void BuildPictures(platform::Host& host);

} // namespace gallery
