#pragma once

#include "core/math/Vectors.h"

namespace physics {

struct LineColor {
    float red = 1;
    float green = 1;
    float blue = 1;
    float alpha = 1;
};

/// Where debug drawings end: lines in the world, gone with the next frame.
class ILineSink {
public:
    virtual ~ILineSink() = default;
    virtual void DrawLine(const core::Vector3& from, const core::Vector3& to, const LineColor& color) = 0;
};

} // namespace physics
