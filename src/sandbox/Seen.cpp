#include "sandbox/Seen.h"

#include "sandbox/Map.h"

namespace sandbox {

void Cameras::LateUpdate(float) {
    const auto* character = _entities.TryGet<players::Character>(_viewpoint.player);
    const auto* view = _entities.TryGet<battle::BodyView>(_viewpoint.player);
    if (!character || !view || !view->BodyObject) {
        return;
    }
    const bool isOwn = _viewpoint.view == EView::Eyes && IsAlive(*character);
    const battle::CameraId id = isOwn ? battle::CameraIds::Fps : battle::CameraIds::Tps;
    if (const battle::CameraId previous = std::exchange(_current, id); previous != id) {
        for (battle::ICameraSwitchedListener& listener : _listeners) {
            listener.OnCameraSwitched(id, previous);
        }
    }
    if (isOwn) {
        platform::SceneObject& eyes = *view->AttachPointsView->GetTransform(battle::EAttachPointKeys::DefaultCamera);
        eyes.SetPositionAndRotation(_viewpoint.camera.Position(), _viewpoint.camera.Rotation());
        if (!view->HandsObject) { // somebody else's, who has none
            _visibility.UpdateVisibility(_viewpoint.player, weapons::EArmsType::Fps);
        }
    }
}

void Glows::Update(float) {
    static const auto bubble = platform::Meshes::Capsule(0.62f, 2.2f);
    for (auto [id, view] : _entities.All<battle::BodyView>()) {
        const auto* character = _entities.TryGet<players::Character>(id);
        if (!view.BodyObject || !character) {
            continue;
        }
        platform::SceneObject* shell = view.BodyObject->FindBelow("Shape");
        if (!shell) {
            shell = &AddPart(*view.BodyObject, {0, 1, 0}, {1, 1, 1}, bubble, {{0.55f, 0.85f, 1, 0.15f}});
        }
        const bool isOwn = id == _viewpoint.player && _viewpoint.view == EView::Eyes;
        shell->SetActive(!isOwn && IsAlive(*character) && character->CurrentModel.Invulnerability > 0);
    }
}

void Glows::OnWeaponAttack(const weapons::WeaponAttackSignal& signal) {
    const battle::IWeaponView* weapon = _weapons.GetWeaponView(signal.PlayerId);
    if (!signal.IsMeleeAttack && weapon && weapon->Muzzle() && weapon->Muzzle()->IsActive()) {
        const bool isOwn = signal.PlayerId == _viewpoint.player && _viewpoint.view == EView::Eyes;
        _effects.Play("Muzzle flash", weapon->Muzzle()->Position(), weapon->Muzzle()->Rotation(), isOwn ? 0.45f : 1);
    }
}

} // namespace sandbox
