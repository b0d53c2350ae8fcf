#pragma once

#include "platform/drawing/Mesh.h"

namespace platform {

/// A shape between a box and an ellipsoid. Soldiers and weapons consist of these. In metres and degrees.
struct RoundedBox {
    core::Vector3 center;
    core::Vector3 size;
    float roundness = 0.5f; // 0 has sharp edges, 1 is an ellipsoid
    int fineness = 1;       // segments around each edge; 1 is a bevel
    float top = 1;          // width at the top, relative to the bottom
    core::Vector3 turn;     // pitch, yaw, roll
    float shade = 1;        // brightness, relative to the material's colour
    float wear = 0;         // how much darker its faces are than its edges
};

namespace Meshes {

/// Combines boxes into one mesh. Its simpler version has fewer segments, and leaves out tiny boxes.
std::shared_ptr<const Mesh> Of(std::span<const RoundedBox> boxes);

} // namespace Meshes
} // namespace platform
