#pragma once

#include "core/math/Vectors.h"

#include <cmath>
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
    /// Returns the time of the poses in the last picture, in seconds by the sender's clock.
    virtual double DisplayedMoment() const = 0;
    /// Returns the time that the bodies have reached on the sender's clock, in seconds, even if their samples are late.
    virtual double ExpectedMoment() const = 0;
};

/// A value that follows another one like a critically damped spring, which neither overshoots nor jerks.
template <class T>
struct Spring {
    T value{};
    T velocity{};

    void MoveTowards(const T& target, float deltaTime) {
        constexpr float Stiffness = 40; // per second; from about 60, rounded positions become visible as jitter
        const T offset = value - target;
        const T pull = (velocity + offset * Stiffness) * deltaTime;
        const float kept = std::exp(-Stiffness * deltaTime);
        velocity = (velocity - pull * Stiffness) * kept;
        value = target + (offset + pull) * kept;
    }
};

/// Decides which moment of a replicated match bodies move to: one slightly in the past, to allow for the usual delay of
/// the samples.
class ReplicaClock final {
public:
    /// Must be called for each sample that arrives.
    void OnSample(double moment, double now);
    /// Must be called in each frame, before the bodies move.
    void Update(double now, float deltaTime);

    double Moment() const { return _moment; }
    /// Returns the moment that the last picture shows. It is earlier, because bodies move smoothly.
    double DisplayedMoment() const { return _displayed; }

private:
    double _moment = 0;
    double _displayed = 0;
    Spring<double> _next;             // the moment that the next picture shows
    std::optional<double> _newest;    // moment of the newest sample
    std::optional<double> _lateSince; // when the first of the latest samples arrived far too late
    double _lateness = 0; // smoothed difference between the local clock and the sender's when samples arrive
    double _interval = 0; // smoothed time between two samples
};

/// Creates smooth motion from positions that are rounded and arrive late, irregularly or never.
class MotionSmoother final {
public:
    /// Adds a sample. The motion restarts there after a teleport, a gap of more than a second, or a move that is too
    /// far to be anything else. A teleport may arrive later than the samples after it.
    void AddSample(const PoseSample& pose);
    /// Moves the body towards its pose at a moment, and returns the pose to display next.
    PoseSample NextPose(double moment, float deltaTime);

private:
    void RestartAt(const PoseSample& pose);
    PoseSample PoseAt(double moment) const;

    std::deque<PoseSample> _samples; // in order of time; the displayed moment is normally between the first two
    Spring<core::Vector3> _position; // displayed last
    // Displayed last; nullopt after a teleport. Cameras that follow the body turn with it, so it must turn smoothly.
    std::optional<Spring<core::Quaternion>> _rotation;
};

} // namespace physics
