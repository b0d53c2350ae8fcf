/*
 * Follows explosions, kills and hits through signals and rewards the owner with health or a
 * shorter cooldown. An explosion by the owner restarts the kill count and stores the explosive's
 * id, against which later hits and kills are matched. Init stores the owner and the character
 * before it subscribes, because the handlers use both; the subscriptions last until Clear.
 */
#include "players/auras/BlasterAbilityLogicController.h"

namespace players {

void BlasterAbilityLogicController::Init(core::EntityId ownerId, const Character& character,
                                         const inventory::PassiveAbilityItem& row) {
    _ownerId = ownerId;
    _character = &character;
    // The table holds factors, which become fractions here: a health factor of 1.2 gives 0.2, and
    // a cooldown factor of 0.7 gives 0.3.
    _healthRegain = row.GetParameter(ECharacterParameter::HealthRegain) - 1;
    _abilityCooldown = 1 - row.GetParameter(ECharacterParameter::AbilityCooldownMult);
    _playerBus.Subscribe<PlayerDeadSignal>(_watch, [this](const PlayerDeadSignal& signal) { OnPlayerDead(signal); });
    _playerBus.Subscribe<PlayerDamageSignal>(_watch,
                                             [this](const PlayerDamageSignal& signal) { OnDamageApplied(signal); });
    _explosionBus.Subscribe<weapons::ExplosionSignal>(
        _watch, [this](const weapons::ExplosionSignal& signal) { OnExplosion(signal); });
}

void BlasterAbilityLogicController::OnExplosion(const weapons::ExplosionSignal& signal) {
    if (signal.OwnerId == _ownerId) {
        _kills = 0;
        _explosiveId = signal.Explosive->TargetInstanceId;
    }
}

// Damage without an item is ruled out explicitly, because before the first explosion the stored id
// is None as well.
bool BlasterAbilityLogicController::IsByLatestExplosive(const DamageEntry& damage) const {
    // Compares items, because a server's instance ids differ from those on this device.
    return damage.DamageType == inventory::EDamageType::Explosive && !damage.DamageItemId.IsNone() &&
           damage.DamageItemId.TargetItemId == _explosiveId.TargetItemId;
}

void BlasterAbilityLogicController::OnPlayerDead(const PlayerDeadSignal& signal) {
    if (!signal.IsKillBy(_ownerId) || !IsByLatestExplosive(signal.Damage)) {
        return;
    }
    ++_kills;
    // With a regain of 0.2, three kills by one explosion heal 0.2 of the maximum health twice.
    // Kills still count while the owner is dead, but don't heal.
    if (_kills >= 2 && IsAlive(*_character)) {
        _characterController.AddHealth(_ownerId, _character->CurrentModel.HealthMaximum * _healthRegain);
    }
}

void BlasterAbilityLogicController::OnDamageApplied(const PlayerDamageSignal& signal) {
    constexpr double MaxSeconds = 1;
    if (signal.Damage.Dealer != _ownerId || !IsByLatestExplosive(signal.Damage)) {
        return;
    }
    const double now = _time.Realtime();
    // A late hit, or another hit on the same target, replaces the stored one and restarts the
    // window. A successful pair is used up: hits on A, B and C within a second shorten the
    // cooldown once, and C starts a new pair.
    const bool isSecond = _lastHit && now - _lastHit->Time <= MaxSeconds && _lastHit->Target != signal.TargetId;
    if (isSecond) {
        _lastHit.reset();
        _abilities.ReduceCooldown(_ownerId, _abilityCooldown);
    } else {
        _lastHit = Hit{signal.TargetId, now};
    }
}

} // namespace players
