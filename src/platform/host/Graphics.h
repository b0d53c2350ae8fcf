#pragma once

namespace platform {

/// How well and how often the game is drawn. What is changed holds from the next frame on.
struct Graphics {
    static constexpr int QualityLevels = 4;

    int quality = 2;         // 0 is the quickest, with coarse shadows and without post effects
    int framesPerSecond = 0; // at most; 0: as many as the display shows
};

} // namespace platform
