#pragma once

#include "platform/drawing/Projection.h"

#include <array>
#include <span>
#include <vector>

namespace platform {

/// Finds objects that are completely hidden behind a single wall, as seen from one camera.
class Occlusion {
public:
    /// Selects the walls that hide the largest part of the view.
    void SelectWalls(std::span<const BoundingBox> walls, const Projection& projection);
    bool Hides(const BoundingBox& bounds) const;

private:
    /// The volume that a wall hides. It is bounded by the wall's visible faces, and by planes from the eye through its
    /// outline.
    struct HiddenVolume {
        std::array<core::Plane, 9> sides; // their normals point inwards
        size_t count = 0;
    };
    static HiddenVolume VolumeBehind(const BoundingBox& wall, const core::Vector3& eye);

    // The walls that hide the most, with their apparent sizes.
    std::vector<std::pair<float, const BoundingBox*>> _largest;
    std::vector<HiddenVolume> _volumes;
};

} // namespace platform
