#pragma once

#include "battle/cameras/Cameras.h"
#include "battle/players/BodyView.h"
#include "battle/players/LocalPlayer.h"
#include "core/mediation/Updatables.h"

namespace battle {

/// Lets bodies fade that would fill the picture. Lifted and drawn anew in every frame, since a weapon that was put away
/// may be in another's hands.
class BodyFader {
public:
    ~BodyFader() { Restore(); }

    void Fade(const platform::SceneObject& body, float opacity);
    /// Fades the body of whom one sees from so far behind the eyes: a head must not fill the picture.
    void FadeFollowed(const platform::SceneObject& body, float metres);
    void Restore();

private:
    struct Faded {
        platform::Handle<platform::MeshView> part;
        float opacity; // another veil may have hidden it more
    };
    std::vector<Faded> _faded;
};

/// No friend who runs into one's face hides those behind. An enemy stands there as solid as he is.
class NearbyPlayerFader final : public core::Implements<core::ILateUpdatable> {
public:
    NearbyPlayerFader(core::EntitiesContext& entities, const ILocalPlayerProvider& localPlayer,
                      const IMainCameraProvider& camera)
        : _entities(entities), _localPlayer(localPlayer), _camera(camera) {}

    void LateUpdate(float deltaTime) override;

private:
    core::EntitiesContext& _entities;
    const ILocalPlayerProvider& _localPlayer;
    const IMainCameraProvider& _camera;
    BodyFader _fader;
};

} // namespace battle
