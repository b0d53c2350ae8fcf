#pragma once

#include "platform/drawing/Projection.h"

#include <array>
#include <span>
#include <vector>

namespace platform {

/// Finds what stands wholly behind a single wall, as one eye sees it.
class Occlusion {
public:
    /// Chooses the walls in the picture that hide most.
    void Look(std::span<const BoundingBox> walls, const Projection& projection);
    bool Hides(const BoundingBox& thing) const;

private:
    /// All that a wall hides lies within its sides: the faces that one sees, and what the eye sees along its edges.
    struct Shade {
        std::array<core::Plane, 9> sides; // their normals point inwards
        size_t count = 0;
    };
    static Shade ShadeOf(const BoundingBox& wall, const core::Vector3& eye);

    std::vector<std::pair<float, const BoundingBox*>> _largest; // as they look from the eye
    std::vector<Shade> _shades;
};

} // namespace platform
