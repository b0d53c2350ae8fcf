#pragma once

#include "platform/host/Desktop.h"

namespace app {

constexpr float FrameSeconds = 1.0f / 60;

struct DrawingSpeed {
    double framesPerSecond;
    double percentile99; // milliseconds; 99% of frames were at least this fast
    double slowest;      // duration of the slowest frame, in milliseconds
    double work;         // CPU time per frame in milliseconds, summed over all cores; meaningful even on a busy machine
};

/// Runs the game as fast as possible for this many seconds of game time, and measures its speed.
DrawingSpeed MeasureDrawing(float seconds, platform::Desktop& desktop);

} // namespace app
