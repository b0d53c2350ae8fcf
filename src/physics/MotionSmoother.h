#pragma once

#include "core/math/Vectors.h"

#include <deque>
#include <optional>

namespace physics {

class PhysTransform;

struct PoseSample {
    double Moment = 0; // in seconds, by the sender's clock
    core::Vector3 Position;
    std::optional<core::Quaternion> Rotation; // nullopt if the rotation is controlled on this device
    bool IsTeleport = false;                  // the body hasn't moved here from its earlier positions
};

/// Receives the poses of bodies that are simulated elsewhere, so that their views can move smoothly.
class IReplicatedPoses {
public:
    virtual ~IReplicatedPoses() = default;
    virtual void AddSample(const PhysTransform& body, const PoseSample& pose) = 0;
    /// Returns the pose at which the body is displayed, or nullopt if it is simulated here or has no view.
    virtual std::optional<PoseSample> DisplayedPose(const PhysTransform& body) const = 0;
};

/// Creates smooth motion from positions that are rounded and arrive late, irregularly or never. The body is displayed
/// slightly in the past, to allow for the usual delay of the samples.
class MotionSmoother final {
public:
    /// Adds a sample that arrived at `now`. The motion restarts there after a teleport, a gap of more than a second, or
    /// a move that is too far to be anything else. A teleport may arrive later than the samples after it.
    void AddSample(const PoseSample& pose, double now);
    /// Returns the pose to display next.
    PoseSample NextPose(double now, float deltaTime);

private:
    void RestartAt(const PoseSample& pose);
    PoseSample PoseAt(double moment) const;

    std::deque<PoseSample> _samples; // in order of time; the displayed moment is normally between the first two
    core::Vector3 _position;         // the last displayed position
    core::Vector3 _velocity;
    double _lateness = 0; // smoothed difference between the local clock and the sender's when samples arrive
    double _interval = 0; // smoothed time between two samples
};

} // namespace physics
