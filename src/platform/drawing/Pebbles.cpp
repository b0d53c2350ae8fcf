/*
 * Builds a single mesh from boxes with rounded edges and an optional taper. Of adds one pebble
 * after another, so an empty span gives an empty mesh. For each, Add lays the grid from
 * LinesAcross over all six faces and makes a vertex of every crossing. Faces share no vertices,
 * but those along a common edge coincide.
 */
#include "platform/drawing/Pebbles.h"

#include "core/math/QuaternionUtility.h"

#include <cmath>
#include <numbers>

namespace platform::Meshes {

namespace {

/// One of the lines that divide a face: how far it leans into the edge, and on which side of the flat middle it lies.
struct Line {
    float lean; // from -1 to 1
    float side;
};

// The tangent spaces the lines at equal angles around the edge, up to 45 degrees, where the next
// face takes over. A fineness of 2 gives leans of -1, -0.41, 0, 0, 0.41 and 1. It must be at least
// 1, as it is a divisor.
std::vector<Line> LinesAcross(const Pebble& pebble) {
    std::vector<Line> lines;
    for (const float side : {-1.0f, 1.0f}) {
        for (int i = 0; i <= pebble.fineness; ++i) {
            const int step = side < 0 ? pebble.fineness - i : i;
            lines.push_back({side * std::tan(std::numbers::pi_v<float> / 4 * step / pebble.fineness), side});
        }
    }
    if (pebble.roundness >= 1) {
        lines.erase(lines.begin() + pebble.fineness); // no flat middle
    }
    return lines;
}

void Add(Mesh& mesh, const Pebble& pebble) {
    const core::Quaternion turn = core::QuaternionUtility::RotationYawPitchRollDeg(pebble.turn);
    const btVector3 half = pebble.size / 2;
    // Normals are divided by this below, so it must not be zero for sharp boxes.
    const btVector3 rounded = half * std::max(pebble.roundness, 1e-3f);
    const std::vector<Line> lines = LinesAcross(pebble);
    const auto count = static_cast<uint32_t>(lines.size());

    const auto addVertex = [&](const btVector3& lean, const btVector3& side) {
        const btVector3 way = lean.normalized();
        btVector3 point = (half - rounded) * side + rounded * way;
        // Goes from 1 at the bottom to `top`: halfway up, a `top` of 0.5 gives 0.75. This precedes
        // the turn, so the taper follows the pebble's own y axis.
        const float width = std::lerp(1.0f, pebble.top, point.y() / pebble.size.y() + 0.5f);
        point *= btVector3(width, 1, width);
        // Where it grows narrower, its sides look up.
        btVector3 normal = (way / rounded).normalized();
        const float slope = (1 - pebble.top) * (half.x() + half.z()) / 2 / pebble.size.y();
        normal += btVector3(0, slope * (1 - std::abs(normal.y())), 0);
        normal = quatRotate(turn, normal.normalized());
        point = quatRotate(turn, point) + pebble.center;
        mesh.vertices.push_back({{point.x(), point.y(), point.z()}, {normal.x(), normal.y(), normal.z()}});
    };
    for (int axis = 0; axis < 3; ++axis) {
        for (const float facing : {-1.0f, 1.0f}) {
            const auto first = static_cast<uint32_t>(mesh.vertices.size());
            for (const Line& u : lines) {
                for (const Line& v : lines) {
                    btVector3 lean, side;
                    lean[axis] = side[axis] = facing;
                    lean[(axis + 1) % 3] = u.lean;
                    side[(axis + 1) % 3] = u.side;
                    // Mirroring v on the opposite face keeps its triangles wound outwards.
                    lean[(axis + 2) % 3] = v.lean * facing;
                    side[(axis + 2) % 3] = v.side * facing;
                    addVertex(lean, side);
                }
            }
            for (uint32_t i = 0; i + 1 < count; ++i) {
                for (uint32_t j = 0; j + 1 < count; ++j) {
                    const uint32_t a = first + i * count + j;
                    mesh.indices.insert(mesh.indices.end(), {a, a + count, a + count + 1, a, a + count + 1, a + 1});
                }
            }
        }
    }
}

} // namespace

std::shared_ptr<const Mesh> Of(std::span<const Pebble> pebbles) {
    Mesh mesh;
    for (const Pebble& pebble : pebbles) {
        Add(mesh, pebble);
    }
    return std::make_shared<const Mesh>(std::move(mesh));
}

} // namespace platform::Meshes
