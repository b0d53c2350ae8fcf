#pragma once

#include "platform/drawing/Mesh.h"

namespace platform {

/// A body between a box and an egg, as toys are made of. Metres and degrees.
struct RoundedBox {
    core::Vector3 center;
    core::Vector3 size;
    float roundness = 0.5f; // 0 has sharp edges, 1 is an egg
    int fineness = 1;       // steps around each edge; 1 cuts it off
    float top = 1;          // how wide it is above, measured by its width below
    core::Vector3 turn;     // pitch, yaw, roll
    float shade = 1;        // the share of its colour's light
    float wear = 0;         // how much darker its faces are than its edges
};

namespace Meshes {

/// All of them as one mesh, each closed. From afar it is drawn with fewer steps, and without what is tiny.
std::shared_ptr<const Mesh> Of(std::span<const RoundedBox> boxes);

} // namespace Meshes
} // namespace platform
