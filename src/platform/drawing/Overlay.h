#pragma once

#include "platform/drawing/DebugLines.h"
#include "platform/drawing/DrawList.h"
#include "platform/drawing/flat/Painter.h"

namespace platform {

/// Paints the labels in the world, the text in the upper left corner, and the signs, which are texts and rectangles at
/// fixed places on the screen.
void PaintOverlay(Painter& painter, const DrawList& list, const DebugLines& lines, Vector2 screen);

} // namespace platform
