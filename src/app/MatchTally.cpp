/*
 * Gathers statistics in `_rows`, with one row per entity, from two sources. Signals from the
 * player bus count shots, hits, kills, deaths and flights as they happen, while Watch polls the
 * living bots for what no signal reports, such as standing still or facing a wall. The two meet in
 * the hits from behind: OnDamage opens a case by setting `shooter`, and WatchTurn closes it. The
 * remaining methods only read the rows, so they can be called at any time.
 */
#include "app/MatchTally.h"

#include "bots/AiComponent.h"
#include "match/modes/CapturePoints.h"
#include "physics/PhysTransform.h"
#include "players/bodies/Body.h"
#include "players/character/Character.h"
#include "players/registry/Players.h"
#include "players/signals/PlayerSignalBus.h"

#include <fmt/format.h>
#include <set>

namespace app {

MatchTally::MatchTally(const core::HostClock& clock, core::Container& match)
    : _clock(clock),
      _entities(match.Get<core::EntitiesContext>()),
      _perches(match.Get<bots::ISniperAiHelper>()),
      _sight(match.Get<weapons::IVisionLineRayCast>()),
      _facing(match.Get<inventory::ShieldAbilityHelper>()) {
    // The handlers capture `this`, so the tally must stay at its address for as long as the
    // subscriptions last.
    auto& bus = match.Get<players::IPlayerBusSubscriber>();
    bus.Subscribe<weapons::WeaponAttackSignal>(
        _subscriptions, [this](const weapons::WeaponAttackSignal& signal) { ++_rows.GetOrAdd(signal.PlayerId).shots; });
    bus.Subscribe<players::PlayerDamageSignal>(_subscriptions,
                                               [this](const players::PlayerDamageSignal& signal) { OnDamage(signal); });
    bus.Subscribe<players::PlayerDeadSignal>(_subscriptions,
                                             [this](const players::PlayerDeadSignal& signal) { OnDead(signal); });
    bus.Subscribe<players::PlayerJetpackStateChangeSignal>(
        _subscriptions, [this](const players::PlayerJetpackStateChangeSignal& signal) { OnJetpack(signal); });
}

void MatchTally::Watch() {
    const bool isNextSecond = _clock.GameSeconds() >= _nextSecond;
    // Adds 1 or 0, so the per-second checks run at most once per frame. After a frame longer than
    // a second, the next frames make up for the checks that were missed, one each.
    _nextSecond += isNextSecond;
    for (const bots::AiComponent& bot : _entities.Values<bots::AiComponent>()) {
        Row& row = _rows.GetOrAdd(bot.EntityId);
        if (players::IsDead(players::GetCharacter(_entities, bot.EntityId))) {
            // Death drops an open case without counting it as unanswered, and the time spent dead
            // doesn't count as standing still.
            row.shooter = {};
            row.seconds = row.secondsAtWall = 0;
            continue;
        }
        // Runs in every frame, because a bot may turn towards the shooter and away again within a
        // second.
        WatchTurn(bot.EntityId, row);
        if (isNextSecond) {
            WatchSecond(bot.EntityId, row);
        }
    }
}

void MatchTally::WatchSecond(core::EntityId player, Row& row) const {
    constexpr float MinDistance = 1; // metres; bots that move less count as standing still
    constexpr int MaxIdleSeconds = 3;
    // Seconds; longer than elsewhere, because players hold a point by staying on it.
    constexpr int MaxIdleSecondsOnPoint = 6;
    constexpr int MaxWallSeconds = 1; // seconds; players often face a wall for a moment as they run past
    // Comes before the early return below, so that bots running along a wall are checked as well.
    // Three checks in a row at a wall add 2 to the mistakes, as the first one is tolerated.
    row.secondsAtWall = IsFacingWall(player) ? row.secondsAtWall + 1 : 0;
    row.mistakes.wallSeconds += row.secondsAtWall > MaxWallSeconds;

    const core::Vector3& position = _entities.Get<physics::PhysTransform>(player)->Position();
    // Compares with the place where the bot last settled, not with the previous second, so pacing
    // to and fro within a metre still counts as standing still. Snipers on their perch start over
    // each time.
    if (position.distance(row.position) > MinDistance || IsOnPerch(player)) {
        row.position = position;
        row.seconds = 0;
        return;
    }
    ++row.seconds;
    if (IsOnPoint(player)) {
        // Adds 1 for each second past the limit: after 8 seconds on a point, the 7th and 8th have
        // counted.
        row.mistakes.idleOnPoint += row.seconds > MaxIdleSecondsOnPoint;
    } else if (row.seconds > MaxIdleSeconds) {
        // A bot that stands still for 6 seconds gets 3 stuck seconds, for the 4th to the 6th, but
        // its longest time stuck is 6, since that includes the tolerated start.
        ++row.mistakes.stuckSeconds;
        if (row.seconds > row.longestStuck) {
            row.longestStuck = row.seconds;
            row.stuckAt = row.position;
            row.stuckUntil = _clock.GameSeconds();
        }
    }
}

// Decides whether the bot has reacted to the hit stored in `shooter`. The case ends without a
// mistake if the shooter is gone or dead or the bot faces them, and with one if more than two
// seconds have passed. Either way `shooter` becomes null, which lets OnDamage record the next hit
// from behind.
void MatchTally::WatchTurn(core::EntityId player, Row& row) const {
    constexpr double TimeToTurn = 2;  // seconds
    constexpr float FacingAngle = 45; // degrees
    if (row.shooter.IsNull()) {
        return;
    }
    const auto* shooter = _entities.TryGet<players::Character>(row.shooter);
    if (!shooter || players::IsDead(*shooter) || _facing.GetAngleToPlayerXZ(player, row.shooter) < FacingAngle) {
        row.shooter = {};
    } else if (_clock.GameSeconds() - row.shotAt > TimeToTurn) {
        row.shooter = {};
        ++row.mistakes.unansweredHits;
    }
}

bool MatchTally::IsOnPoint(core::EntityId player) const {
    for (const match::CapturePoint& point : _entities.Values<match::CapturePoint>()) {
        if (std::ranges::find(point.Players, player) != point.Players.end()) {
            return true;
        }
    }
    return false;
}

bool MatchTally::IsOnPerch(core::EntityId player) const {
    const auto* perch = _perches.PerchOf(player);
    // A null perch means that none is assigned to this player. The tolerance of 1.5 allows for
    // small movements around the spot.
    return perch && perch->Position().distance(_entities.Get<physics::PhysTransform>(player)->Position()) < 1.5f;
}

bool MatchTally::IsFacingWall(core::EntityId player) const {
    constexpr float Near = 1.5f; // metres
    const core::Vector3 eyes =
        _entities.Get<physics::PhysTransform>(player)->Position() + players::BodyConst::HeadOffset;
    core::Vector3 look = players::GetLookDirection(*_entities.Get<players::Body>(player));
    // Flattens the view direction, so that looking down at the floor doesn't count as facing a
    // wall. Looking straight up or down leaves a zero vector, which can't be normalized and is
    // ruled out below.
    look.setY(0);
    return look.length2() > 0 && !_sight.IsUnobstructed(eyes, eyes + look.normalized() * Near);
}

void MatchTally::OnDamage(const players::PlayerDamageSignal& signal) {
    constexpr float Behind = 90; // degrees from the victim's view direction
    const core::EntityId dealer = signal.Damage.Dealer;
    Row& attacker = _rows.GetOrAdd(dealer);
    // Stores the time of this hit and compares it with the previous one. Eight pellets that land
    // at the same game time add one hit, because only the first finds a different time. The
    // initial -1 lets a hit at time 0 count.
    if (std::exchange(attacker.lastHit, _clock.GameSeconds()) != _clock.GameSeconds()) {
        ++attacker.hits;
    }
    const core::EntityId victim = signal.TargetId;
    // Leaves out damage to oneself, dealers without a body, and victims that aren't bots.
    const bool isFight =
        dealer != victim && _entities.Has<players::Body>(dealer) && _entities.Has<bots::AiComponent>(victim);
    // While a case is open, further hits are ignored, so each counted hit from behind leads to at
    // most one unanswered hit.
    if (isFight && _rows.GetOrAdd(victim).shooter.IsNull() && _facing.GetAngleToPlayerXZ(victim, dealer) > Behind) {
        Row& row = _rows.At(victim);
        row.shooter = dealer;
        row.shotAt = _clock.GameSeconds();
        ++row.mistakes.hitsFromBehind;
    }
}

void MatchTally::OnDead(const players::PlayerDeadSignal& signal) {
    Row& row = _rows.GetOrAdd(signal.Player.EntityId);
    ++row.deaths;
    row.mistakes.deathsOfPersons += signal.Player.Type != players::EPlayerType::Bot;
    // Deaths that aren't kills count for the victim alone.
    if (signal.IsKill()) {
        ++_rows.GetOrAdd(signal.Killer.EntityId).kills;
    }
}

void MatchTally::OnJetpack(const players::PlayerJetpackStateChangeSignal& signal) {
    Row& row = _rows.GetOrAdd(signal.PlayerId);
    if (signal.State) {
        ++row.flights.count;
        row.tookOffAt = _clock.GameSeconds();
    } else if (row.tookOffAt) {
        // Clears the take-off time while reading it, so a second landing signal adds nothing.
        row.flights.seconds += _clock.GameSeconds() - *std::exchange(row.tookOffAt, std::nullopt);
    }
}

void MatchTally::Print(const PrintLine& print) const {
    print("player   kind        stuck  shots  hits  kills  deaths\n");
    for (const auto& [id, row] : _rows) {
        // Skips rows of entities that have no profile, since there is no nickname to print.
        if (const auto* profile = _entities.TryGet<players::Profile>(id)) {
            const auto* bot = _entities.TryGet<bots::AiComponent>(id);
            const std::string kind = bot ? bot->ModelId.TextId::ToText() : "";
            print(fmt::format("{:<8} {:<10}{:>5} s{:>7}{:>6}{:>7}{:>8}\n", profile->Nickname, kind,
                              row.mistakes.stuckSeconds, row.shots, row.hits, row.kills, row.deaths));
            if (row.longestStuck > 0) {
                print(fmt::format("         idle for {} s at {:.1f},{:.1f},{:.1f} until {:.0f}\n", row.longestStuck,
                                  row.stuckAt.x(), row.stuckAt.y(), row.stuckAt.z(), row.stuckUntil));
            }
        }
    }
}

int32_t MatchTally::Deaths() const {
    int32_t deaths = 0;
    for (const auto& [id, row] : _rows) {
        deaths += row.deaths;
    }
    return deaths;
}

BotMistakes MatchTally::Sum() const {
    BotMistakes sum;
    for (const auto& [id, row] : _rows) {
        for (const auto count :
             {&BotMistakes::stuckSeconds, &BotMistakes::idleOnPoint, &BotMistakes::wallSeconds,
              &BotMistakes::hitsFromBehind, &BotMistakes::unansweredHits, &BotMistakes::deathsOfPersons}) {
            sum.*count += row.mistakes.*count;
        }
    }
    return sum;
}

Flights MatchTally::AllFlights() const {
    Flights all;
    for (const auto& [id, row] : _rows) {
        all.count += row.flights.count;
        // Adds the flight still in progress up to now without ending it: 12 s of finished flights
        // and a take-off 3 s ago give 15 s.
        all.seconds += row.flights.seconds + (row.tookOffAt ? _clock.GameSeconds() - *row.tookOffAt : 0);
    }
    return all;
}

size_t MatchTally::SidesWithKills() const {
    std::set<uint32_t> players;
    std::set<game::EPlayerTeam> teams;
    for (const auto& [id, row] : _rows) {
        const auto* character = _entities.TryGet<players::Character>(id);
        if (character && row.kills > 0) {
            players.insert(id.Value);
            teams.insert(character->Team);
        }
    }
    // Players without a team mean a solo mode, where each one is a side: three of them with kills
    // give 3, although they share the single team value None. In team modes, any number of killers
    // from Alpha and Bravo gives 2.
    return teams.contains(game::EPlayerTeam::None) ? players.size() : teams.size();
}

} // namespace app
