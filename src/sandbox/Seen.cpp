#include "sandbox/Seen.h"

#include "battle/map/Map.h"

namespace sandbox {

void Glows::Update(float) {
    static const auto bubble = platform::Meshes::Capsule(0.62f, 2.2f);
    for (auto [id, view] : _entities.All<battle::BodyView>()) {
        const auto* character = _entities.TryGet<players::Character>(id);
        if (!view.BodyObject || !character) {
            continue;
        }
        platform::SceneObject* shell = view.BodyObject->FindBelow("Bubble");
        if (!shell) {
            shell = &battle::AddPart(*view.BodyObject, {0, 1, 0}, {1, 1, 1}, bubble, {{0.55f, 0.85f, 1, 0.15f}});
            shell->SetName("Bubble");
        }
        const bool isOwn = id == _viewpoint.player && _viewpoint.view == EView::Eyes;
        shell->SetActive(!isOwn && IsAlive(*character) && character->CurrentModel.Invulnerability > 0);
    }
}

} // namespace sandbox
