#include "battle/map/Goals.h"

#include "match/modes/GunfightBombs.h"
#include "physics/PhysTransform.h"

#include <algorithm>

namespace battle {

void PlaceGoals::AddTo(std::vector<Goal>& goals) const {
    for (const match::ObjectiveStatus& place : _matchStatus.Places) {
        goals.push_back({.kind = place.Id.IsNull() ? Goal::Kind::Flag : Goal::Kind::Point,
                         .id = place.Id,
                         .place = place.Position,
                         .letter = place.Letter,
                         .owner = place.Owner,
                         .taker = place.Taker,
                         .advancer = place.Advancer,
                         .progress = place.Progress,
                         .isContested = place.IsContested,
                         .isLocalPlayerThere = std::ranges::count(place.Players, _localPlayer.EntityId()) > 0});
    }
}

void BombGoals::AddTo(std::vector<Goal>& goals) const {
    constexpr float WarningSeconds = 10;
    if (_timer.IntegerTime() < 0 || _timer.CurrentTime() > WarningSeconds) {
        return;
    }
    for (auto [id, bomb] : _entities.All<match::Bomb>()) {
        if (bomb.IsPutted) {
            goals.push_back(
                {.kind = Goal::Kind::Bomb, .id = id, .place = _entities.Get<physics::PhysTransform>(id)->Position()});
        }
    }
}

} // namespace battle
