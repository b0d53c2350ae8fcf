#pragma once

#include "core/math/Vectors.h"

#include <optional>

namespace inventory {

/// The ground that players can reach on foot. The loot that they drop stays there.
class IWalkableGround {
public:
    virtual ~IWalkableGround() = default;
    /// Returns how far players get who walk straight from `from` to `to`. Walls, water and edges stop them. If nobody
    /// can stand at `from`, they start from the nearest ground. Returns nullopt if the map has no navigation mesh.
    virtual std::optional<core::Vector3> Walk(const core::Vector3& from, const core::Vector3& to) = 0;
};

} // namespace inventory
