#pragma once

#include "platform/host/Desktop.h"

namespace app {

constexpr float FrameSeconds = 1.0f / 60;

struct DrawingSpeed {
    double framesPerSecond;
    double most;    // milliseconds that 99 of 100 frames took
    double slowest; // of all frames
    double work;    // milliseconds a frame that all cores together worked, which tells also on a busy machine
};

/// Runs as fast as it can for so much game time.
DrawingSpeed MeasureDrawing(float seconds, platform::Desktop& desktop);

} // namespace app
