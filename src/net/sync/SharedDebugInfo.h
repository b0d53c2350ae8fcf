#pragma once

#include "core/math/Geometry.h"

#include <cstdint>
#include <optional>

namespace net {

/// Component: debug information about a player, received from the server.
struct SharedDebugInfo {
    core::Ray LastBulletRay;
    // Number of random numbers drawn from the sequence that all participants share.
    std::optional<int32_t> PRGCallsCount;
    core::Vector3 HeadHitColliderPosition;
    core::Vector3 BodyHitColliderPosition;
    core::Vector3 BodyHitColliderRotation; // degrees
};

} // namespace net
