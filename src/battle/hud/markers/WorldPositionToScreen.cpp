#include "battle/hud/markers/WorldPositionToScreen.h"

#include "battle/players/BodyView.h"
#include "physics/PhysTransform.h"

#include <cmath>

namespace battle {

using platform::Vector2;

void WorldPositionToScreen::PlaceAt(Vector2 place, float distance) {
    area.place.position = place;
    _distance = distance;
    OnPlaced();
    Object().SetActive(true);
}

float WorldPositionToScreen::Clearance() const {
    constexpr float Radius = 110; // units; markers closer to the crosshair are fainter
    constexpr float Faintest = 0.3f;
    return std::clamp(area.place.position.Length() / Radius, Faintest, 1.0f);
}

void WorldPositionToScreenController::LateUpdate(float) {
    for (WorldPositionToScreen* marker : _markers.Values()) {
        Place(*marker);
    }
}

/// Moves a position on the screen into an ellipse that leaves the corners free for other panels.
static Vector2 KeepInSight(std::optional<Vector2> place, const core::Vector3& seenFromEye, Vector2 room) {
    constexpr float Reach = 0.4f;
    const Vector2 edge = room * Reach;
    if (!place) { // behind the camera
        const float length = std::max(std::hypot(seenFromEye.x(), seenFromEye.y()), 0.01f);
        place = {seenFromEye.x() / length * 2 * edge.x, seenFromEye.y() / length * 2 * edge.y};
    }
    return *place * (1 / std::max(std::hypot(place->x / edge.x, place->y / edge.y), 1.0f));
}

void WorldPositionToScreenController::Place(WorldPositionToScreen& marker) const {
    const auto& room = marker.Object().Parent()->Get<Rectangle>();
    const bool isLaidOut = room.Size().x > 0; // until the panel has been laid out, positions in it are unknown
    if (!marker.IsWanted || !isLaidOut || !Follow(marker)) {
        return marker.Hide();
    }
    const platform::Camera& camera = _camera.Get();
    const MarkerSettings& settings = marker.placing;
    const float distance = marker.WorldPosition.distance(camera.Object().Position());
    const core::Vector3 point = marker.WorldPosition + camera.Object().Right() * settings.Aside +
                                core::Vector3(0, settings.Height + settings.OffsetByDistanceFactor * distance, 0);
    if (!settings.IsKeptInSight && !IsSeen(point, settings)) {
        return marker.Hide();
    }
    std::optional<Vector2> place;
    if (const auto pixel = camera.WorldToScreen(point, _screen.Screen())) {
        // Use whole pixels; otherwise the parts of a marker would be rounded separately, and jitter.
        place = room.ToLocal({std::round(pixel->x()), std::round(pixel->y())});
    }
    if (settings.IsKeptInSight) {
        place = KeepInSight(place, camera.Object().ToLocal(point), room.Size());
    }
    place ? marker.PlaceAt(*place, distance) : marker.Hide();
}

bool WorldPositionToScreenController::Follow(WorldPositionToScreen& marker) const {
    if (marker.TargetId.IsNull()) {
        return true;
    }
    const auto* transform = _entities.TryGet<physics::PhysTransform>(marker.TargetId);
    if (!transform) {
        return false;
    }
    // Bodies are displayed between two steps of the match, but their transform is from the latest step.
    const auto* body = _entities.TryGet<BodyView>(marker.TargetId);
    marker.WorldPosition = body && body->BodyObject ? body->BodyObject->Position() : transform->Position();
    return true;
}

bool WorldPositionToScreenController::IsSeen(const core::Vector3& point, const MarkerSettings& placing) const {
    if (!_vision.IsInCone(point)) {
        return false;
    }
    switch (placing.VisibilityType) {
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
