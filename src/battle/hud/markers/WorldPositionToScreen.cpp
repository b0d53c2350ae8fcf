#include "battle/hud/markers/WorldPositionToScreen.h"

#include "battle/players/BodyView.h"
#include "physics/PhysTransform.h"

#include <cmath>

namespace battle {

using platform::Vector2;

void WorldPositionToScreen::PlaceAt(Vector2 position, float distance) {
    area.placement.position = position;
    _distance = distance;
    OnPlaced();
    Object().SetActive(true);
}

float WorldPositionToScreen::OpacityNearCrosshair() const {
    constexpr float Radius = 110; // UI units; markers closer to the crosshair are fainter
    constexpr float MinOpacity = 0.3f;
    return std::clamp(area.placement.position.Length() / Radius, MinOpacity, 1.0f);
}

void WorldPositionToScreenController::LateUpdate(float) {
    for (WorldPositionToScreen* marker : _markers.Values()) {
        Place(*marker);
    }
}

/// Moves a position on the screen into an ellipse that leaves the corners free for other panels.
static Vector2 ClampToScreen(std::optional<Vector2> position, const core::Vector3& pointInView, Vector2 room) {
    constexpr float Reach = 0.4f;
    const Vector2 edge = room * Reach;
    if (!position) { // behind the camera
        const float length = std::max(std::hypot(pointInView.x(), pointInView.y()), 0.01f);
        position = {pointInView.x() / length * 2 * edge.x, pointInView.y() / length * 2 * edge.y};
    }
    return *position * (1 / std::max(std::hypot(position->x / edge.x, position->y / edge.y), 1.0f));
}

void WorldPositionToScreenController::Place(WorldPositionToScreen& marker) const {
    const auto& room = marker.Object().Parent()->Get<Rectangle>();
    const bool isLaidOut = room.Size().x > 0; // until the panel has been laid out, positions in it are unknown
    if (!marker.IsWanted || !isLaidOut || !Follow(marker)) {
        return marker.Hide();
    }
    const platform::Camera& camera = _camera.Get();
    const MarkerSettings& settings = marker.markerSettings;
    const float distance = marker.WorldPosition.distance(camera.Object().Position());
    const core::Vector3 point = marker.WorldPosition + camera.Object().Right() * settings.SideOffset +
                                core::Vector3(0, settings.Height + settings.OffsetByDistanceFactor * distance, 0);
    if (!settings.IsClampedToScreen && !IsSeen(point, settings)) {
        return marker.Hide();
    }
    std::optional<Vector2> position;
    if (const auto pixel = camera.WorldToScreen(point, _screen.Screen())) {
        // Use whole pixels; otherwise the parts of a marker would be rounded separately, and jitter.
        position = room.ToLocal({std::round(pixel->x()), std::round(pixel->y())});
    }
    if (settings.IsClampedToScreen) {
        position = ClampToScreen(position, camera.Object().ToLocal(point), room.Size());
    }
    position ? marker.PlaceAt(*position, distance) : marker.Hide();
}

bool WorldPositionToScreenController::Follow(WorldPositionToScreen& marker) const {
    if (marker.TargetId.IsNull()) {
        return true;
    }
    const auto* transform = _entities.TryGet<physics::PhysTransform>(marker.TargetId);
    if (!transform) {
        return false;
    }
    // Uses the displayed body's position if there is one. It moves smoothly between the steps of the match, but the
    // transform only changes with each step.
    const auto* body = _entities.TryGet<BodyView>(marker.TargetId);
    marker.WorldPosition = body && body->BodyObject ? body->BodyObject->Position() : transform->Position();
    return true;
}

bool WorldPositionToScreenController::IsSeen(const core::Vector3& point, const MarkerSettings& markerSettings) const {
    if (!_vision.IsInCone(point)) {
        return false;
    }
    switch (markerSettings.VisibilityType) {
    case EPointVisibility::Always:
        return true;
    case EPointVisibility::NoObstacle:
        return _vision.IsUnobstructed(point);
    case EPointVisibility::BehindObstacle:
        return !_vision.IsUnobstructed(point);
    }
    throw core::ArgumentOutOfRangeError("Unknown visibility type.", "VisibilityType");
}

} // namespace battle
