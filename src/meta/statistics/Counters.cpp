/*
 * Translates match signals into named counters for the local player and ignores signals that don't
 * involve them. Names start with the weapon or ability id's text, which lets BattleStatistics
 * group them by prefix afterwards. Three signals, for game start, fire mode and weapon changes,
 * share TimeFireMode, which keeps the stopwatches matched to what the player holds.
 */
#include "meta/statistics/Counters.h"

#include "weapons/Weapons.h"

namespace meta {

std::string BattleStatisticsKeys::FireModeOf(const std::string& weapon, weapons::EWeaponFireMode mode) {
    return core::Format("{0}.FireMode.{1}", weapon, mode);
}

void PlayerDeadStatisticsCounter::OnPlayerDead(const players::PlayerDeadSignal& signal) {
    const core::EntityId self = _localPlayer.EntityId();
    // Without a local player the id is null and could match a signal whose own ids are null.
    if (self.IsNull()) {
        return;
    }
    // Tested before the kill, so a player who kills themselves adds a death but no kill.
    if (signal.Player.EntityId == self) {
        _statistics.IncrementValue("player.Deaths", 1);
    } else if (signal.IsKillBy(self)) {
        _statistics.IncrementValue("player.Kills", 1);
        const auto* weapon = _entities.TryGet<weapons::Weapon>(self);
        if (weapon && !weapon->WeaponId.IsNull()) {
            _statistics.IncrementValue(weapon->WeaponId.ToText() + ".Kills", 1);
        }
    }
}

void PlayerShotsStatisticsCounter::OnDamageApplied(const players::PlayerDamageSignal& signal) {
    const core::EntityId self = _localPlayer.EntityId();
    if (self.IsNull()) {
        return;
    }
    const double amount = signal.Damage.Amount;
    // Damage to oneself counts as received, not as dealt.
    if (signal.TargetId == self) {
        _statistics.IncrementValue("player.DamageReceived", amount);
        _statistics.IncrementValue("player.HitsReceived", 1);
    } else if (signal.Damage.Dealer == self) {
        const inventory::ItemInstanceId& item = signal.Damage.DamageItemId;
        // "NonWeapon" doesn't begin with "Weapon.", so this damage stays out of the per-weapon
        // summary.
        const std::string name = item.IsNone() ? "NonWeapon" : item.TargetItemId.ToText();
        _statistics.IncrementValue("player.Damage", amount);
        _statistics.IncrementValue("player.Hits", 1);
        _statistics.IncrementValue(name + ".Damage", amount);
        _statistics.IncrementValue(name + ".Hits", 1);
    }
}

void PlayerShotsStatisticsCounter::OnWeaponAttack(const weapons::WeaponAttackSignal& signal) {
    if (_localPlayer.IsLocal(signal.PlayerId)) {
        _statistics.IncrementValue("player.Shots", 1);
        _statistics.IncrementValue(signal.WeaponId.TargetItemId.ToText() + ".Shots", 1);
    }
}

void PlayerShotsStatisticsCounter::OnFireModeChanged(const weapons::FireModeChangedSignal& signal) {
    if (_localPlayer.IsLocal(signal.PlayerId)) {
        TimeFireMode();
    }
}

void PlayerShotsStatisticsCounter::OnWeaponChanged(const weapons::WeaponChangedSignal& signal) {
    if (_localPlayer.IsLocal(signal.PlayerId)) {
        TimeFireMode();
    }
}

// Stops what was being timed and starts again from the weapon entity's current state. Going from
// Auto to Manual with one weapon stops both Auto stopwatches, the player's and the weapon's, and
// starts both Manual ones. The mode is read from the entity and not from the signal, so the entity
// must be updated before the signal arrives.
void PlayerShotsStatisticsCounter::TimeFireMode() {
    // The exchange empties the list first, so nothing stays listed if the player has no weapon.
    for (const std::string& name : std::exchange(_timed, {})) {
        _statistics.StopStopwatch(name);
    }
    const auto* weapon = _entities.TryGet<weapons::Weapon>(_localPlayer.EntityId());
    if (!weapon) {
        return;
    }
    const weapons::EWeaponFireMode mode = weapon->FireModeModel.FireMode;
    _timed = {BattleStatisticsKeys::FireMode + core::ToText(mode)};
    if (weapon->WeaponInstance) {
        _timed.push_back(BattleStatisticsKeys::FireModeOf(weapon->WeaponId.ToText(), mode));
    }
    for (const std::string& name : _timed) {
        _statistics.StartStopwatch(name);
    }
}

void AbilityStatisticsCounter::OnAbilityStateChanged(const inventory::AbilityStateChangedSignal& signal) {
    // Only the change to Active counts, so one use adds 1 however many other states follow.
    if (signal.State == inventory::EAbilityState::Active && _localPlayer.IsLocal(signal.OwnerId)) {
        _statistics.IncrementValue("ability." + signal.AbilityId.ToText() + ".Activations", 1);
    }
}

} // namespace meta
