#include "physics/ToldWay.h"

#include "core/math/QuaternionUtility.h"

#include <algorithm>
#include <cmath>

namespace physics {

static constexpr float LeastLeap = 1; // metres
static constexpr double LongestInterval = 0.2;

void ToldWay::Tell(const ToldPlace& place, double now) {
    constexpr float FastestFall = 25; // metres a second
    constexpr double ShareOfNews = 0.05;
    constexpr double ToLater = 0.05; // seconds in one: how much slower a body may be seen moving for it
    constexpr double ToEarlier = 0.02;
    constexpr double Unusual = 0.05; // seconds too early: what came before had been held up
    const double lateness = now - place.Moment;
    if (_places.empty() || lateness < _lateness - Unusual) {
        _lateness = lateness;
    }
    const double passed = _places.empty() ? 0 : place.Moment - _places.back().Moment;
    if (!_places.empty() && passed <= 0) {
        return;
    }
    const double reach = LeastLeap + FastestFall * std::min(passed, LongestInterval);
    if (_places.empty() || place.Position.distance(_places.back().Position) > reach || passed > 1) {
        _places = {place};
        _position = place.Position;
        _velocity = {};
        return;
    }
    const double interval = std::min(passed, LongestInterval);
    _interval += (interval - _interval) * (_interval == 0 ? 1 : ShareOfNews);
    _lateness += std::clamp(lateness - _lateness, -ToEarlier * interval, ToLater * interval);
    _places.push_back(place);
}

ToldPlace ToldWay::Follow(double now, float deltaTime) {
    constexpr float Stiffness = 40; // a second; what is rounded away there trembles here from 60 on
    const double moment = now - _lateness - _interval / 2;
    while (_places.size() > 2 && _places[1].Moment <= moment) {
        _places.pop_front();
    }
    ToldPlace place = PlaceAt(moment);
    // The body moves towards its place like a damped spring, which neither overshoots nor jerks.
    const core::Vector3 offset = _position - place.Position;
    const core::Vector3 pull = (_velocity + offset * Stiffness) * deltaTime;
    const float kept = std::exp(-Stiffness * deltaTime);
    _velocity = (_velocity - pull * Stiffness) * kept;
    _position = place.Position + (offset + pull) * kept;
    place.Position = _position;
    return place;
}

ToldPlace ToldWay::PlaceAt(double moment) const {
    constexpr double Farthest = 2; // beyond the last place, as far again as from the one before
    const ToldPlace& from = _places.front();
    if (_places.size() == 1) {
        return from;
    }
    const ToldPlace& to = _places[1];
    const auto part = static_cast<float>(std::clamp((moment - from.Moment) / (to.Moment - from.Moment), 0.0, Farthest));
    ToldPlace place{moment, from.Position + (to.Position - from.Position) * part, to.Rotation};
    if (from.Rotation && to.Rotation) {
        place.Rotation = core::QuaternionUtility::Lerp(*from.Rotation, *to.Rotation, std::min(part, 1.0f));
    }
    return place;
}

bool ToldWay::IsFarFrom(const core::Vector3& position) const {
    return _places.empty() || _places.back().Position.distance(position) > LeastLeap;
}

} // namespace physics
