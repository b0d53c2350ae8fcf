#pragma once

#include <cstdint>
#include <vector>

namespace platform {

/// A picture to be shown in others; rows from the top. Whoever changes the pixels counts the revision up.
struct Texture {
    enum class Kind { Coverage, Color }; // one byte of coverage, or four of red, green, blue and coverage

    int width = 0;
    int height = 0;
    Kind kind = Kind::Color;
    std::vector<uint8_t> pixels;
    int revision = 0;
};

} // namespace platform
