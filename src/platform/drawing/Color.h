#pragma once

namespace platform {

/// As seen on the screen (not linear light), each part from 0 to 1.
struct Color {
    float r = 1;
    float g = 1;
    float b = 1;
    float a = 1;

    bool operator==(const Color&) const = default;
};

} // namespace platform
