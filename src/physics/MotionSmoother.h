#pragma once

#include "core/math/Vectors.h"

#include <deque>
#include <optional>

namespace physics {

class PhysTransform;

struct PoseSample {
    double Moment = 0; // seconds of the teller's clock
    core::Vector3 Position;
    std::optional<core::Quaternion> Rotation; // nothing for a body that is turned here
};

/// Hears where somebody else has seen a body, and when. Who shows it moves it evenly.
class IReplicatedPoses {
public:
    virtual ~IReplicatedPoses() = default;
    virtual void AddSample(const PhysTransform& body, const PoseSample& pose) = 0;
    /// The place where the body is seen meanwhile; nothing for one that is simulated here.
    virtual std::optional<PoseSample> Seen(const PhysTransform& body) const = 0;
};

/// Makes an even motion of places that are rounded, and come late, by fits and starts, or never. What is seen is a
/// little past: as long as most of them take.
class MotionSmoother final {
public:
    /// Adds a place that was told at that time here. A leap begins a new way.
    void AddSample(const PoseSample& pose, double now);
    /// Gives the place where the body is seen next.
    PoseSample Follow(double now, float deltaTime);
    /// Whether a place is so far away that nobody has told of it yet.
    bool IsFarFrom(const core::Vector3& position) const;

private:
    PoseSample PoseAt(double moment) const;

    std::deque<PoseSample> _samples; // the oldest is the last one that has passed
    core::Vector3 _position;         // seen last
    core::Vector3 _velocity;
    double _lateness = 0; // of the clock here, when a place comes
    double _interval = 0; // between two places
};

} // namespace physics
