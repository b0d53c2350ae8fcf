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

/// Mistakes that bots make. The fewer there are, the better the bots play.
struct BotMistakes {
    int32_t stuckSeconds = 0;   // spent in one place for too long
    int32_t idleOnPoint = 0;    // seconds spent in one place on a capture point for too long; not part of stuckSeconds
    int32_t wallSeconds = 0;    // spent looking at a wall for too long
    int32_t hitsFromBehind = 0; // taken from behind; further hits don't count while the bot still has time to turn
    int32_t unansweredHits = 0; // hits from behind after which the bot didn't turn in time
    // Deaths of human players. They aren't mistakes, but show whether bots find an idle player.
    int32_t deathsOfPersons = 0;
};

/// Flights with the jetpack.
struct Flights {
    int32_t count = 0;
    double seconds = 0; // total duration of all flights
};

/// Collects statistics about each player, to show whether bots play well or get stuck.
class MatchTally {
public:
    MatchTally(const core::HostClock& clock, core::Container& match);

    /// Updates the statistics. Call it in every frame.
    void Watch();
    /// Prints a line for each player, and a second one for players who were ever stuck.
    void Print(const PrintLine& print) const;

    int32_t Deaths() const;
    /// Returns the mistakes of all bots together.
    BotMistakes Sum() const;
    Flights AllFlights() const;
    /// Returns the number of teams with a kill, or in solo modes the number of players with a kill.
    size_t SidesWithKills() const;

private:
    struct Row {
        core::Vector3 position; // last position that the bot moved to
        int seconds = 0;        // since the bot reached `position`
        int secondsAtWall = 0;  // uninterrupted time spent looking at a wall
        int longestStuck = 0;   // longest time stuck, in seconds; the next two fields say where, and until when
        core::Vector3 stuckAt;
        double stuckUntil = 0;
        BotMistakes mistakes;
        core::EntityId shooter; // who hit the bot from behind; null once the bot has turned around or had time to
        double shotAt = 0;      // game time of the hit from behind
        int shots = 0;          // including melee attacks
        int hits = 0;           // pellets that hit together count once
        double lastHit = -1;    // game time at which the player last hit someone
        int kills = 0;
        int deaths = 0;
        Flights flights;
        std::optional<double> tookOffAt; // game time of take-off; only set during a flight
    };

    /// Counts this second if the bot has been stuck or looking at a wall for too long. Call it once a second.
    void WatchSecond(core::EntityId player, Row& row) const;
    void WatchTurn(core::EntityId player, Row& row) const;
    bool IsOnPoint(core::EntityId player) const;
    /// Whether a sniper bot is at its position, where it is supposed to stay.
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
    double _nextSecond = 1; // game time of the next call to WatchSecond
    core::Lifetime _subscriptions;
};

} // namespace app
