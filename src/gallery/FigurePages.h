#pragma once

#include "platform/host/Host.h"

namespace gallery {

void BuildSquad(platform::Host& host);
void BuildMotions(platform::Host& host);

} // namespace gallery
