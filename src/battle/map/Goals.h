#pragma once

#include "battle/map/GoalBoard.h"
#include "battle/players/LocalPlayer.h"
#include "core/entities/EntitiesContext.h"
#include "match/MatchStatus.h"
#include "match/Timers.h"

// Sources of objectives, for modes with capture points, a flag or bombs.

namespace battle {

/// Provides the capture points, and the flag once it has been raised.
class CaptureGoals final : public core::Implements<IGoalSource> {
public:
    CaptureGoals(const match::MatchStatus& matchStatus, const ILocalPlayerProvider& localPlayer)
        : _matchStatus(matchStatus), _localPlayer(localPlayer) {}

    void AddTo(std::vector<Goal>& goals) const override;

private:
    const match::MatchStatus& _matchStatus;
    const ILocalPlayerProvider& _localPlayer;
};

/// Provides the bombs that are about to explode.
class BombGoals final : public core::Implements<IGoalSource> {
public:
    BombGoals(core::EntitiesContext& entities, const match::ITimer& timer) : _entities(entities), _timer(timer) {}

    void AddTo(std::vector<Goal>& goals) const override;

private:
    core::EntitiesContext& _entities;
    const match::ITimer& _timer;
};

} // namespace battle
