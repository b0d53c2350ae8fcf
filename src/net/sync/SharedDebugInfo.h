#pragma once

#include "core/math/Geometry.h"

#include <cstdint>
#include <optional>

namespace net {

/// Component: what the server tells testers of a player.
struct SharedDebugInfo {
    core::Ray LastBulletRay;
    std::optional<int32_t> PRGCallsCount; // draws of what all participants draw alike
    core::Vector3 HeadHitColliderPosition;
    core::Vector3 BodyHitColliderPosition;
    core::Vector3 BodyHitColliderRotation; // degrees
};

} // namespace net
