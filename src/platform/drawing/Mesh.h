#pragma once

#include "core/math/Vectors.h"

#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

namespace platform {

struct Vertex {
    float position[3];
    float normal[3];
    float texture[2]; // 0 0 is the upper left corner of a texture, 1 1 the lower right one
    /// Multiplies the material's colour. The last byte is the pattern in patterned meshes, and the glow in plain ones.
    std::array<uint8_t, 4> paint{255, 255, 255, 0};
};

/// Triangles, clockwise as seen from outside. Several objects can share a mesh, so it must not change once it is shown.
struct Mesh {
    std::vector<Vertex> vertices;
    std::vector<uint32_t> indices;
    bool isOpen = false;                 // visible from both sides
    std::shared_ptr<const Mesh> simpler; // for distant objects; null if there is none
};

/// An axis-aligned box.
struct BoundingBox {
    core::Vector3 center;
    core::Vector3 halfSize;
};
/// Returns the smallest box around a mesh.
BoundingBox BoundingBoxOf(const Mesh& mesh);

struct BoundingSphere {
    core::Vector3 center;
    float radius = 0;
};
/// Returns a sphere around a mesh. It may be larger than necessary.
BoundingSphere BoundingSphereOf(const Mesh& mesh);

namespace Meshes {

/// Returns a unit cube around the origin, always the same mesh.
std::shared_ptr<const Mesh> Box();
/// Returns an upright unit square that is visible from both sides.
std::shared_ptr<const Mesh> Card();
/// Returns a sphere of radius 1.
std::shared_ptr<const Mesh> Sphere();
/// Returns a capsule along the y axis. Its height includes the caps.
std::shared_ptr<const Mesh> Capsule(float radius, float height);
/// Builds flat-shaded triangles from points. Textures repeat after one unit. Triangles without any area are left out.
std::shared_ptr<const Mesh> Flat(std::span<const core::Vector3> points, std::span<const int32_t> indices);

} // namespace Meshes
} // namespace platform
