#pragma once

#include "app/HeadlessGame.h"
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

    void OnDamage(const players::PlayerDamageSignal& signal);
    void OnDead(const players::PlayerDeadSignal& signal);

    const core::HostClock& _clock;
    core::EntitiesContext& _entities;
    core::Dictionary<core::EntityId, Row> _rows;
    core::Lifetime _subscriptions;
};

} // namespace app
