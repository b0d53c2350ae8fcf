#pragma once

#include "app/HeadlessGame.h"
#include "bots/roles/SniperHelper.h"
#include "core/container/Container.h"
#include "core/math/Vectors.h"
#include "core/runtime/Lifetime.h"
#include "core/time/HostClock.h"
#include "inventory/abilities/ShieldAbility.h"
#include "players/signals/PlayerSignals.h"
#include "weapons/Vision.h"
#include "weapons/WeaponSignals.h"

namespace app {

/// What shows whether bots play well: the less of each, the better.
struct BotMistakes {
    int32_t stuckSeconds = 0;    // in one place for too long
    int32_t idleOnPoint = 0;     // seconds of that on a point that one holds
    int32_t wallSeconds = 0;     // with the eyes on a wall
    int32_t hitsFromBehind = 0;  // by whom one did not face
    int32_t unansweredHits = 0;  // of these: who was hit had not turned in time
    int32_t deathsOfPersons = 0; // no blunder: who does nothing must be found
};

/// The flights by jetpack.
struct Flights {
    int32_t count = 0;
    double seconds = 0; // of all together
};

/// Keeps for each player what shows whether it plays well, or gets stuck.
class MatchTally {
public:
    MatchTally(const core::HostClock& clock, core::Container& match);

    /// Watches the match. To be called in every frame.
    void Watch();
    /// A line for each player.
    void Print(const PrintLine& print) const;

    int32_t Deaths() const;
    /// The blunders of all bots.
    BotMistakes Sum() const;
    Flights AllFlights() const;
    /// Teams, or players where there are none, of whom somebody has killed.
    size_t SidesWithKills() const;

private:
    struct Row {
        core::Vector3 place;   // where it was last seen to arrive
        int seconds = 0;       // since then
        int secondsAtWall = 0; // without a break
        int longest = 0;       // that it was stuck without a break, and where, and until when
        core::Vector3 stuckAt;
        double stuckUntil = 0;
        BotMistakes mistakes;
        core::EntityId shooter; // who hit it from behind, while it has yet to turn
        double shotAt = 0;      // game time
        int shots = 0;          // blows too
        int hits = 0;           // the pellets that arrive together are one
        double lastHit = -1;    // game time
        int kills = 0;
        int deaths = 0;
        Flights flights;
        std::optional<double> tookOffAt; // game time, while it flies
    };

    /// Looks who has got anywhere, and what it looks at.
    void WatchSecond(core::EntityId player, Row& row) const;
    void WatchTurn(core::EntityId player, Row& row) const;
    bool IsOnPoint(core::EntityId player) const;
    /// Whether the player is on its perch, and means to stay.
    bool IsOnPerch(core::EntityId player) const;
    bool IsFacingWall(core::EntityId player) const;
    void OnDamage(const players::PlayerDamageSignal& signal);
    void OnDead(const players::PlayerDeadSignal& signal);
    void OnJetpack(const players::PlayerJetpackStateChangeSignal& signal);

    const core::HostClock& _clock;
    core::EntitiesContext& _entities;
    const bots::ISniperAiHelper& _perches;
    const weapons::IVisionLineRayCast& _sight;
    const inventory::ShieldAbilityHelper& _facing;
    core::Dictionary<core::EntityId, Row> _rows;
    double _nextSecond = 1; // game time
    core::Lifetime _subscriptions;
};

} // namespace app
