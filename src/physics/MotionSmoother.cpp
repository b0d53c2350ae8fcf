#include "physics/MotionSmoother.h"

#include "core/math/QuaternionUtility.h"

#include <algorithm>
#include <cmath>

namespace physics {

static constexpr float LeastLeap = 1; // metres; shorter moves are never treated as teleports
static constexpr double LongestInterval = 0.2;

void MotionSmoother::AddSample(const PoseSample& pose, double now) {
    constexpr float FastestFall = 25; // metres per second
    constexpr double ShareOfNews = 0.05;
    // How fast the delay may grow or shrink, in seconds per second. Meanwhile, the body appears to move more slowly or
    // faster by the same proportion.
    constexpr double ToLater = 0.05;
    constexpr double ToEarlier = 0.02;
    // If a sample arrives this many seconds earlier than expected, the samples before it must have been held up.
    constexpr double Unusual = 0.05;
    const double lateness = now - pose.Moment;
    if (_samples.empty() || lateness < _lateness - Unusual) {
        _lateness = lateness;
    }
    const double passed = _samples.empty() ? 0 : pose.Moment - _samples.back().Moment;
    if (!_samples.empty() && passed <= 0) {
        return;
    }
    const double reach = LeastLeap + FastestFall * std::min(passed, LongestInterval);
    if (_samples.empty() || pose.Position.distance(_samples.back().Position) > reach || passed > 1) {
        _samples = {pose};
        _position = pose.Position;
        _velocity = {};
        return;
    }
    const double interval = std::min(passed, LongestInterval);
    _interval += (interval - _interval) * (_interval == 0 ? 1 : ShareOfNews);
    _lateness += std::clamp(lateness - _lateness, -ToEarlier * interval, ToLater * interval);
    _samples.push_back(pose);
}

PoseSample MotionSmoother::Follow(double now, float deltaTime) {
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
    constexpr double Farthest = 2; // extrapolate by no more than the distance between the last two samples
    const PoseSample& from = _samples.front();
    if (_samples.size() == 1) {
        return from;
    }
    const PoseSample& to = _samples[1];
    const auto part = static_cast<float>(std::clamp((moment - from.Moment) / (to.Moment - from.Moment), 0.0, Farthest));
    PoseSample pose{moment, from.Position + (to.Position - from.Position) * part, to.Rotation};
    if (from.Rotation && to.Rotation) {
        pose.Rotation = core::QuaternionUtility::Lerp(*from.Rotation, *to.Rotation, std::min(part, 1.0f));
    }
    return pose;
}

bool MotionSmoother::IsFarFrom(const core::Vector3& position) const {
    return _samples.empty() || _samples.back().Position.distance(position) > LeastLeap;
}

} // namespace physics
