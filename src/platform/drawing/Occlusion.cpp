/*
 * Finds the walls that cover most of the view and tests boxes against the space behind them.
 * SelectWalls rates the walls and stores one volume for each of the best, and Hides checks a box
 * against these volumes. They apply to one eye position, so SelectWalls has to run again whenever
 * the camera moves. The walls themselves are needed only during that call, as the volumes are
 * independent copies.
 */
#include "platform/drawing/Occlusion.h"

#include <algorithm>

namespace platform {

namespace {

/// Returns the eye's distance from a wall along an axis, negative on its lower side; 0 between the two faces.
float OutsideOf(const BoundingBox& wall, const core::Vector3& eye, int axis) {
    const float from = eye[axis] - wall.center[axis];
    return std::copysign(std::max(std::abs(from) - wall.halfSize[axis], 0.0f), from);
}

} // namespace

void Occlusion::SelectWalls(std::span<const BoundingBox> walls, const Projection& projection) {
    constexpr size_t MaxWalls = 24;
    constexpr float MinSize = 0.03f;
    const core::Vector3& eye = projection.camera.position;
    const Frustum picture(projection.viewProjection);
    // The distance from the eye to a corner of the near plane, the farthest point of that plane
    // within the picture.
    const float corner = projection.camera.nearest * std::hypot(1.0f, projection.x, projection.y);
    _largest.clear();
    _volumes.clear();
    for (const BoundingBox& wall : walls) {
        const core::Vector3 outside(OutsideOf(wall, eye, 0), OutsideOf(wall, eye, 1), OutsideOf(wall, eye, 2));
        const float distance2 = outside.length2();
        if (distance2 < corner * corner || !picture.Sees(wall)) { // the near plane may cut into closer walls
            continue;
        }
        const core::Vector3 faces(wall.halfSize.y() * wall.halfSize.z(), wall.halfSize.z() * wall.halfSize.x(),
                                  wall.halfSize.x() * wall.halfSize.y());
        // Approximates the solid angle: the area of each face towards the eye, times the cosine of
        // its angle, divided by the squared distance. A wall of 4 by 3 metres, seen from 5 metres
        // straight ahead, gets 4 * 5 * 3 / 125 = 0.48. The distance can't be 0 here, as walls that
        // close were skipped above.
        const float size = 4 * outside.absolute().dot(faces) / (distance2 * std::sqrt(distance2));
        if (size > MinSize) {
            _largest.emplace_back(size, &wall);
        }
    }
    const size_t count = std::min(_largest.size(), MaxWalls);
    // Only the first `count` entries get sorted. The largest volumes come first, so Hides tends to
    // find a match early.
    std::ranges::partial_sort(_largest, _largest.begin() + static_cast<ptrdiff_t>(count), std::greater<>());
    for (size_t i = 0; i < count; ++i) {
        _volumes.push_back(VolumeBehind(*_largest[i].second, eye));
    }
}

Occlusion::HiddenVolume Occlusion::VolumeBehind(const BoundingBox& wall, const core::Vector3& eye) {
    constexpr float Skin = 0.01f; // keeps the wall's own faces, and anything painted on them, visible
    HiddenVolume volume;
    const auto add = [&](const core::Vector3& inwards, const core::Vector3& point) {
        // A point p is inside if Normal · p + D is not negative. There are at most nine planes: an
        // eye beyond three faces sees an outline of six edges, and 3 + 6 = 9.
        volume.sides[volume.count++] = {inwards, -inwards.dot(point)};
    };
    core::Vector3 seen; // for each axis, 1 or -1 if the eye is beyond that side of the wall, otherwise 0
    for (int axis = 0; axis < 3; ++axis) {
        const float outside = OutsideOf(wall, eye, axis);
        seen[axis] = outside == 0 ? 0.0f : std::copysign(1.0f, outside);
        if (seen[axis] != 0) {
            core::Vector3 inwards;
            inwards[axis] = -seen[axis];
            add(inwards, wall.center - inwards * (wall.halfSize[axis] - Skin));
        }
    }
    // An edge between a visible and a hidden face is part of the outline.
    for (int along = 0; along < 3; ++along) {
        const int u = (along + 1) % 3, v = (along + 2) % 3;
        for (const float sideU : {-1.0f, 1.0f}) {
            for (const float sideV : {-1.0f, 1.0f}) {
                // Skips edges between two visible or two hidden faces. An axis with `seen` = 0
                // matches neither side, so both of its faces count as hidden.
                if ((seen[u] == sideU) == (seen[v] == sideV)) {
                    continue;
                }
                core::Vector3 edge = wall.center, direction;
                edge[u] += sideU * wall.halfSize[u];
                edge[v] += sideV * wall.halfSize[v];
                direction[along] = 1;
                core::Vector3 inwards = direction.cross(edge - eye).normalized();
                // The direction of the cross product depends on the edge, so it is turned towards
                // the wall's centre.
                inwards *= inwards.dot(wall.center - eye) < 0 ? -1.0f : 1.0f;
                add(inwards, eye);
            }
        }
    }
    return volume;
}

// The box must lie completely within a single volume, so one that only two walls together cover
// counts as visible. For each plane, the distance of the centre must reach the box's extent along
// the normal: half sizes of 1 and a normal of (0.6, 0, 0.8) require 1.4.
bool Occlusion::Hides(const BoundingBox& bounds) const {
    return std::ranges::any_of(_volumes, [&](const HiddenVolume& volume) {
        return std::all_of(volume.sides.begin(), volume.sides.begin() + volume.count, [&](const core::Plane& side) {
            return side.Normal.dot(bounds.center) + side.D >= side.Normal.absolute().dot(bounds.halfSize);
        });
    });
}

} // namespace platform
