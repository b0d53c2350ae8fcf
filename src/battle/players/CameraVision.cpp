/*
 * Works out which other players the camera can see. After the camera has moved, LateUpdate stores
 * its position and vision cone; LocalPlayerCameraVisionHelper tests a player's aim point against
 * both, and LocalPlayerCameraVisibilityProvider repeats that test at intervals for its list of
 * players, keeps the results and fires a signal for each change. Queries about a player only read
 * the kept results.
 */
#include "battle/players/CameraVision.h"

#include "physics/PhysTransform.h"

#include <algorithm>

namespace battle {

LocalPlayerCameraVisionController::LocalPlayerCameraVisionController(const IMainCameraProvider& camera,
                                                                     const weapons::IVisionLineRayCast& line,
                                                                     const UiSettings& settings, platform::Host& host)
    : _camera(camera.Get()), _visionLine(line), _settings(settings), _screen(host.Interface()), _visionCone(Look()) {}

void LocalPlayerCameraVisionController::LateUpdate(float) {
    // If the camera is gone, the last position and cone stay in use.
    if (_camera) {
        _visionCone = Look();
    }
}

weapons::VisionCone LocalPlayerCameraVisionController::Look() {
    // The cone begins this many metres behind the camera, so that it contains players who are right next to the camera.
    constexpr float AimOffset = 0.3f;
    const platform::SceneObject& object = _camera->Object();
    _eye = object.Position();
    const platform::Vector2 screen = _screen.Screen();
    return {{_eye, object.Forward()},
            _camera->fieldOfView,
            _settings.MaxDistanceToShowCharacterIndicators,
            screen.x / screen.y,
            AimOffset};
}

weapons::VisionData LocalPlayerCameraVisionHelper::CheckVisibility(core::EntityId player) const {
    const auto* transform = _entities.TryGet<physics::PhysTransform>(player);
    if (!transform) {
        return {};
    }
    // Tests a point above the transform's position, raised by the configured aim height.
    const core::Vector3 point = transform->Position() + core::Vector3(0, _settings.CharacterAimHeight, 0);
    return {_vision.IsInCone(point), _vision.IsUnobstructed(point)};
}

weapons::VisionData LocalPlayerCameraVisibilityProvider::Of(core::EntityId player) const {
    const auto found = std::ranges::find(_players, player, &Seen::player);
    return found == _players.end() ? weapons::VisionData() : found->vision;
}

void LocalPlayerCameraVisibilityProvider::Update(float deltaTime) {
    _time += deltaTime;
    // The time restarts at zero after a check, so intervals are rounded up to whole frames: at
    // 0.03 s per frame and a rate of 0.1, a check runs every fourth frame, 0.12 s apart.
    if (_time < _settings.VisibilityRefreshRate) {
        return;
    }
    _time = 0;
    for (size_t i = 0; i < _players.size(); ++i) { // by index, because listeners may remove players
        // A copy, because a listener that removes players would invalidate a reference into the
        // list.
        const Seen seen = _players[i];
        const weapons::VisionData vision = _vision.CheckVisibility(seen.player);
        if (vision == seen.vision) {
            continue;
        }
        // Fired before the new result is stored, so a listener that queries the provider during
        // this call still gets the old one.
        _playerBus.Fire(
            weapons::PlayerCameraVisibilityChangedSignal{_localPlayer.EntityId(), seen.player, vision, seen.vision});
        // Searched again, because the player may have moved within the list or left it during the
        // call.
        if (const auto still = std::ranges::find(_players, seen.player, &Seen::player); still != _players.end()) {
            still->vision = vision;
        }
    }
}

void LocalPlayerCameraVisibilityProvider::OnPlayerAdded(const players::PlayerAddedSignal& signal) {
    if (!_localPlayer.IsLocal(signal.Player.EntityId)) {
        _players.push_back({signal.Player.EntityId, {}});
    }
}

void LocalPlayerCameraVisibilityProvider::OnPlayerRemoved(const players::PlayerRemovedSignal& signal) {
    std::erase_if(_players, [&](const Seen& seen) { return seen.player == signal.Player.EntityId; });
}

} // namespace battle
