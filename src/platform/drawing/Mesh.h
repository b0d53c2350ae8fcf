#pragma once

#include "core/math/Vectors.h"

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

namespace platform {

struct Vertex {
    float position[3];
    float normal[3];
};

/// Triangles, clockwise as seen from outside. Shared by all that show it and never changed once shown.
struct Mesh {
    std::vector<Vertex> vertices;
    std::vector<uint32_t> indices;
};

namespace Meshes {

/// One unit long each way, around the origin; the same one at every call.
std::shared_ptr<const Mesh> Box();
/// Radius 1.
std::shared_ptr<const Mesh> Sphere();
/// Along y, caps included in the height.
std::shared_ptr<const Mesh> Capsule(float radius, float height);
/// Flat-shaded triangles of bare points. Triangles without an area are left out.
std::shared_ptr<const Mesh> Flat(std::span<const core::Vector3> points, std::span<const int32_t> indices);

} // namespace Meshes
} // namespace platform
