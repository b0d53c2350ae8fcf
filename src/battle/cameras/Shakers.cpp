#include "battle/cameras/Shakers.h"

#include "battle/players/BodyView.h"
#include "battle/sounds/WalkSoundSystem.h"
#include "physics/PhysTransform.h"

#include <cmath>
#include <numbers>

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
    // Some weapons don't shake the view.
    if (weapon && weapon->WeaponInstance && !weapon->WeaponInstance->Shake.IsNull()) {
        const inventory::WeaponInstance& instance = *weapon->WeaponInstance;
        _shakes.Shake(instance.Shake, weapon->WasAiming ? instance.AimingShakeMultiplier : 1, true);
    }
}

void StepCameraShake::Update(float deltaTime) {
    constexpr float Rise = 0.018f; // metres
    constexpr float Lean = 0.011f;
    constexpr float FadeSeconds = 0.12f;
    const auto* view = _entities.TryGet<BodyView>(_localPlayer.EntityId());
    const auto* walk = _entities.TryGet<WalkSound>(_localPlayer.EntityId());
    const auto* context = _entities.TryGet<players::CharacterContext>(_localPlayer.EntityId());
    if (!view || !view->BodyObject || !walk || !context) {
        return;
    }
    if (walk->Steps[0] != _nextStep) {
        _nextStep = walk->Steps[0];
        Step(*context);
    }
    _share = std::lerp(StepStrength(*context), _share, std::exp(-deltaTime / FadeSeconds));
    const float stepPhase =
        std::sin(std::min(walk->MovedDistance / WalkSound::StepMetres, 1.0f) * std::numbers::pi_v<float>);
    view->AttachPointsView->GetTransform(EAttachPointKeys::ShakeCamera)
        ->SetLocalPosition({(_isLeft ? -Lean : Lean) * stepPhase * _share, Rise * stepPhase * _share, 0});
}

float StepCameraShake::StepStrength(const players::CharacterContext& context) const {
    constexpr float FullSpeed = 5; // metres per second
    constexpr float AimingFactor = 0.25f;
    const auto* weapon = _entities.TryGet<weapons::Weapon>(_localPlayer.EntityId());
    if (!_settings.Data().StepsMoveView || !context.PlayerRigidbody->IsGrounded) {
        return 0;
    }
    const core::Vector3& velocity = context.PlayerRigidbody->Velocity;
    const float pace = std::min(std::hypot(velocity.x(), velocity.z()) / FullSpeed, 1.0f);
    return weapon && weapon->WasAiming ? pace * AimingFactor : pace;
}

void StepCameraShake::Step(const players::CharacterContext& context) {
    _isLeft = !_isLeft;
    if (context.CurrentState == players::ECharacterState::Sprint && _settings.Data().StepsMoveView) {
        _shakes.Shake(game::ShakeId(_isLeft ? "SprintLeft" : "SprintRight"), 0, false);
    }
}

void ExplosionShakeCameraHandler::OnExplosion(const weapons::ExplosionSignal& signal) {
    const shell::ExplosivesInfo* info = _explosives.Get(signal.Explosive->TargetInstanceId.TargetItemId);
    const auto* transform = _entities.TryGet<physics::PhysTransform>(_localPlayer.EntityId());
    if (info && transform && info->ShakeRadius > 0) {
        _shakes.Shake(info->ShakeId, signal.Position.distance(transform->Position()) / info->ShakeRadius, true);
    }
}

} // namespace battle
