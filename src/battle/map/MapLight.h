#pragma once

#include "platform/drawing/DrawList.h"

#include <span>

namespace battle {

/// A block that stands upright, and lets no light through.
struct Block {
    core::Vector3 low;
    core::Vector3 high;
    bool isLoose = false; // stands about, and throws no shadow at the ceiling
    bool isWay = false;   // leads up to the next storey

    bool Holds(const core::Vector3& point) const {
        return point.x() > low.x() && point.y() > low.y() && point.z() > low.z() && point.x() < high.x() &&
               point.y() < high.y() && point.z() < high.z();
    }
};

struct MapLamp {
    core::Vector3 place;
    core::Vector3 light; // red, green and blue
};

/// Finds how much of the sky and of the lamps is seen from each place of two storeys.
platform::LightMap LightOf(std::span<const Block> blocks, std::span<const MapLamp> lamps, float upperStorey);

} // namespace battle
