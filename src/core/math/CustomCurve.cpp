/*
 * Evaluates a curve made of cubic segments between sorted keys. `Evaluate` wraps a time outside
 * the keys back into their range, finds the surrounding pair by binary search and blends it in
 * `Interpolate`. `Lines` and `EaseInOut` only prepare keys; the constructor rejects an empty list
 * for both.
 */
#include "core/math/CustomCurve.h"

#include "core/Errors.h"

#include <algorithm>
#include <cmath>

namespace core {

static float Repeat(float value, float length) {
    // Rounding down instead of towards zero keeps negative values in range: -1 with length 4 gives
    // 3.
    return value - std::floor(value / length) * length;
}

static float PingPong(float value, float length) {
    return length - std::abs(Repeat(value, 2 * length) - length);
}

static float Interpolate(const CustomCurve::KeyFrame& from, const CustomCurve::KeyFrame& to, float time) {
    const float duration = to.Time - from.Time;
    // Tangents are slopes per unit of time, but the polynomial runs over u from 0 to 1, so they
    // are scaled by the duration.
    const float fromSlope = from.OutTangent * duration;
    const float toSlope = to.InTangent * duration;
    if (std::isinf(fromSlope) || std::isinf(toSlope)) {
        return from.Value;
    }
    const float u = (time - from.Time) / duration;
    const float u2 = u * u;
    const float u3 = u * u2;
    // The two value weights add up to 1. With flat tangents, values 0 and 1 give 0.15625 at u =
    // 0.25.
    const float fromValueWeight = ((u3 + u3) - u2 * 3) + 1;
    const float fromSlopeWeight = u + (u3 - (u2 + u2));
    const float toValueWeight = u2 * 3 - (u3 + u3);
    const float toSlopeWeight = u3 - u2;
    return to.Value * toValueWeight +
           (toSlope * toSlopeWeight + (fromSlope * fromSlopeWeight + from.Value * fromValueWeight));
}

CustomCurve::CustomCurve(std::vector<KeyFrame> keyFrames, WrapMode preWrapMode, WrapMode postWrapMode)
    : _preWrapMode(preWrapMode), _postWrapMode(postWrapMode), _buffer(std::move(keyFrames)) {
    if (_buffer.empty()) {
        throw ArgumentError("A curve needs at least one key.", "keyFrames");
    }
    _startTime = _buffer.front().Time;
    _endTime = _buffer.back().Time;
}

CustomCurve CustomCurve::EaseInOut(float timeStart, float valueStart, float timeEnd, float valueEnd) {
    return CustomCurve({{timeStart, valueStart}, {timeEnd, valueEnd}});
}

CustomCurve CustomCurve::Lines(const std::vector<std::pair<float, float>>& keys) {
    std::vector<KeyFrame> frames;
    for (const auto& [time, value] : keys) {
        frames.push_back({time, value});
    }
    for (size_t i = 1; i < frames.size(); ++i) {
        KeyFrame& from = frames[i - 1];
        // Equal slopes at both ends reduce the cubic to a straight line: keys (0, 0) and (2, 6)
        // both get 3.
        from.OutTangent = frames[i].InTangent = (frames[i].Value - from.Value) / (frames[i].Time - from.Time);
    }
    return CustomCurve(std::move(frames));
}

float CustomCurve::WrapTime(float time, WrapMode mode) const {
    switch (mode) {
    case WrapMode::PingPong:
        return _startTime + PingPong(time - _startTime, Duration());
    case WrapMode::Loop:
        // The end time itself wraps to the start. The clamp catches rounding that would leave the
        // range.
        return _startTime + std::clamp(Repeat(time - _startTime, Duration()), 0.0f, Duration());
    default:
        return std::clamp(time, _startTime, _endTime);
    }
}

float CustomCurve::Evaluate(float time) const {
    // A single key has no segment, and its duration of zero can't be divided by.
    if (_buffer.size() == 1) {
        return _buffer.front().Value;
    }
    if (time < _startTime) {
        time = WrapTime(time, _preWrapMode);
    } else if (time >= _endTime) {
        time = WrapTime(time, _postWrapMode);
    }
    size_t low = 0;
    size_t high = _buffer.size() - 1;
    // Key `low` stays at or before the time. For times 0, 1, 2, 3 and time 2.5, `low` moves to 1,
    // then 2.
    while (high - low > 1) {
        const size_t middle = low + (high - low) / 2;
        (_buffer[middle].Time > time ? high : low) = middle;
    }
    return Interpolate(_buffer[low], _buffer[high], time);
}

} // namespace core
