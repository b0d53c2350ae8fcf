#pragma once

#include "battle/map/GoalBoard.h"
#include "battle/players/LocalPlayer.h"
#include "core/entities/EntitiesContext.h"
#include "match/GameModesConfig.h"
#include "match/Timers.h"
#include "match/modes/GunfightFlag.h"

// The goals of each mode that has some.

namespace battle {

class PointGoals final : public core::Implements<IGoalSource> {
public:
    PointGoals(core::EntitiesContext& entities, const ILocalPlayerProvider& localPlayer,
               const match::IDominationSettings& settings)
        : _entities(entities), _localPlayer(localPlayer), _settings(settings) {}

    void AddTo(std::vector<Goal>& goals) const override;

private:
    core::EntitiesContext& _entities;
    const ILocalPlayerProvider& _localPlayer;
    const match::IDominationSettings& _settings;
};

/// Once the flag is up.
class FlagGoal final : public core::Implements<IGoalSource> {
public:
    FlagGoal(const ILocalPlayerProvider& localPlayer, const match::IGunfightSettings& settings,
             const match::ITimer& timer, const match::IGunfightFlagController& flag,
             const match::IFlagCapturingController& capturing)
        : _localPlayer(localPlayer), _settings(settings), _timer(timer), _flag(flag), _capturing(capturing) {}

    void AddTo(std::vector<Goal>& goals) const override;

private:
    const ILocalPlayerProvider& _localPlayer;
    const match::IGunfightSettings& _settings;
    const match::ITimer& _timer;
    const match::IGunfightFlagController& _flag;
    const match::IFlagCapturingController& _capturing;
};

/// Those that are about to go off.
class BombGoals final : public core::Implements<IGoalSource> {
public:
    BombGoals(core::EntitiesContext& entities, const match::ITimer& timer) : _entities(entities), _timer(timer) {}

    void AddTo(std::vector<Goal>& goals) const override;

private:
    core::EntitiesContext& _entities;
    const match::ITimer& _timer;
};

} // namespace battle
