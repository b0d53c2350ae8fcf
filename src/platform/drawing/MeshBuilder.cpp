/*
 * Turns simple shapes into triangles in the plain or the patterned mesh, whichever the last call
 * of Paint selected. Flat shapes are reduced to AddSide, and bars to AddRevolved. All vertices
 * pass through AddVertex, which applies the current frame and paint, so both must be set before a
 * part is added. AddTriangle then corrects the order of the corners, working on positions that are
 * already transformed.
 */
#include "platform/drawing/MeshBuilder.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace platform {

namespace {

// Clamping keeps values outside 0 to 1 from wrapping around in the byte. A share of 0.5 gives 128.
uint8_t ToByte(float share) {
    return static_cast<uint8_t>(std::lround(std::clamp(share, 0.0f, 1.0f) * 255));
}

btVector3 PlaceOf(const Vertex& vertex) {
    return {vertex.position[0], vertex.position[1], vertex.position[2]};
}

} // namespace

// The fourth byte holds the glow here and the pattern in the other overload. `_isPatterned` must
// change with it, since it decides which mesh receives the vertices.
void MeshBuilder::Paint(const Color& color, float glow) {
    _paint = {ToByte(color.r), ToByte(color.g), ToByte(color.b), ToByte(glow)};
    _isPatterned = false;
}

void MeshBuilder::Paint(const Color& color, Pattern pattern) {
    _paint = {ToByte(color.r), ToByte(color.g), ToByte(color.b), static_cast<uint8_t>(pattern)};
    _isPatterned = true;
}

// Needs at least three corners, in one plane and forming a convex outline. The first three
// determine the normal; if they lie on a line, the whole side is left out. `outwards` needn't be
// exact or normalized, because only the sign of its dot product counts.
void MeshBuilder::AddSide(std::span<const core::Vector3> corners, const core::Vector3& outwards) {
    btVector3 normal = (corners[1] - corners[0]).cross(corners[2] - corners[0]);
    if (normal.length2() < 1e-12f) {
        return;
    }
    normal.normalize();
    normal *= normal.dot(outwards) < 0 ? -1.0f : 1.0f;
    const auto first = static_cast<uint32_t>(Target().vertices.size());
    for (const core::Vector3& corner : corners) {
        AddVertex(corner, core::Vector3(normal));
    }
    // A fan around the first corner: four corners give the triangles 0 1 2 and 0 2 3. The normal
    // is rotated because AddTriangle compares it with transformed positions.
    for (uint32_t i = 2; i < corners.size(); ++i) {
        AddTriangle(first, first + i - 1, first + i, _frame.getBasis() * normal);
    }
}

void MeshBuilder::AddBox(const core::Vector3& center, const core::Vector3& size) {
    AddBlock(center, size, 0);
}

void MeshBuilder::AddBlock(const core::Vector3& center, const core::Vector3& size, float edge) {
    const btVector3 half = size / 2;
    // Leaves at least a tenth of each half size, so faces can't shrink to nothing or turn inside
    // out. A board 0.1 thick limits the edge to 0.045.
    edge = std::min({edge, half.x() * 0.9f, half.y() * 0.9f, half.z() * 0.9f});
    /// Returns a corner of the face that is perpendicular to `axis`.
    const auto corner = [&](const btVector3& signs, int axis) {
        // The corner keeps its full distance along `axis` and moves in by `edge` along the other
        // two. Each corner of the box thus yields three points, one per face, and the bevels span
        // the gaps between them.
        btVector3 inner = half - btVector3(edge, edge, edge);
        inner[axis] = half[axis];
        return core::Vector3(center + signs * inner);
    };
    for (int axis = 0; axis < 3; ++axis) {
        const int next = (axis + 1) % 3, last = (axis + 2) % 3;
        for (const float side : {-1.0f, 1.0f}) {
            btVector3 signs[4];
            for (int i = 0; i < 4; ++i) {
                signs[i][axis] = side;
                signs[i][next] = i == 1 || i == 2 ? 1.0f : -1.0f;
                signs[i][last] = i >= 2 ? 1.0f : -1.0f;
            }
            btVector3 outwards(0, 0, 0);
            outwards[axis] = side;
            const core::Vector3 corners[] = {corner(signs[0], axis), corner(signs[1], axis), corner(signs[2], axis),
                                             corner(signs[3], axis)};
            AddSide(corners, core::Vector3(outwards));
            if (edge <= 0) {
                continue;
            }
            // The two bevels of this face that run along the axis `last`.
            for (const float other : {-1.0f, 1.0f}) {
                btVector3 low, high;
                low[axis] = high[axis] = side;
                low[next] = high[next] = other;
                low[last] = -1;
                high[last] = 1;
                // Joins the edge of this face to the matching edge of the face across `next`.
                // Going only towards `next` covers each of the twelve edges once: 3 axes, 2 sides,
                // 2 neighbours.
                const core::Vector3 cut[] = {corner(low, axis), corner(high, axis), corner(high, next),
                                             corner(low, next)};
                btVector3 slope = low;
                slope[last] = 0;
                AddSide(cut, core::Vector3(slope));
            }
        }
    }
    // The bits of i select the signs of x, y and z, so 5 is the corner (1, -1, 1). A small
    // triangle closes the hole where three bevels meet.
    for (int i = 0; edge > 0 && i < 8; ++i) {
        const btVector3 signs(i & 1 ? 1 : -1, i & 2 ? 1 : -1, i & 4 ? 1 : -1);
        const core::Vector3 cut[] = {corner(signs, 0), corner(signs, 1), corner(signs, 2)};
        AddSide(cut, core::Vector3(signs));
    }
}

void MeshBuilder::AddBar(const core::Vector3& from, const core::Vector3& to, float radius, int sides) {
    const btVector3 offset = to - from;
    if (offset.fuzzyZero()) {
        return;
    }
    // The bar is built upright in a temporary frame whose y axis points from `from` to `to`. The
    // caller's frame has to be restored afterwards, or later parts would follow the bar.
    const btTransform frame = _frame;
    _frame = frame * btTransform(shortestArcQuat(btVector3(0, 1, 0), offset.normalized()), from);
    // The rings of radius 0 close both ends with discs.
    const Ring rings[] = {{0, 0}, {0, radius}, {offset.length(), radius}, {offset.length(), 0}};
    AddRevolved({}, rings, sides);
    _frame = frame;
}

// Each pair of neighbouring rings becomes a band with its own vertices, so the edge between two
// bands stays sharp while the surface is smooth around the axis.
void MeshBuilder::AddRevolved(const core::Vector3& foot, std::span<const Ring> rings, int sides) {
    for (size_t ring = 0; ring + 1 < rings.size(); ++ring) {
        const Ring& lower = rings[ring];
        const Ring& upper = rings[ring + 1];
        const float rise = upper.height - lower.height;
        // With `rise`, this gives the normal. A cylinder has out = 0 and a horizontal normal; a
        // flat bottom, from radius 0 to r at the same height, has out = -r and faces straight
        // down.
        const float out = lower.radius - upper.radius; // how much the surface faces upwards
        const float slant = std::hypot(rise, out);
        if (slant < 1e-6f) {
            continue;
        }
        const auto first = static_cast<uint32_t>(Target().vertices.size());
        for (int i = 0; i <= sides; ++i) {
            const float turn = 2 * std::numbers::pi_v<float> * static_cast<float>(i) / static_cast<float>(sides);
            const core::Vector3 away(std::cos(turn), 0, std::sin(turn));
            const core::Vector3 normal(away.x() * rise / slant, out / slant, away.z() * rise / slant);
            AddVertex(foot + away * lower.radius + core::Vector3(0, lower.height, 0), normal);
            AddVertex(foot + away * upper.radius + core::Vector3(0, upper.height, 0), normal);
        }
        for (uint32_t i = 0; i < static_cast<uint32_t>(sides); ++i) {
            const uint32_t a = first + 2 * i;
            // These normals are already rotated into the frame, as AddTriangle expects. The
            // references stay valid in this loop because AddTriangle only appends indices.
            const auto& normal = Target().vertices[a].normal;
            const auto& next = Target().vertices[a + 2].normal;
            const btVector3 outwards(normal[0] + next[0], normal[1] + next[1], normal[2] + next[2]);
            // At a radius of 0, neighbouring points coincide, and this triangle would have no
            // area. The same holds for the upper ring below.
            if (lower.radius > 0) {
                AddTriangle(a, a + 1, a + 2, outwards);
            }
            if (upper.radius > 0) {
                AddTriangle(a + 1, a + 3, a + 2, outwards);
            }
        }
    }
}

// The outline needs at least three points and may run either way round. `fromZ` may also be larger
// than `toZ`.
void MeshBuilder::AddExtruded(std::span<const core::Vector2> outline, float fromZ, float toZ) {
    core::Vector2 middle;
    for (const core::Vector2& point : outline) {
        middle = middle + point * (1.0f / static_cast<float>(outline.size()));
    }
    std::vector<core::Vector3> near, far;
    for (size_t i = 0; i < outline.size(); ++i) {
        const core::Vector2& a = outline[i];
        const core::Vector2& b = outline[(i + 1) % outline.size()];
        near.emplace_back(a.x, a.y, fromZ);
        far.emplace_back(a.x, a.y, toZ);
        const core::Vector3 side[] = {{a.x, a.y, fromZ}, {b.x, b.y, fromZ}, {b.x, b.y, toZ}, {a.x, a.y, toZ}};
        // Points from the middle to the centre of the edge, and so picks the outer one of the
        // edge's two perpendiculars. In a unit square from the origin, the edge from (0, 0) to (1,
        // 0) has out = (0, -0.5) and faces (0, -1).
        const core::Vector2 out = (a + b) * 0.5f - middle;
        const core::Vector2 along = b - a;
        const float sign = along.y * out.x - along.x * out.y < 0 ? -1.0f : 1.0f;
        AddSide(side, {along.y * sign, -along.x * sign, 0});
    }
    const float side = toZ > fromZ ? 1.0f : -1.0f;
    AddSide(near, {0, 0, -side});
    AddSide(far, {0, 0, side});
}

std::shared_ptr<const Mesh> MeshBuilder::Take(Mesh& mesh) {
    if (mesh.indices.empty()) {
        return nullptr;
    }
    // Leaves an empty mesh behind, so the builder can be used again. Frame and paint stay as they
    // are.
    return std::make_shared<const Mesh>(std::exchange(mesh, {}));
}

// Normals are rotated but not normalized again, so the frame must not scale.
void MeshBuilder::AddVertex(const core::Vector3& position, const core::Vector3& normal) {
    const btVector3 at = _frame * position;
    const btVector3 rotated = _frame.getBasis() * normal;
    Target().vertices.push_back({{at.x(), at.y(), at.z()}, {rotated.x(), rotated.y(), rotated.z()}, {}, _paint});
}

// The indices refer to the mesh that is selected now, so Paint must not be called between adding
// vertices and joining them.
void MeshBuilder::AddTriangle(uint32_t a, uint32_t b, uint32_t c, const btVector3& outwards) {
    Mesh& mesh = Target();
    const btVector3 from = PlaceOf(mesh.vertices[a]);
    if ((PlaceOf(mesh.vertices[b]) - from).cross(PlaceOf(mesh.vertices[c]) - from).dot(outwards) < 0) {
        std::swap(b, c);
    }
    mesh.indices.insert(mesh.indices.end(), {a, b, c});
}

} // namespace platform
