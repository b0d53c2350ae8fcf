#include "battle/weapons/ShotEffects.h"

namespace battle {

void WeaponShotEffectController::OnWeaponAttack(const weapons::WeaponAttackSignal& signal) {
    IWeaponView* view = signal.IsMeleeAttack ? nullptr : _views.GetWeaponView(signal.PlayerId);
    const weapons::Weapon* weapon = _weapons.TryGet(signal.PlayerId);
    if (!view || !view->Muzzle() || !weapon || !weapon->WeaponInstance) {
        return;
    }
    constexpr float AimedScale = 0.35f; // a smaller flash, so that it doesn't fill the sight
    const bool isOwn = _localPlayer.IsLocal(signal.PlayerId);
    const float reach = _settings.ShotEffectVisibleDistance;
    const core::Vector3& muzzle = view->Muzzle()->Position();
    if (!isOwn && muzzle.distance2(_camera.Get().Object().Position()) >= reach * reach) {
        return;
    }
    view->ShowShot(isOwn && weapon->WasAiming ? AimedScale : 1);
    if (const platform::SceneObject* ejector = view->CaseEjector()) {
        const std::string& effect = _selector.SelectWith(weapon->WeaponInstance->AmmoItem.Type).CaseEjectionEffect;
        _fx.Spawn({effect, ejector->Position(), ejector->Rotation()});
    }
}

} // namespace battle
