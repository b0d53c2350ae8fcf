#include "battle/map/Goals.h"

#include "match/modes/CapturePoints.h"
#include "match/modes/GunfightBombs.h"
#include "physics/PhysTransform.h"

#include <algorithm>

namespace battle {

using game::EPlayerTeam;

static bool IsLocalPlayerAmong(const std::vector<core::EntityId>& players, const ILocalPlayerProvider& localPlayer) {
    return std::ranges::find(players, localPlayer.EntityId()) != players.end();
}

void PointGoals::AddTo(std::vector<Goal>& goals) const {
    const float seconds = std::max(_settings.CapturePointDuration(), 0.01f);
    for (auto [id, point] : _entities.All<match::CapturePoint>()) {
        goals.push_back({.id = id,
                         .place = _entities.Get<physics::PhysTransform>(id)->Position(),
                         .letter = point.Name,
                         .owner = point.CurrentTeam,
                         .taker = point.CapturingState ? point.DominantTeam : EPlayerTeam::None,
                         .advancer = point.TimerTeam,
                         .progress = std::clamp(point.CaptureTimer / seconds, 0.0f, 1.0f),
                         .isContested = IsContested(point),
                         .isLocalPlayerThere = IsLocalPlayerAmong(point.Players, _localPlayer)});
    }
}

void FlagGoal::AddTo(std::vector<Goal>& goals) const {
    if (!_flag.IsFlagCreated()) {
        return;
    }
    const match::Dominance holders = _capturing.GetDominantTeamOnFlag();
    const EPlayerTeam taker = _capturing.CurrentCaptureTeam();
    const float share =
        _timer.CurrentTime() * holders.CaptureSpeed / std::max(_settings.CaptureTheFlagDuration(), 0.01f);
    goals.push_back({.kind = Goal::Kind::Flag,
                     .place = _flag.GetFlagPosition(),
                     .taker = taker,
                     .advancer = taker,
                     .progress = taker == EPlayerTeam::None ? 0 : std::clamp(1 - share, 0.0f, 1.0f),
                     .isContested = holders.Team == EPlayerTeam::None && !_flag.Players().empty(),
                     .isLocalPlayerThere = IsLocalPlayerAmong(_flag.Players(), _localPlayer)});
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
