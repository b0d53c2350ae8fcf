/*
 * Keeps the chosen view and the game's cameras in agreement. For the local player it switches
 * between the game's own cameras and reads back which one is current; for others it lets the free
 * camera follow their body. The V key changes the view in both cases.
 */
#include "sandbox/Views.h"

#include "core/math/QuaternionUtility.h"
#include "players/bodies/Body.h"
#include "players/registry/Players.h"
#include "sandbox/Tools.h"

namespace sandbox {

using battle::CameraIds::Fps;
using battle::CameraIds::Tps;

Views::Views(platform::Host& host, Viewpoint& viewpoint, battle::SceneCameraController& freeCamera,
             const battle::IMainCameraProvider& mainCamera, battle::ICameraSwitchController& cameras,
             shell::ICameraSettings& settings, core::EntitiesContext& entities)
    : _host(host),
      _viewpoint(viewpoint),
      _freeCamera(freeCamera),
      _cameras(cameras),
      _settings(settings),
      _entities(entities) {
    _viewpoint.camera = mainCamera.Get().Object();
    // The component stays on the rig for good; Update switches it on only for the free view.
    _freeCamera.Object().Add<FreeCamera>(host);
    _freeCamera.Object().SetPositionAndRotation({13.5f, 6.2f, -26.5f},
                                                core::QuaternionUtility::RotationYawPitchRollDeg({15, -30, 0}));
}

void Views::Update(float) {
    const bool isPressed = _host.Input().WasPressed(platform::Key::V);
    if (isPressed) {
        // Goes from Eyes to Shoulder to Free and back: (2 + 1) % 3 is 0. The 3 is the number of
        // views and must grow with the enum.
        _viewpoint.view = static_cast<EView>((static_cast<int>(_viewpoint.view) + 1) % 3);
    }
    const auto* player = _entities.TryGet<players::Player>(_viewpoint.player);
    if (player && player->Type != players::EPlayerType::Local) {
        FollowStranger();
    } else if (_cameras.Current()) {
        // The free view is asked for in every frame, so it holds even when the game picks another
        // camera in between.
        if (isPressed || std::exchange(_isFirst, false) || _viewpoint.view == EView::Free) {
            Show(_viewpoint.view);
        }
        const battle::CameraId& current = _cameras.Current()->Id();
        // Otherwise the game's choice wins, and the view is corrected to match it.
        if (current != FreeCameraId) { // which deaths and returns leave on
            _viewpoint.view = battle::CameraIds::IsFps(current) ? EView::Eyes : EView::Shoulder;
        }
    }
    _freeCamera.Object().Get<FreeCamera>().SetEnabled(_viewpoint.view == EView::Free);
}

void Views::Show(EView view) {
    if (view == EView::Free) {
        _cameras.SetCamera(FreeCameraId, true);
        return;
    }
    // The setting comes first, because the call after it names no camera and goes by the default.
    _settings.SetDefaultCamera((view == EView::Eyes ? Fps : Tps).ToText());
    _cameras.SetDefaultCamera(false);
}

void Views::FollowStranger() {
    const auto* view = _entities.TryGet<battle::BodyView>(_viewpoint.player);
    const auto* body = _entities.TryGet<players::Body>(_viewpoint.player);
    // Until the body and its object exist, the camera stays as it was.
    if (!view || !view->BodyObject || !body) {
        return;
    }
    platform::SceneObject* eyes = view->AttachPointsView->GetTransform(battle::EAttachPointKeys::DefaultCamera);
    eyes->SetLocalRotation(core::QuaternionUtility::RotationYawPitchRollDeg({-body->Look.y, 0, 0}));
    auto& camera = _freeCamera.Object().Get<platform::RigCamera>();
    // One rig serves all three views: free follows nothing, Eyes sits right at the eyes, and
    // Shoulder stands aside, above and behind.
    camera.follow = _viewpoint.view == EView::Free ? nullptr : eyes;
    camera.offset = _viewpoint.view == EView::Eyes ? core::Vector3() : core::Vector3(0.8f, 0.65f, -3.4f);
    _cameras.SetCamera(FreeCameraId, true);
}

} // namespace sandbox
