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
    float texture[2]; // 0 0 is a texture's upper left corner, 1 1 the lower right one
    /// Multiplies the colour of who shows it. The last is the pattern in painted meshes, and a glow in plain ones.
    std::array<uint8_t, 4> paint{255, 255, 255, 0};
};

/// Triangles, clockwise as seen from outside. Shared by all that show it and never changed once shown.
struct Mesh {
    std::vector<Vertex> vertices;
    std::vector<uint32_t> indices;
    bool isOpen = false;                 // and seen from behind too
    std::shared_ptr<const Mesh> simpler; // looks the same from afar, if there is one
};

/// An upright box.
struct BoundingBox {
    core::Vector3 center;
    core::Vector3 halfSize;
};
/// Holds all of the mesh.
BoundingBox BoundingBoxOf(const Mesh& mesh);

struct BoundingSphere {
    core::Vector3 center;
    float radius = 0;
};
/// Holds all of the mesh, though it may be larger than it must.
BoundingSphere BoundingSphereOf(const Mesh& mesh);

namespace Meshes {

/// A box one unit long each way, around the origin; the same one at every call.
std::shared_ptr<const Mesh> Box();
/// A square of one unit that stands upright and is seen from both sides.
std::shared_ptr<const Mesh> Card();
/// A ball of radius 1.
std::shared_ptr<const Mesh> Sphere();
/// A capsule along y, caps included in the height.
std::shared_ptr<const Mesh> Capsule(float radius, float height);
/// Flat-shaded triangles of bare points; a texture fills a unit of them. Triangles without an area are left out.
std::shared_ptr<const Mesh> Flat(std::span<const core::Vector3> points, std::span<const int32_t> indices);

} // namespace Meshes
} // namespace platform
