#include "match/modes/royale/AirplanePlanner.h"

#include "core/math/Angles.h"

#include <algorithm>
#include <numbers>

namespace match {

using core::Vector3;

std::array<AirplaneLeg, 5> CalculateStates(const AirplaneSettings& settings, float startAngle, float offsetAngle) {
    const float range = settings.RandomRange > 0 ? settings.RandomRange : 1;
    const float offset = std::fmod(std::abs(offsetAngle), 2 * range) - range;
    const float radius = std::min(settings.SelectionRadius, settings.DropZone);
    const Vector3 center(settings.Center.x(), 0, settings.Center.z());
    const auto towards = [](float radians) { return Vector3(core::trig::Cos(radians), 0, core::trig::Sin(radians)); };

    const float in = startAngle * core::RadiansPerDegree;
    const float out = in + std::numbers::pi_v<float> + offset * core::RadiansPerDegree;
    const Vector3 entry = center + towards(in) * radius;
    const Vector3 exit = center + towards(out) * radius;
    const Vector3 line = exit - entry;
    const Vector3 ahead = line.fuzzyZero() ? towards(out) : Vector3(line.normalized());

    const Vector3 height(0, settings.Height, 0);
    const Vector3 dropStart = entry - ahead * (settings.DropZone - radius) + height;
    const Vector3 dropEnd = exit + ahead * (settings.DropZone - radius) + height;
    const Vector3 begin = dropStart - ahead * settings.Approach;

    const float approachTime = std::max(settings.ApproachTime, 0.0f);
    const float dropTime = std::max(settings.DropTime, 0.0f);
    const auto speed = [](float distance, float time) { return time > 0 ? distance / time : 0; };
    using enum EAirplaneState;
    return {{{Begin, begin, ahead, 0, 0},
             {Approach, begin, ahead, speed(settings.Approach, approachTime), approachTime},
             {Drop, dropStart, ahead, speed(2 * settings.DropZone, dropTime), approachTime + dropTime},
             {Takeoff, dropEnd, ahead, speed(2 * settings.Approach, approachTime), 2 * approachTime + dropTime},
             {Dead, dropEnd + ahead * (2 * settings.Approach), ahead, 0, 0}}};
}

} // namespace match
