#include "app/MatchTally.h"

#include "bots/AiComponent.h"
#include "match/modes/CapturePoints.h"
#include "physics/PhysTransform.h"
#include "players/character/Character.h"
#include "players/registry/Players.h"
#include "players/signals/PlayerSignalBus.h"

#include <fmt/format.h>
#include <set>

namespace app {

MatchTally::MatchTally(const core::HostClock& clock, core::Container& match)
    : _clock(clock), _entities(match.Get<core::EntitiesContext>()), _perches(match.Get<bots::ISniperAiHelper>()) {
    auto& bus = match.Get<players::IPlayerBusSubscriber>();
    bus.Subscribe<weapons::WeaponAttackSignal>(
        _subscriptions, [this](const weapons::WeaponAttackSignal& signal) { ++_rows.GetOrAdd(signal.PlayerId).shots; });
    bus.Subscribe<players::PlayerDamageSignal>(_subscriptions,
                                               [this](const players::PlayerDamageSignal& signal) { OnDamage(signal); });
    bus.Subscribe<players::PlayerDeadSignal>(_subscriptions,
                                             [this](const players::PlayerDeadSignal& signal) { OnDead(signal); });
}

void MatchTally::Watch() {
    constexpr float LeastWay = 1; // metres
    constexpr int Patience = 3;   // seconds
    for (auto [id, player] : _entities.All<players::Player>()) {
        Row& row = _rows.GetOrAdd(id);
        if (IsAtItsPost(id)) {
            row.seconds = 0;
            continue;
        }
        const core::Vector3& place = _entities.Get<physics::PhysTransform>(id)->Position();
        if (place.distance(row.place) > LeastWay || players::IsDead(players::GetCharacter(_entities, id))) {
            row.place = place;
            row.seconds = 0;
        } else if (++row.seconds > Patience) {
            ++row.stuckSeconds;
        }
    }
}

bool MatchTally::IsAtItsPost(core::EntityId player) const {
    for (const match::CapturePoint& point : _entities.Values<match::CapturePoint>()) {
        if (std::ranges::find(point.Players, player) != point.Players.end()) {
            return true;
        }
    }
    const auto* perch = _perches.PerchOf(player);
    return perch && perch->Position().distance(_entities.Get<physics::PhysTransform>(player)->Position()) < 1.5f;
}

void MatchTally::OnDamage(const players::PlayerDamageSignal& signal) {
    Row& row = _rows.GetOrAdd(signal.Damage.Dealer);
    if (std::exchange(row.lastHit, _clock.GameSeconds()) != _clock.GameSeconds()) {
        ++row.hits;
    }
}

void MatchTally::OnDead(const players::PlayerDeadSignal& signal) {
    ++_rows.GetOrAdd(signal.Player.EntityId).deaths;
    ++_rows.GetOrAdd(signal.Killer.EntityId).kills;
}

void MatchTally::Tell(const TellLine& tell) const {
    tell("player   kind        stuck  shots  hits  kills  deaths\n");
    for (const auto& [id, row] : _rows) {
        if (const auto* profile = _entities.TryGet<players::Profile>(id)) {
            const auto* bot = _entities.TryGet<bots::AiComponent>(id);
            const std::string kind = bot ? bot->ModelId.TextId::ToText() : "";
            tell(fmt::format("{:<8} {:<10}{:>5} s{:>7}{:>6}{:>7}{:>8}\n", profile->Nickname, kind, row.stuckSeconds,
                             row.shots, row.hits, row.kills, row.deaths));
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

int32_t MatchTally::StuckSeconds() const {
    int32_t seconds = 0;
    for (const auto& [id, row] : _rows) {
        seconds += row.stuckSeconds;
    }
    return seconds;
}

size_t MatchTally::SidesWithKills() const {
    std::set<uint32_t> players;
    std::set<core::EPlayerTeam> teams;
    for (const auto& [id, row] : _rows) {
        const auto* character = _entities.TryGet<players::Character>(id);
        if (character && row.kills > 0) {
            players.insert(id.Value);
            teams.insert(character->Team);
        }
    }
    return teams.contains(core::EPlayerTeam::None) ? players.size() : teams.size();
}

} // namespace app
