#pragma once

#include "platform/drawing/DebugLines.h"
#include "platform/drawing/DrawList.h"
#include "platform/drawing/flat/Painter.h"

namespace platform {

/// Paints the labels in the world, the text in the corner and the signs of a frame.
void PaintOverlay(Painter& painter, const DrawList& list, const DebugLines& lines, Vector2 screen);

} // namespace platform
