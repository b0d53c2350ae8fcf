#pragma once

#include "core/math/Vectors.h"

namespace bots {

/// Component: how a bot aims.
struct AiAiming {
    core::Vector3 AimLookOffset; // correction of the look, in degrees: x pitch, y yaw
};

} // namespace bots
