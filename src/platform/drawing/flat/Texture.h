#pragma once

#include "core/math/Vectors.h"

#include <cstdint>
#include <vector>

namespace platform {

/// A picture to be shown in others; rows from the top. Whoever changes the pixels counts the revision up.
struct Texture {
    /// What a pixel is: one byte of coverage; four of red, green, blue and coverage; or what a camera sees, without any
    /// bytes here.
    enum class Kind { Coverage, Color, Camera };

    int width = 0;
    int height = 0;
    Kind kind = Kind::Color;
    std::vector<uint8_t> pixels;
    int revision = 0;
    bool isRepeated = false; // for surfaces: goes on beyond its edges, and keeps calm far away

    core::Vector2 Size() const { return {static_cast<float>(width), static_cast<float>(height)}; }
};

} // namespace platform
