#pragma once

namespace platform {

/// CPU time for drawing a frame, in milliseconds per pass.
struct DrawingTimes {
    float world = 0;
    float screen = 0; // anti-aliasing, ambient occlusion and scaling
    float postEffects = 0;
    float flat = 0;

    /// Returns the times of the last frame.
    static const DrawingTimes& Last();
};

} // namespace platform
