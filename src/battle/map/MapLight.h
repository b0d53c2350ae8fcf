#pragma once

#include "platform/drawing/DrawList.h"

#include <span>

namespace battle {

/// An axis-aligned box that blocks light.
struct Block {
    core::Vector3 low;
    core::Vector3 high;
    bool isFreeStanding = false; // casts no shadow on the ceiling
    bool isRamp = false;         // stairs or a slope to the next storey

    bool Contains(const core::Vector3& point) const {
        return point.x() > low.x() && point.y() > low.y() && point.z() > low.z() && point.x() < high.x() &&
               point.y() < high.y() && point.z() < high.z();
    }
};

struct MapLamp {
    core::Vector3 position;
    core::Vector3 light; // red, green and blue
};

/// Calculates how much light from the sky and the lamps reaches each point of the two storeys.
platform::LightMap LightOf(std::span<const Block> blocks, std::span<const MapLamp> lamps, float upperStorey);

} // namespace battle
