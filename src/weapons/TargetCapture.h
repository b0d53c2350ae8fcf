#pragma once

#include "core/ids/Ids.h"

#include <boost/describe.hpp>

#include <vector>

// Weapons that lock on to targets.

namespace weapons {

enum class ECaptureStatus { Empty, Capturing, Captured, Problems };
BOOST_DESCRIBE_ENUM(ECaptureStatus, Empty, Capturing, Captured, Problems)

class ITargetCaptureController {
public:
    virtual ~ITargetCaptureController() = default;
    /// Whether the player holds a weapon that locks on.
    virtual bool IsSupportTargetCapturing(core::EntityId playerId) const = 0;
    /// Of such a player.
    virtual std::vector<core::EntityId> GetTargetsWithStatus(core::EntityId playerId, ECaptureStatus status) const = 0;
};

} // namespace weapons
