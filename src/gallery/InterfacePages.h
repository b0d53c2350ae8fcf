#pragma once

#include "platform/host/Host.h"

namespace gallery {

void BuildControls(platform::Host& host);
void BuildList(platform::Host& host);
void BuildTexts(platform::Host& host);
void BuildIcons(platform::Host& host);
void BuildShapes(platform::Host& host);

} // namespace gallery
