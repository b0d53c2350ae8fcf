#pragma once

#include "battle/cameras/CameraControllers.h"
#include "battle/input/Controls.h"
#include "battle/players/BodyView.h"
#include "core/mediation/Lifecycle.h"
#include "core/mediation/Updatables.h"
#include "platform/host/Host.h"
#include "players/registry/Players.h"
#include "shell/settings/Settings.h"
#include "shell/startup/ContainerSceneContext.h"

namespace debugging {

enum class EView { Eyes, Shoulder, Free };

struct ViewSettings {
    EView view = EView::Eyes;
    int player = 0;       // number of the player to follow; 0 for the local one, which mouse and keys always control
    bool hasKeys = false; // enables F1 and F4, which would only confuse ordinary players
};

/// Shows the match from any position. F4 switches to a flying camera, and the view can follow players other than the
/// local one.
class Viewer final : public core::Implements<core::IAlwaysUpdatable> {
public:
    static inline const battle::CameraId FreeCameraId{"Free"};

    Viewer(platform::Host& host, const ViewSettings& settings, battle::SceneCameraController& freeCamera,
           const battle::CameraLenses& lenses, const physics::IPhysAPI& physics,
           battle::ICameraSwitchController& cameras, shell::ICameraSettings& cameraSettings,
           core::EntitiesContext& entities, const players::ILocalPlayerProvider& localPlayer,
           battle::PlayerControls& controls);

    void Update(float deltaTime) override;

private:
    void Fly(bool isFree);
    /// Follows a player other than the local one. Such players have no cameras of their own.
    void FollowOtherPlayer(core::EntityId player);

    platform::Host& _host;
    EView _view;
    const bool _hasKeys;
    const core::PlayerId _number;
    battle::SceneCameraController& _freeCamera;
    battle::ICameraSwitchController& _cameras;
    shell::ICameraSettings& _cameraSettings;
    core::EntitiesContext& _entities;
    const players::ILocalPlayerProvider& _localPlayer;
    battle::PlayerControls& _controls;
    battle::CameraArm _shoulder;
    platform::Handle<platform::SceneObject> _followed; // body of the followed player
    battle::BodyFader _fader;
    bool _isFirst = true;
    core::Lifetime _following;
};

/// Returns a function that adds a Viewer to a match.
shell::InstallFunction InstallViewer(const ViewSettings& settings);

} // namespace debugging
