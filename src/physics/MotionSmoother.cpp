#include "physics/MotionSmoother.h"

#include "core/math/QuaternionUtility.h"

#include <algorithm>
#include <cmath>

namespace physics {

static constexpr double MaxInterval = 0.2;

void ReplicaClock::OnSample(double moment, double now) {
    constexpr double Smoothing = 0.05;
    // How fast the delay may grow or shrink, in seconds per second. Meanwhile, bodies appear to move more slowly or
    // faster by the same proportion.
    constexpr double MaxGrowth = 0.05;
    constexpr double MaxShrinkage = 0.02;
    // If a sample arrives this many seconds earlier than expected, the samples before it must have been held up.
    constexpr double EarlyThreshold = 0.05;
    // If all samples are this late for MaxLateSeconds, the sender's clock has stood still, e.g. on a busy server.
    constexpr double LateThreshold = 0.25;
    constexpr double MaxLateSeconds = 0.3;
    const double lateness = now - moment;
    const bool isLate = lateness > _lateness + LateThreshold;
    _lateSince = isLate ? std::optional(_lateSince.value_or(now)) : std::nullopt;
    const bool hasStoodStill = isLate && now - *_lateSince > MaxLateSeconds;
    // The sender's clock may have stood still when it sent the first sample.
    const bool isFirst = _interval == 0;
    if (isFirst || hasStoodStill || lateness < _lateness - EarlyThreshold) {
        _lateness = lateness;
    }
    const double interval = std::min(moment - _newest.value_or(moment), MaxInterval);
    if (interval > 0) {
        _interval += (interval - _interval) * (isFirst ? 1 : Smoothing);
        _lateness += std::clamp(lateness - _lateness, -MaxShrinkage * interval, MaxGrowth * interval);
    }
    _newest = std::max(moment, _newest.value_or(moment));
}

void ReplicaClock::Update(double now, float deltaTime) {
    constexpr double MaxStep = 1; // seconds; a greater change means that the match has just begun or returned
    _moment = now - _lateness - _interval / 2;
    const double shown = std::min(_moment, _newest.value_or(0) + _interval); // bodies don't extrapolate any further
    if (std::abs(shown - _next.value) > MaxStep) {
        _next = {shown};
    }
    _displayed = _next.value;
    _next.MoveTowards(shown, deltaTime);
}

void MotionSmoother::AddSample(const PoseSample& pose) {
    constexpr float MinTeleport = 1;   // metres; shorter moves are never treated as teleports
    constexpr float MaxFallSpeed = 25; // metres per second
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
    _samples.push_back(pose);
}

void MotionSmoother::RestartAt(const PoseSample& pose) {
    std::erase_if(_samples, [&](const PoseSample& sample) { return sample.Moment < pose.Moment; });
    if (_samples.empty()) {
        _samples.push_back(pose);
    }
    _position = {_samples.front().Position};
    _rotation.reset();
}

PoseSample MotionSmoother::NextPose(double moment, float deltaTime) {
    while (_samples.size() > 2 && _samples[1].Moment <= moment) {
        _samples.pop_front();
    }
    PoseSample pose = PoseAt(moment);
    _position.MoveTowards(pose.Position, deltaTime);
    pose.Position = _position.value;
    if (pose.Rotation) {
        if (!_rotation) {
            _rotation = {*pose.Rotation, {0, 0, 0, 0}};
        }
        _rotation->MoveTowards(_rotation->value.nearest(*pose.Rotation), deltaTime); // q and -q are the same rotation
        pose.Rotation = _rotation->value.normalized();
    } else {
        _rotation.reset();
    }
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
