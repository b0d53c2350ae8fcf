#pragma once

#include "core/math/Vectors.h"

#include <cstdint>
#include <vector>

namespace platform {

/// An image that can be drawn, with the top row first. Increment `revision` after changing the pixels.
struct Texture {
    /// The data of a pixel: one byte of coverage, or four bytes of red, green, blue and alpha. A Camera texture has no
    /// data here, because cameras draw to it on the GPU.
    enum class Kind { Coverage, Color, Camera };

    int width = 0;
    int height = 0;
    Kind kind = Kind::Color;
    std::vector<uint8_t> pixels;
    int revision = 0;
    bool isRepeated = false; // repeats beyond its edges and has mipmaps, for use on surfaces

    core::Vector2 Size() const { return {static_cast<float>(width), static_cast<float>(height)}; }
};

} // namespace platform
