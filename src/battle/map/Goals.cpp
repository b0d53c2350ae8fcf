/*
 * Turns match state into goals for the board. Both sources append to the list they are given and
 * leave clearing it to the caller. They keep nothing between calls, so each call reflects the
 * state at that moment.
 */
#include "battle/map/Goals.h"

#include "match/modes/GunfightBombs.h"
#include "physics/PhysTransform.h"

#include <algorithm>

namespace battle {

void CaptureGoals::AddTo(std::vector<Goal>& goals) const {
    for (const match::ObjectiveStatus& status : _matchStatus.Places) {
        // A null id is what marks the flag, since capture points are entities of their own.
        goals.push_back({.kind = status.Id.IsNull() ? Goal::Kind::Flag : Goal::Kind::Point,
                         .id = status.Id,
                         .position = status.Position,
                         .letter = status.Letter,
                         .owner = status.Owner,
                         .taker = status.Taker,
                         .advancer = status.Advancer,
                         .progress = status.Progress,
                         .isContested = status.IsContested,
                         .isLocalPlayerThere = std::ranges::count(status.Players, _localPlayer.EntityId()) > 0});
    }
}

void BombGoals::AddTo(std::vector<Goal>& goals) const {
    constexpr float WarningSeconds = 10;
    // Lets through times from 0 up to and including 10 seconds. A negative time adds no bombs.
    if (_timer.IntegerTime() < 0 || _timer.CurrentTime() > WarningSeconds) {
        return;
    }
    for (auto [id, bomb] : _entities.All<match::Bomb>()) {
        if (bomb.IsPutted) {
            goals.push_back({.kind = Goal::Kind::Bomb,
                             .id = id,
                             .position = _entities.Get<physics::PhysTransform>(id)->Position()});
        }
    }
}

} // namespace battle
