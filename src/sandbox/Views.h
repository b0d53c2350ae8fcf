#pragma once

#include "battle/cameras/CameraControllers.h"
#include "battle/players/BodyView.h"
#include "core/mediation/Updatables.h"
#include "players/character/Character.h"
#include "sandbox/Viewpoint.h"
#include "shell/settings/Settings.h"

namespace sandbox {

/// V goes from the own eyes to the shoulder and on to a free camera. Others than the local player are watched from
/// there too.
class Views final : public core::Implements<core::IUpdatable> {
public:
    static inline const battle::CameraId FreeCameraId{"Free"};

    Views(platform::Host& host, Viewpoint& viewpoint, battle::SceneCameraController& freeCamera,
          const battle::IMainCameraProvider& mainCamera, battle::ICameraSwitchController& cameras,
          shell::ICameraSettings& settings, core::EntitiesContext& entities);

    void Update(float deltaTime) override;

private:
    void Show(EView view);
    /// Who has no cameras of its own.
    void FollowStranger();

    platform::Host& _host;
    Viewpoint& _viewpoint;
    battle::SceneCameraController& _freeCamera;
    battle::ICameraSwitchController& _cameras;
    shell::ICameraSettings& _settings;
    core::EntitiesContext& _entities;
    bool _isFirst = true;
};

} // namespace sandbox
