#pragma once

namespace platform {

/// How long drawing a frame keeps the program, pass by pass, in milliseconds.
struct DrawingTimes {
    float world = 0;
    float screen = 0; // smooth edges, and the shade where things meet
    float postEffects = 0;
    float flat = 0;

    /// The times of the program's last frame.
    static const DrawingTimes& Last();
};

} // namespace platform
