#include "battle/cameras/BodyFader.h"

#include "players/movement/CharacterContext.h"

#include <algorithm>
#include <cmath>

namespace battle {

void BodyFader::Fade(const platform::SceneObject& body, float opacity) {
    if (opacity >= 1) {
        return;
    }
    opacity = std::max(opacity, 0.0f);
    for (platform::MeshView* part : body.FindAllInChildren<platform::MeshView>()) {
        if (opacity < part->opacity) {
            part->opacity = opacity;
            _faded.push_back({*part, opacity});
        }
    }
}

void BodyFader::FadeFollowed(const platform::SceneObject& body, float metres) {
    constexpr float Hidden = 1.35f;
    // Metres at which the body is opaque; only slightly more than Hidden, because a half-transparent body looks like a
    // ghost.
    constexpr float Clear = 1.5f;
    Fade(body, (metres - Hidden) / (Clear - Hidden));
}

void BodyFader::Restore() {
    for (const auto& [part, opacity] : _faded) {
        if (part && part->opacity == opacity) {
            part->opacity = 1;
        }
    }
    _faded.clear();
}

void NearbyPlayerFader::LateUpdate(float) {
    constexpr float Clear = 1.35f;     // metres from the body's axis at which the body is fully opaque
    constexpr float Near = 0.85f;      // metres at which the body would be invisible without MinOpacity
    constexpr float MinOpacity = 0.2f; // the body must remain noticeable
    constexpr float Height = 1.8f;
    _fader.Restore();
    const core::Vector3& eye = _camera.Get().Object().Position();
    const auto* self = _entities.TryGet<players::Character>(_localPlayer.EntityId());
    const auto* context = _entities.TryGet<players::CharacterContext>(_localPlayer.EntityId());
    const bool isGliding = context && context->CurrentState == players::ECharacterState::Gliding;
    for (const auto& [id, view] : _entities.All<BodyView>()) {
        const auto* other = _entities.TryGet<players::Character>(id);
        const bool isEnemy = self && other && IsAlive(*self) && IsAlive(*other) && !IsFriend(*self, *other);
        if (_localPlayer.IsLocal(id) || !view.BodyObject || (isEnemy && !isGliding)) {
            continue;
        }
        const core::Vector3 offset = eye - view.BodyObject->Position();
        const float above = offset.y() - std::clamp(offset.y(), 0.0f, Height);
        const float distance = std::hypot(offset.x(), above, offset.z());
        _fader.Fade(*view.BodyObject, std::max((distance - Near) / (Clear - Near), MinOpacity));
    }
}

} // namespace battle
