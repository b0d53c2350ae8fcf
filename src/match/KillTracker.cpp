/*
 * Turns each death into statistics: first the killer's entry is updated, then the victim's, then
 * those of the assisting players. Kills and assists also raise events, after the counters have
 * changed, so the totals in them include the current kill or assist. Damage recorded on the
 * victim's character decides who assisted and whether a single attack was enough.
 */
#include "match/KillTracker.h"

#include "core/text/Format.h"
#include "players/damage/Shots.h"

namespace match {

using core::EntityId;

std::string PlayerKillsEventArgs::ToText() const {
    return core::Format("PlayerKillsEventArgs, EntityId:{0}, PlayerId:{1}, KillStreak:{2}, TotalKills:{3}, "
                        "InstantlyKilled:{4}, MultiKills:{5}, MurderWeaponType:{6}, DamageType:{7}, IsQuickAttack:{8}",
                        PlayerId, GetPlayerId(PlayerId), KillStreak, TotalKills, InstantlyKilled, MultiKills,
                        MurderWeapon, DamageType, IsQuickAttack);
}

std::string PlayerAssistsEventArgs::ToText() const {
    return core::Format("PlayerAssistsEventArgs, PlayerId:{0}, TotalAssists:{1}, PercentDamageToLastAssists:{2}",
                        PlayerId, TotalAssists, PercentDamageToLastAssists);
}

void GameplayStatisticsPlayerTracker::OnPlayerDead(const players::PlayerDeadSignal& signal) {
    if (signal.IsKill()) {
        CountKill(signal);
    }
    // This runs for every death, so suicides also end a streak.
    if (StatisticsEntry* victim = _entries.TryGet(signal.Player.EntityId)) {
        victim->PlayerDead();
    }
    CountAssists(signal);
}

void GameplayStatisticsPlayerTracker::CountKill(const players::PlayerDeadSignal& signal) {
    constexpr double MultiKillsPeriod = 3; // seconds within which kills count as a multi-kill
    const EntityId killer = signal.Killer.EntityId;
    StatisticsEntry* entry = _entries.TryGet(killer);
    if (!entry) {
        return;
    }
    const double now = _time.Realtime();
    // Old kills must go before the new one is added, so that the count covers just this period.
    // With kills at 0, 2 and 4 seconds, the third finds the first 4 seconds old, drops it and
    // reports 2 multi-kills.
    entry->UpdateMultiKills(now, MultiKillsPeriod);
    entry->PlayerKill(now);
    const players::Character* victim = _characters.TryGet(signal.Player.EntityId);
    _onPlayerKillsUpdate({.PlayerId = killer,
                          .TotalKills = entry->Kills,
                          .KillStreak = entry->KillStreak,
                          .InstantlyKilled = victim && players::IsSingleAttack(victim->DamageApplied, _weapons),
                          .MultiKills = entry->MultiKills(),
                          .MurderWeapon = signal.Damage.DamageItemId,
                          .DamageType = signal.Damage.DamageType,
                          .IsQuickAttack = signal.Damage.IsQuickAttack});
}

void GameplayStatisticsPlayerTracker::CountAssists(const players::PlayerDeadSignal& signal) {
    constexpr double AssistsPeriod = 10; // seconds; damage dealt within this time before the death counts
    const players::Character* victim = _characters.TryGet(signal.Player.EntityId);
    if (!victim) {
        return;
    }
    const double now = _time.Realtime();
    core::Dictionary<EntityId, float> damageByPlayer;
    float total = 0;
    for (const players::DamageEntry& damage : victim->DamageApplied) {
        // Damage without a dealer is ignored completely: it counts for no player and isn't part of
        // the total. Damage exactly 10 seconds old still counts.
        if (!damage.Dealer.IsNull() && damage.Amount > 0 && now - damage.Timestamp <= AssistsPeriod) {
            damageByPlayer.GetOrAdd(damage.Dealer) += damage.Amount;
            total += damage.Amount;
        }
    }
    // The killer and the victim get no assist, but their damage stays in the total. If the killer
    // dealt 60, a helper 30 and the victim 10 to himself, the helper's share is 30 / 100 = 0.3.
    damageByPlayer.Remove(signal.Killer.EntityId);
    damageByPlayer.Remove(signal.Player.EntityId);
    for (const auto& [helper, damage] : damageByPlayer) {
        if (StatisticsEntry* entry = _entries.TryGet(helper)) {
            ++entry->Assists;
            // The total can't be 0 here, because a helper is listed only after dealing a positive
            // amount.
            _onPlayerAssistUpdate({helper, entry->Assists, damage / total});
        }
    }
}

} // namespace match
