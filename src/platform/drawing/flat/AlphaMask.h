#pragma once

#include <cstdint>
#include <vector>

namespace platform {

/// A small drawing of one colour, as the share of each pixel that it covers; rows from the top.
struct AlphaMask {
    int width = 0;
    int height = 0;
    int left = 0; // from the point it is drawn at to its left edge
    int top = 0;  // from there up to its upper edge
    std::vector<uint8_t> pixels;
};

} // namespace platform
