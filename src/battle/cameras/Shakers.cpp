#include "battle/cameras/Shakers.h"

#include "battle/sounds/WalkSoundSystem.h"
#include "physics/PhysTransform.h"
#include "players/movement/CharacterContext.h"

namespace battle {

void PlayerShootCameraShake::OnWeaponAttack(const weapons::WeaponAttackSignal& signal) {
    if (_localPlayer.IsLocal(signal.PlayerId) && signal.WeaponType != inventory::EWeaponType::Melee) {
        Shake();
    }
}

void PlayerShootCameraShake::OnProcessContacts(const std::vector<weapons::BulletContactData>& contacts) {
    const weapons::Bullet& first = contacts.front().Bullet;
    if (_localPlayer.IsLocal(first.OwnerId) && first.IsMeleeBullet) {
        Shake();
    }
}

void PlayerShootCameraShake::Shake() {
    const weapons::Weapon* weapon = _weapons.TryGet(_localPlayer.EntityId());
    if (weapon && weapon->WeaponInstance && !weapon->WeaponInstance->Shake.IsNull()) { // blades have none
        const inventory::WeaponInstance& instance = *weapon->WeaponInstance;
        _shakes.Shake(instance.Shake, weapon->WasAiming ? instance.AimingShakeMultiplier : 1, true);
    }
}

void SprintCameraShake::Update(float) {
    const auto* walk = _entities.TryGet<WalkSound>(_localPlayer.EntityId());
    const auto* context = _entities.TryGet<players::CharacterContext>(_localPlayer.EntityId());
    if (!walk || !context || walk->Steps[0] == _nextStep) {
        return;
    }
    const bool isFirst = _nextStep.IsNull();
    _nextStep = walk->Steps[0];
    if (!isFirst && context->CurrentState == players::ECharacterState::Sprint) {
        _shakes.Shake(game::ShakeId(_isLeft ? "SprintLeft" : "SprintRight"), 0, false);
        _isLeft = !_isLeft;
    }
}

void ExplosionShakeCameraHandler::OnExplosion(const weapons::ExplosionSignal& signal) {
    const shell::ExplosivesInfo* info = _explosives.Get(signal.Explosive->TargetInstanceId.TargetItemId);
    const auto* place = _entities.TryGet<physics::PhysTransform>(_localPlayer.EntityId());
    if (info && place && info->ShakeRadius > 0) {
        _shakes.Shake(info->ShakeId, signal.Position.distance(place->Position()) / info->ShakeRadius, true);
    }
}

} // namespace battle
