/*
 * Sets the bubbles around bodies anew in each frame and plays a flash when a weapon is fired. Both
 * treat the followed player apart when he is seen through his own eyes.
 */
#include "sandbox/Seen.h"

#include "battle/map/Map.h"

namespace sandbox {

void Glows::Update(float) {
    // One mesh, made at the first update and shared by all bubbles.
    static const auto bubble = platform::Meshes::Capsule(0.62f, 2.2f);
    for (auto [id, view] : _entities.All<battle::BodyView>()) {
        const auto* character = _entities.TryGet<players::Character>(id);
        if (!view.BodyObject || !character) {
            continue;
        }
        platform::SceneObject* shell = view.BodyObject->FindBelow("Shape");
        // The bubble is added once and afterwards only switched on and off.
        if (!shell) {
            shell = &battle::AddPart(*view.BodyObject, {0, 1, 0}, {1, 1, 1}, bubble, {{0.55f, 0.85f, 1, 0.15f}});
        }
        const bool isOwn = id == _viewpoint.player && _viewpoint.view == EView::Eyes;
        shell->SetActive(!isOwn && IsAlive(*character) && character->CurrentModel.Invulnerability > 0);
    }
}

void Glows::OnWeaponAttack(const weapons::WeaponAttackSignal& signal) {
    const battle::IWeaponView* weapon = _weapons.GetWeaponView(signal.PlayerId);
    // An attack without a weapon view, or with a muzzle that is missing or switched off, has no
    // place to flash at.
    if (!signal.IsMeleeAttack && weapon && weapon->Muzzle() && weapon->Muzzle()->IsActive()) {
        const bool isOwn = signal.PlayerId == _viewpoint.player && _viewpoint.view == EView::Eyes;
        _effects.Play("Muzzle flash", weapon->Muzzle()->Position(), weapon->Muzzle()->Rotation(), isOwn ? 0.45f : 1);
    }
}

} // namespace sandbox
