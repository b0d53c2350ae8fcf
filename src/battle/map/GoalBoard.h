#pragma once

#include "battle/players/LocalPlayer.h"
#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "match/GameModesConfig.h"
#include "match/Timers.h"
#include "match/modes/GunfightFlag.h"

namespace battle {

/// A place that teams fight for, as it stands now.
struct Goal {
    core::EntityId id; // null for the flag
    core::Vector3 place;
    char letter = 0;                                      // the flag has none
    core::EPlayerTeam owner = core::EPlayerTeam::None;    // the flag has none
    core::EPlayerTeam taker = core::EPlayerTeam::None;    // who is taking it
    core::EPlayerTeam advancer = core::EPlayerTeam::None; // whose progress it is
    float progress = 0;                                   // from 0 to 1
    bool isContested = false;
    bool isLocalPlayerThere = false;

    bool IsFlag() const { return letter == 0; }
};

/// All that is fought for: points, or the flag once it is up.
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
    Goal TheFlag() const;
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
