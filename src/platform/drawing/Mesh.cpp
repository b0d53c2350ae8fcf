/*
 * Computes bounds of meshes and generates the basic shapes. Flat and the box pass their triangles
 * through AddFlatTriangle, which derives normals and texture coordinates from the corners, while
 * Capsule computes shared vertices with smooth normals directly. Card is built from Flat, and
 * Sphere from Capsule. Box, Card and Sphere keep their result in a static, so their callers share
 * one mesh; Capsule and Flat build a new one on each call.
 */
#include "platform/drawing/Mesh.h"

#include <cmath>
#include <numbers>

namespace platform {

BoundingBox BoundingBoxOf(const Mesh& mesh) {
    if (mesh.vertices.empty()) {
        return {};
    }
    // Starting from an inverted infinite box lets the first vertex set both limits. An empty mesh
    // has to return earlier, or these infinities would end up in the result.
    btVector3 low(INFINITY, INFINITY, INFINITY), high = -low;
    for (const Vertex& vertex : mesh.vertices) {
        const btVector3 point(vertex.position[0], vertex.position[1], vertex.position[2]);
        low.setMin(point);
        high.setMax(point);
    }
    return {(low + high) / 2, (high - low) / 2};
}

BoundingSphere BoundingSphereOf(const Mesh& mesh) {
    const BoundingBox extent = BoundingBoxOf(mesh);
    // Half the diagonal reaches the corners of the box. A unit cube gets 0.87, and the sphere of
    // radius 1 gets 1.73.
    return {extent.center, extent.halfSize.length()};
}

namespace Meshes {

namespace {

/// Returns texture coordinates that show a texture upright on each side, as seen from outside.
core::Vector2 TextureAt(const btVector3& point, const btVector3& normal) {
    // Projects the point along the normal's dominant axis. With normal +x, the point (0.5, 0.5,
    // -0.5) becomes (-0.5, -0.5), and the shift by a half makes that 0 0, the upper left corner.
    const int axis = normal.absolute().maxAxis();
    const float side = normal[axis] > 0 ? 1.0f : -1.0f;
    const core::Vector2 position = axis == 0   ? core::Vector2{side * point.z(), -point.y()}
                                   : axis == 1 ? core::Vector2{point.x(), -point.z()}
                                               : core::Vector2{-side * point.x(), -point.y()};
    return position + core::Vector2{0.5f, 0.5f};
}

// Gives each triangle three vertices of its own, so that neighbours don't share normals and edges
// stay sharp. The normal follows from the order of the corners, so callers must pass them
// clockwise as seen from outside.
void AddFlatTriangle(Mesh& mesh, const btVector3& a, const btVector3& b, const btVector3& c) {
    btVector3 normal = (b - a).cross(c - a);
    if (normal.length2() < 1e-12f) {
        return;
    }
    normal.normalize();
    for (const btVector3& point : {a, b, c}) {
        mesh.indices.push_back(static_cast<uint32_t>(mesh.vertices.size()));
        const core::Vector2 texture = TextureAt(point, normal);
        mesh.vertices.push_back(
            {{point.x(), point.y(), point.z()}, {normal.x(), normal.y(), normal.z()}, {texture.x, texture.y}});
    }
}

Mesh MakeBox() {
    Mesh mesh;
    for (int axis = 0; axis < 3; ++axis) {
        for (const float side : {-0.5f, 0.5f}) {
            btVector3 center(0, 0, 0), u(0, 0, 0), v(0, 0, 0);
            center[axis] = side;
            u[(axis + 1) % 3] = 0.5f;
            // The sign of `side` in v turns u × v around along with the face, so both faces of an
            // axis point outwards.
            v[(axis + 2) % 3] = side;
            AddFlatTriangle(mesh, center - u - v, center + u - v, center + u + v);
            AddFlatTriangle(mesh, center - u - v, center + u + v, center - u + v);
        }
    }
    return mesh;
}

} // namespace

std::shared_ptr<const Mesh> Box() {
    static const auto box = std::make_shared<const Mesh>(MakeBox());
    return box;
}

std::shared_ptr<const Mesh> Card() {
    static const core::Vector3 Corners[] = {{-0.5f, -0.5f, 0}, {-0.5f, 0.5f, 0}, {0.5f, 0.5f, 0}, {0.5f, -0.5f, 0}};
    static constexpr int32_t Indices[] = {0, 1, 2, 0, 2, 3};
    static const auto card = [] {
        // Flat returns a constant mesh, so the flag is set on a copy.
        Mesh mesh = *Flat(Corners, Indices);
        mesh.isOpen = true;
        return std::make_shared<const Mesh>(std::move(mesh));
    }();
    return card;
}

std::shared_ptr<const Mesh> Sphere() {
    static const auto sphere = Capsule(1, 2);
    return sphere;
}

std::shared_ptr<const Mesh> Capsule(float radius, float height) {
    constexpr int Around = 24;
    constexpr int CapRings = 8; // from the pole to the equator
    // If the height is less than twice the radius, this is 0 and the result is a full sphere,
    // higher than requested.
    const float straight = std::max(0.0f, height / 2 - radius);
    Mesh mesh;
    for (int ring = 0; ring <= 2 * CapRings + 1; ++ring) {
        const bool isUpper = ring > CapRings;
        // The equator occurs twice, as rings 8 and 9, both at latitude 0. The lower one moves down
        // and the upper one up, and the band between them is the straight part.
        const float latitude = (ring - (isUpper ? 1 : 0) - CapRings) * std::numbers::pi_v<float> / (2 * CapRings);
        // The last column repeats the first one's positions, because the texture coordinate is 0
        // on one side of the seam and 1 on the other.
        for (int i = 0; i <= Around; ++i) {
            const float longitude = 2 * std::numbers::pi_v<float> * i / Around;
            const float x = std::cos(latitude) * std::cos(longitude);
            const float y = std::sin(latitude);
            const float z = std::cos(latitude) * std::sin(longitude);
            mesh.vertices.push_back(
                {{x * radius, y * radius + (isUpper ? straight : -straight), z * radius},
                 {x, y, z},
                 {static_cast<float>(i) / Around, 1 - static_cast<float>(ring) / (2 * CapRings + 1)}});
        }
    }
    for (uint32_t ring = 0; ring <= 2 * CapRings; ++ring) {
        for (uint32_t i = 0; i < Around; ++i) {
            const uint32_t a = ring * (Around + 1) + i;
            const uint32_t above = a + Around + 1;
            mesh.indices.insert(mesh.indices.end(), {a, above + 1, a + 1, a, above, above + 1});
        }
    }
    return std::make_shared<const Mesh>(std::move(mesh));
}

std::shared_ptr<const Mesh> Flat(std::span<const core::Vector3> points, std::span<const int32_t> indices) {
    Mesh mesh;
    // One or two indices left over at the end are ignored. The others must be valid positions in
    // `points`.
    for (size_t i = 0; i + 2 < indices.size(); i += 3) {
        AddFlatTriangle(mesh, points[indices[i]], points[indices[i + 1]], points[indices[i + 2]]);
    }
    return std::make_shared<const Mesh>(std::move(mesh));
}

} // namespace Meshes
} // namespace platform
