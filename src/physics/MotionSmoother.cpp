#include "physics/MotionSmoother.h"

#include "core/math/QuaternionUtility.h"

#include <algorithm>
#include <cmath>

namespace physics {

static constexpr double MaxInterval = 0.2;

void MotionSmoother::AddSample(const PoseSample& pose, double now) {
    constexpr float MinTeleport = 1;   // metres; shorter moves are never treated as teleports
    constexpr float MaxFallSpeed = 25; // metres per second
    constexpr double Smoothing = 0.05;
    // How fast the delay may grow or shrink, in seconds per second. Meanwhile, the body appears to move more slowly or
    // faster by the same proportion.
    constexpr double MaxGrowth = 0.05;
    constexpr double MaxShrinkage = 0.02;
    // If a sample arrives this many seconds earlier than expected, the samples before it must have been held up.
    constexpr double EarlyThreshold = 0.05;
    const double lateness = now - pose.Moment;
    if (_samples.empty() || lateness < _lateness - EarlyThreshold) {
        _lateness = lateness;
    }
    if (_samples.empty() || pose.IsTeleport) {
        return RestartAt(pose);
    }
    const double passed = pose.Moment - _samples.back().Moment;
    if (passed <= 0) {
        return;
    }
    const double reach = MinTeleport + MaxFallSpeed * std::min(passed, MaxInterval);
    if (pose.Position.distance(_samples.back().Position) > reach || passed > 1) {
        return RestartAt(pose);
    }
    const double interval = std::min(passed, MaxInterval);
    _interval += (interval - _interval) * (_interval == 0 ? 1 : Smoothing);
    _lateness += std::clamp(lateness - _lateness, -MaxShrinkage * interval, MaxGrowth * interval);
    _samples.push_back(pose);
}

void MotionSmoother::RestartAt(const PoseSample& pose) {
    std::erase_if(_samples, [&](const PoseSample& sample) { return sample.Moment < pose.Moment; });
    if (_samples.empty()) {
        _samples.push_back(pose);
    }
    _position = _samples.front().Position;
    _velocity = {};
}

PoseSample MotionSmoother::NextPose(double now, float deltaTime) {
    constexpr float Stiffness = 40; // per second; from about 60, the rounding of the samples becomes visible as jitter
    const double moment = now - _lateness - _interval / 2;
    while (_samples.size() > 2 && _samples[1].Moment <= moment) {
        _samples.pop_front();
    }
    PoseSample pose = PoseAt(moment);
    // The body moves towards its target like a critically damped spring, which neither overshoots nor jerks.
    const core::Vector3 offset = _position - pose.Position;
    const core::Vector3 pull = (_velocity + offset * Stiffness) * deltaTime;
    const float kept = std::exp(-Stiffness * deltaTime);
    _velocity = (_velocity - pull * Stiffness) * kept;
    _position = pose.Position + (offset + pull) * kept;
    pose.Position = _position;
    return pose;
}

PoseSample MotionSmoother::PoseAt(double moment) const {
    // In sample intervals, counted from the older sample; extrapolates by one interval at most.
    constexpr double MaxExtrapolation = 2;
    const PoseSample& from = _samples.front();
    if (_samples.size() == 1) {
        return from;
    }
    const PoseSample& to = _samples[1];
    const auto fraction =
        static_cast<float>(std::clamp((moment - from.Moment) / (to.Moment - from.Moment), 0.0, MaxExtrapolation));
    PoseSample pose{moment, from.Position + (to.Position - from.Position) * fraction, to.Rotation};
    if (from.Rotation && to.Rotation) {
        pose.Rotation = core::QuaternionUtility::Lerp(*from.Rotation, *to.Rotation, std::min(fraction, 1.0f));
    }
    return pose;
}

} // namespace physics
