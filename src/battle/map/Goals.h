#pragma once

#include "battle/map/GoalBoard.h"
#include "battle/players/LocalPlayer.h"
#include "core/entities/EntitiesContext.h"
#include "match/MatchStatus.h"
#include "match/Timers.h"

// The goals of each mode that has some.

namespace battle {

/// The goals of points, and of the flag once it is up.
class PlaceGoals final : public core::Implements<IGoalSource> {
public:
    PlaceGoals(const match::MatchStatus& matchStatus, const ILocalPlayerProvider& localPlayer)
        : _matchStatus(matchStatus), _localPlayer(localPlayer) {}

    void AddTo(std::vector<Goal>& goals) const override;

private:
    const match::MatchStatus& _matchStatus;
    const ILocalPlayerProvider& _localPlayer;
};

/// The bombs that are about to go off.
class BombGoals final : public core::Implements<IGoalSource> {
public:
    BombGoals(core::EntitiesContext& entities, const match::ITimer& timer) : _entities(entities), _timer(timer) {}

    void AddTo(std::vector<Goal>& goals) const override;

private:
    core::EntitiesContext& _entities;
    const match::ITimer& _timer;
};

} // namespace battle
