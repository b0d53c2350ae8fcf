#pragma once

#include "app/HeadlessGame.h"
#include "bots/roles/SniperHelper.h"
#include "core/container/Container.h"
#include "core/math/Vectors.h"
#include "core/runtime/Lifetime.h"
#include "core/time/HostClock.h"
#include "players/signals/PlayerSignals.h"
#include "weapons/WeaponSignals.h"

namespace app {

/// Keeps for each player what shows whether it plays well, or gets stuck.
class MatchTally {
public:
    MatchTally(const core::HostClock& clock, core::Container& match);

    /// Looks who has got anywhere. To be called once a second.
    void Watch();
    /// A line for each player.
    void Tell(const TellLine& tell) const;

    int32_t Deaths() const;
    int32_t StuckSeconds() const;
    /// Teams, or players where there are none, of whom somebody has killed.
    size_t SidesWithKills() const;

private:
    struct Row {
        core::Vector3 place;  // where it was last seen to arrive
        int seconds = 0;      // since then
        int stuckSeconds = 0; // in which it had been in one place for too long
        int shots = 0;        // blows too
        int hits = 0;         // the pellets that arrive together are one
        double lastHit = -1;  // game time
        int kills = 0;
        int deaths = 0;
    };

    /// It is on its perch or holds a point, and means to stay.
    bool IsAtItsPost(core::EntityId player) const;
    void OnDamage(const players::PlayerDamageSignal& signal);
    void OnDead(const players::PlayerDeadSignal& signal);

    const core::HostClock& _clock;
    core::EntitiesContext& _entities;
    const bots::ISniperAiHelper& _perches;
    core::Dictionary<core::EntityId, Row> _rows;
    core::Lifetime _subscriptions;
};

} // namespace app
