/*
 * Combines the local player's ray events with the weapon, life and cooldown state. The event
 * handlers only update _hasValidTarget; Update does the sending, and only when the result differs
 * from the last one sent.
 */
#include "battle/weapons/QuickAttack.h"

namespace battle {

void QuickAttackController::Update(float deltaTime) {
    const core::EntityId self = _localPlayer.EntityId();
    if (self.IsNull() || !_isEnabled) {
        return;
    }
    if (_cooldown > 0) {
        // With 0.1 seconds left and frames of 0.04, three calls stay silent and the fourth can
        // report.
        _canHit.reset();
        _cooldown -= deltaTime;
        return;
    }
    const weapons::Weapon* weapon = _weapons.TryGet(self);
    if (!weapon || weapon->WasAiming || !IsAlive(_characters, self)) {
        return;
    }
    const bool canHit = _hasValidTarget && !_helper.IsMeleeWeaponEquipped(self);
    // An empty _canHit differs from both values, so false is reported too.
    if (_canHit != canHit) {
        _canHit = canHit;
        _bus.Fire(weapons::QuickAttackSignal{canHit});
    }
}

void QuickAttackController::OnDamageableUnderRay(core::EntityId playerId, core::EntityId damageableId, float distance) {
    if (_localPlayer.IsLocal(playerId)) {
        _hasValidTarget =
            _damageable.IsNotDeadAndIsEnemy(damageableId, playerId) && distance < _settings.QuickAttackDistance;
    }
}

void QuickAttackController::OnDamageableExitRay(core::EntityId playerId, core::EntityId) {
    // Rays of other players leave the target unchanged.
    _hasValidTarget = _hasValidTarget && !_localPlayer.IsLocal(playerId);
}

void QuickAttackController::OnPlayerDead(const players::PlayerDeadSignal& signal) {
    _hasValidTarget = _hasValidTarget && !_localPlayer.IsLocal(signal.Player.EntityId);
}

} // namespace battle
