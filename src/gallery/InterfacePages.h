#pragma once

#include "platform/host/Host.h"
#include "platform/ui/Rectangle.h"

namespace gallery {

/// Adds a window with a title over a dark background. Returns the area below the title.
platform::Rectangle& AddWindow(platform::Host& host, std::string_view title, std::string_view icon);

void BuildControls(platform::Host& host);
void BuildList(platform::Host& host);
void BuildTexts(platform::Host& host);
void BuildIcons(platform::Host& host);
void BuildShapes(platform::Host& host);

} // namespace gallery
