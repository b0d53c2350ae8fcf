/*
 * Collects the players who fired since the last LateUpdate and shows their shots there, then
 * empties the list so that no shot is shown twice. A player who fires twice between two updates is
 * listed twice and gets two flashes and two cases. Melee attacks never enter the list.
 */
#include "battle/weapons/ShotEffects.h"

namespace battle {

void WeaponShotEffectController::OnWeaponAttack(const weapons::WeaponAttackSignal& signal) {
    if (!signal.IsMeleeAttack) {
        _shooters.push_back(signal.PlayerId);
    }
}

void WeaponShotEffectController::LateUpdate(float) {
    for (const core::EntityId shooter : _shooters) {
        ShowShot(shooter);
    }
    _shooters.clear();
}

void WeaponShotEffectController::ShowShot(core::EntityId playerId) const {
    IWeaponView* view = _views.GetWeaponView(playerId);
    const weapons::Weapon* weapon = _weapons.TryGet(playerId);
    // Without a muzzle or a weapon instance, the shot shows nothing, not even a case.
    if (!view || !view->Muzzle() || !weapon || !weapon->WeaponInstance) {
        return;
    }
    constexpr float AimedScale = 0.35f; // a smaller flash, so that it doesn't fill the sight
    const bool isOwn = _localPlayer.IsLocal(playerId);
    const float reach = _settings.ShotEffectVisibleDistance;
    const core::Vector3& muzzle = view->Muzzle()->Position();
    // Compares squared distances, which needs no square root: with a reach of 50, shots are
    // dropped from 2500 upwards. The local player's own shots skip this test.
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
