#pragma once

#include <cstdint>
#include <vector>

namespace platform {

/// A small single-colour image. Each pixel stores its coverage from 0 to 255. The top row comes first.
struct AlphaMask {
    int width = 0;
    int height = 0;
    int left = 0; // pixels from the drawing position to the left edge
    int top = 0;  // pixels from the drawing position up to the upper edge
    std::vector<uint8_t> pixels;
};

} // namespace platform
