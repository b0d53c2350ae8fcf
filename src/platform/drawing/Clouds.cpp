#include "platform/drawing/Clouds.h"

#include <algorithm>
#include <cmath>

namespace platform {

namespace {

float Random(int x, int y, int octave) {
    uint32_t bits = static_cast<uint32_t>(x) * 73856093u ^ static_cast<uint32_t>(y) * 19349663u ^
                    static_cast<uint32_t>(octave) * 83492791u;
    bits = (bits ^ bits >> 13) * 1274126177u;
    return static_cast<float>((bits ^ bits >> 16) & 0xffff) / 0xffff;
}

float Smooth(float part) {
    part = std::clamp(part, 0.0f, 1.0f);
    return part * part * (3 - 2 * part);
}

/// Returns smooth, tileable noise: interpolates between random heights on a grid with `points` points per side.
float Hills(float x, float y, int points, int octave) {
    const int left = static_cast<int>(x * static_cast<float>(points));
    const int top = static_cast<int>(y * static_cast<float>(points));
    const float right = Smooth(x * static_cast<float>(points) - static_cast<float>(left));
    const float down = Smooth(y * static_cast<float>(points) - static_cast<float>(top));
    const auto at = [&](int i, int j) { return Random((left + i) % points, (top + j) % points, octave); };
    return std::lerp(std::lerp(at(0, 0), at(1, 0), right), std::lerp(at(0, 1), at(1, 1), right), down);
}

} // namespace

std::vector<uint8_t> MakeClouds() {
    constexpr int Towards = 5; // pixels; a cloud is shaded by a thicker part this far towards the light
    std::vector<float> heights(CloudsSize * CloudsSize);
    for (int y = 0; y < CloudsSize; ++y) {
        for (int x = 0; x < CloudsSize; ++x) {
            float weight = 0.5f;
            for (int octave = 0; octave < 5; ++octave, weight /= 2) {
                heights[y * CloudsSize + x] += weight * Hills(static_cast<float>(x) / CloudsSize,
                                                              static_cast<float>(y) / CloudsSize, 5 << octave, octave);
            }
        }
    }
    std::vector<uint8_t> clouds;
    clouds.reserve(2 * heights.size());
    for (int y = 0; y < CloudsSize; ++y) {
        for (int x = 0; x < CloudsSize; ++x) {
            const float height = heights[y * CloudsSize + x];
            const float before = heights[(y + Towards) % CloudsSize * CloudsSize + (x + Towards) % CloudsSize];
            clouds.push_back(static_cast<uint8_t>(255 * Smooth((height - 0.5f) / 0.2f)));
            clouds.push_back(static_cast<uint8_t>(255 * Smooth(0.7f + 4 * (height - before) - (height - 0.5f))));
        }
    }
    return clouds;
}

} // namespace platform
