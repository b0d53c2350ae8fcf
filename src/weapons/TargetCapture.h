#pragma once

#include "core/collections/Dictionary.h"
#include "core/ids/Ids.h"

#include <boost/describe.hpp>

#include <memory>
#include <vector>

namespace physics {
class PhysTransform;
}
namespace players {
class IPlayerBusSubscriber;
}

// Weapons that lock on to targets.

namespace weapons {

enum class ECaptureStatus {
    Empty,
    Capturing,
    Captured,
    Problems // in the aiming cone, but there is no round left for it
};
BOOST_DESCRIBE_ENUM(ECaptureStatus, Empty, Capturing, Captured, Problems)

struct TargetInfo {
    core::EntityId PlayerId;
    float CapturingTime = 0; // seconds since capturing began; 0 unless it is in progress
    ECaptureStatus Status = ECaptureStatus::Empty;
    std::shared_ptr<physics::PhysTransform> Transform; // null unless the target is captured
};

/// Component: the targets of a player whose weapon can lock on.
struct TargetCaptureData {
    core::Dictionary<core::EntityId, TargetInfo> Targets;
};

class ITargetCaptureController {
public:
    virtual ~ITargetCaptureController() = default;
    /// Whether the player holds a weapon that can lock on.
    virtual bool IsSupportTargetCapturing(core::EntityId playerId) const = 0;
    virtual std::vector<TargetInfo> GetTargets(core::EntityId playerId) const = 0;
    virtual std::vector<core::EntityId> GetTargetsWithStatus(core::EntityId playerId, ECaptureStatus status) const = 0;
    /// Returns the progress of a capture, from 0 to 1. It is 0 again once the target is captured.
    virtual float GetCapturingProgress(core::EntityId playerId, core::EntityId targetId) const = 0;
    virtual void ResetCapturingProgress(core::EntityId playerId, core::EntityId targetId) = 0;
    virtual ECaptureStatus GetStatus(core::EntityId playerId, core::EntityId targetId) const = 0;
    virtual void SetTargetInAim(core::EntityId playerId, core::EntityId targetId, bool isTargetInAim) = 0;
    virtual void ClearTargets(core::EntityId playerId) = 0;
};

struct TargetCaptureStatusChangedSignal {
    using Subscriber = players::IPlayerBusSubscriber;

    core::EntityId PlayerId; // the player who captures the target
    core::EntityId TargetId;
    ECaptureStatus Status = ECaptureStatus::Empty;
};

class ITargetCaptureStatusChangedListener {
public:
    virtual ~ITargetCaptureStatusChangedListener() = default;
    virtual void OnTargetCaptureStatusChanged(const TargetCaptureStatusChangedSignal& signal) = 0;
};

} // namespace weapons
