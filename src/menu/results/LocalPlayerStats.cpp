/*
 * Gathers the local player's stats for a match from damage and death signals. Damage, headshots,
 * the best series and the farthest kill go into the data of `MatchEarnings`, while `Get` adds
 * kills and assists from the match status. Once `_isOver` is set, further signals change nothing.
 * `Quests` compares the current quest progress with the values noted in the constructor.
 */
#include "menu/results/LocalPlayerStats.h"

#include "physics/PhysTransform.h"
#include "players/character/Character.h"
#include "players/damage/Shots.h"

#include <cmath>

namespace menu {

LocalPlayerStats::LocalPlayerStats(const players::ILocalPlayerProvider& localPlayer,
                                   const match::MatchStatus& matchStatus, const core::EntitiesContext& entities,
                                   const inventory::IWeaponInstancesDatabase& weapons,
                                   const meta::QuestEntityController& quests, meta::MatchEarnings& earnings)
    : _localPlayer(localPlayer),
      _matchStatus(matchStatus),
      _entities(entities),
      _weapons(weapons),
      _quests(quests),
      _earnings(earnings) {
    // This has to run before the match moves any quest, because `Quests` treats every increase
    // over these values as progress from the match.
    for (const auto& quest : quests.All()) {
        _progressBefore[quest->QuestModel.Id] = quest->Progress();
    }
}

static bool IsHeadshot(const players::DamageEntry& damage) {
    return damage.DamageType == inventory::EDamageType::Ballistic && damage.Limb == physics::EBodyLimb::Head;
}

void LocalPlayerStats::OnDamageApplied(const players::PlayerDamageSignal& signal) {
    // Damage that the local player does to themselves doesn't count.
    if (!_isOver && _localPlayer.IsLocal(signal.Damage.Dealer) && !_localPlayer.IsLocal(signal.TargetId)) {
        meta::UnpaidEarnings& stats = _earnings.Data();
        // Each hit is rounded by itself, so three hits of 10.4 add 30, not 31.
        stats.Damage += static_cast<int32_t>(std::lround(signal.Damage.Amount));
        // Adds 1 at most once per shot. If three pellets of one shot hit the head, the first finds
        // only itself in `DamageApplied` and counts; the other two find an earlier one and don't.
        stats.Headshots += IsHeadshot(signal.Damage) && !HasPelletInHead(signal);
    }
}

// Without a character for the target this returns false, so the headshot is counted.
bool LocalPlayerStats::HasPelletInHead(const players::PlayerDamageSignal& signal) const {
    const auto* target = _entities.TryGet<players::Character>(signal.TargetId);
    return target && std::ranges::count_if(target->DamageApplied, [&](const players::DamageEntry& damage) {
                         return IsHeadshot(damage) && IsSameShot(damage, signal.Damage, _weapons);
                     }) > 1; // `DamageApplied` already includes the signal's own damage
}

void LocalPlayerStats::OnPlayerDead(const players::PlayerDeadSignal& signal) {
    if (_isOver) {
        return;
    }
    if (_localPlayer.IsLocal(signal.Player.EntityId)) {
        // Only the current series ends here; `BestSeries` keeps its value. Two kills, a death and
        // one more kill leave it at 2.
        _series = 0;
    } else if (signal.IsKillBy(_localPlayer.EntityId())) {
        meta::UnpaidEarnings& stats = _earnings.Data();
        stats.BestSeries = std::max(stats.BestSeries, ++_series);
        const auto* own = _entities.TryGet<physics::PhysTransform>(signal.Killer.EntityId);
        const auto* other = _entities.TryGet<physics::PhysTransform>(signal.Player.EntityId);
        // Without both positions the distance is left out, but the kill still counts for the
        // series.
        if (own && other) {
            const float metres = own->Position().distance(other->Position());
            stats.FarthestKill = std::max(stats.FarthestKill, static_cast<int32_t>(std::lround(metres)));
        }
        // Also saves the damage and headshots added since the last save, as `OnDamageApplied`
        // doesn't save by itself.
        _earnings.Save();
    }
}

LocalPlayerStats::Summary LocalPlayerStats::Get() const {
    const match::PlayerStatus own = _matchStatus.Of(_localPlayer.EntityId());
    const meta::UnpaidEarnings& stats = _earnings.Data();
    return {.Kills = own.Kills,
            .BestSeries = stats.BestSeries,
            .Damage = stats.Damage,
            .FarthestKill = stats.FarthestKill,
            .Headshots = stats.Headshots,
            .Assists = own.Assists};
}

meta::QuestEntities LocalPlayerStats::Quests() const {
    using enum meta::EQuestGiverKind;
    meta::QuestEntities quests = _quests.GetQuestEntities(_quests.IsRookieQuestsCompleted() ? Daily : Rookie);
    std::ranges::stable_sort(quests, {}, [this](const auto& quest) {
        // A quest that wasn't there at the start counts from 0.
        const auto before = _progressBefore.find(quest->QuestModel.Id);
        const bool hasMoved = quest->Progress() > (before == _progressBefore.end() ? 0 : before->second);
        // False sorts before true, so quests that moved come first, the completed ones ahead of
        // the rest. Among those that didn't move it is the other way round: completed ones go
        // last, because there is nothing left to do in them. `Index` decides between equals.
        return std::tuple(!hasMoved, quest->IsCompleted() != hasMoved, quest->Index);
    });
    return quests;
}

} // namespace menu
