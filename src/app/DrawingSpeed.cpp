/*
 * Times each frame of a fixed number with a steady clock and the whole run with the CPU clock,
 * then condenses both into one result.
 */
#include "app/DrawingSpeed.h"

#include <algorithm>
#include <chrono>
#include <ctime>
#include <numeric>
#include <vector>

namespace app {

DrawingSpeed MeasureDrawing(float seconds, platform::Desktop& desktop) {
    // At least one frame, so that the divisions and the percentile below have something to work
    // on.
    const int frames = std::max(1, static_cast<int>(seconds / FrameSeconds));
    std::vector<double> milliseconds;
    const std::clock_t workBefore = std::clock();
    for (int i = 0; i < frames; ++i) {
        const auto start = std::chrono::steady_clock::now();
        desktop.Frame(FrameSeconds);
        milliseconds.push_back(
            std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
    }
    const double work = 1000.0 * static_cast<double>(std::clock() - workBefore) / CLOCKS_PER_SEC;
    const double whole = std::accumulate(milliseconds.begin(), milliseconds.end(), 0.0);
    // Sorted for the percentile and the slowest frame: of 100 frames, index 99 * 99 / 100 = 98 is
    // the second slowest.
    std::ranges::sort(milliseconds);
    return {.framesPerSecond = 1000 * frames / whole,
            .percentile99 = milliseconds[(frames - 1) * 99 / 100],
            .slowest = milliseconds.back(),
            .work = work / frames};
}

} // namespace app
