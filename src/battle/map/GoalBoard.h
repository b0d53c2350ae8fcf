#pragma once

#include "battle/players/LocalPlayer.h"
#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "match/GameModesConfig.h"
#include "match/Timers.h"
#include "match/modes/GunfightFlag.h"

namespace battle {

/// A place that the match turns on, as it stands now.
struct Goal {
    enum class Kind { Point, Flag, Bomb };

    Kind kind = Kind::Point;
    core::EntityId id; // null for the flag
    core::Vector3 place;
    char letter = 0;                                      // of a point
    core::EPlayerTeam owner = core::EPlayerTeam::None;    // of a point
    core::EPlayerTeam taker = core::EPlayerTeam::None;    // who is taking it
    core::EPlayerTeam advancer = core::EPlayerTeam::None; // whose progress it is
    float progress = 0;                                   // from 0 to 1
    bool isContested = false;
    bool isLocalPlayerThere = false;
};

/// All that one must know of now: points, the flag once it is up, and bombs that are about to go off.
class GoalBoard final : public core::Implements<core::IUpdatable> {
public:
    GoalBoard(core::EntitiesContext& entities, const ILocalPlayerProvider& localPlayer,
              const match::IDominationSettings& domination, const match::IGunfightSettings& gunfight,
              const match::ITimer& timer, const match::IGunfightFlagController* flag,
              const match::IFlagCapturingController* capturing)
        : _entities(entities),
          _localPlayer(localPlayer),
          _domination(domination),
          _gunfight(gunfight),
          _timer(timer),
          _flag(flag),
          _capturing(capturing) {}

    const std::vector<Goal>& Goals() const { return _goals; }
    void Update(float deltaTime) override;

private:
    void AddPoints();
    void AddFlag();
    void AddBombs();
    bool IsLocalPlayerAmong(const std::vector<core::EntityId>& players) const;

    core::EntitiesContext& _entities;
    const ILocalPlayerProvider& _localPlayer;
    const match::IDominationSettings& _domination;
    const match::IGunfightSettings& _gunfight;
    const match::ITimer& _timer;
    const match::IGunfightFlagController* _flag;
    const match::IFlagCapturingController* _capturing;
    std::vector<Goal> _goals;
};

} // namespace battle
