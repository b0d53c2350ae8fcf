#pragma once

#include "battle/cameras/Cameras.h"
#include "battle/players/BodyView.h"
#include "battle/players/LocalPlayer.h"
#include "core/mediation/Updatables.h"

namespace battle {

/// Fades bodies that would fill the view, and the weapons that they hold. Weapons can change hands between two frames,
/// so callers restore everything in each frame and then fade it again.
class BodyFader {
public:
    ~BodyFader() { Restore(); }

    void Fade(const platform::SceneObject& body, float opacity);
    /// Fades the body that the camera follows while the camera is too close to it, so that the head doesn't fill the
    /// view. `metres` is the camera's distance from the body's eyes.
    void FadeFollowed(const platform::SceneObject& body, float metres);
    void Restore();

private:
    struct Faded {
        platform::Handle<platform::MeshView> part;
        float opacity; // set by BodyFader; not restored if other code has changed it since
    };
    std::vector<Faded> _faded;
};

/// Fades players close to the camera, so that they don't hide what is behind them. While the local player is alive,
/// living enemies stay solid, except for other jumpers while the player glides.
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
