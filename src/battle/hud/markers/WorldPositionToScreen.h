#pragma once

#include "battle/cameras/Cameras.h"
#include "battle/hud/HudStyle.h"
#include "battle/players/Visibility.h"
#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "platform/host/Host.h"

#include <optional>

// Markers are HUD elements above places in the world. Each kind of marker has a view class and settings. Its owner
// takes markers from a pool and assigns them to targets; everything else happens here.

namespace battle {

/// When a marker is visible. A marker whose IsWanted flag is false is always hidden.
enum class EPointVisibility {
    Always,         // on screen, with or without something in front
    NoObstacle,     // on screen with nothing in front
    BehindObstacle, // on screen with something in front
};

struct MarkerSettings {
    EPointVisibility VisibilityType = EPointVisibility::Always;
    float Height = 1.8f;  // metres above the marked position
    float SideOffset = 0; // metres to the right, as seen from the camera
    // Additional height per metre of distance, so that the marker doesn't cover distant players.
    float OffsetByDistanceFactor = 0.03f;
    bool IsClampedToScreen = false; // moves to the edge of the screen if its position is off screen
};

/// Base class for the views of markers. Content is added to its area, around the centre.
class WorldPositionToScreen : public platform::Component {
public:
    WorldPositionToScreen(Rectangle& area, const MarkerSettings& markerSettings)
        : area(area), markerSettings(markerSettings) {}

    core::EntityId TargetId;     // player or objective to follow; null for a fixed position
    core::Vector3 WorldPosition; // position of the target, or the fixed position
    bool IsWanted = true;

    bool IsVisible() const { return Object().IsSelfActive(); }
    /// The distance from the camera, in metres.
    float Distance() const { return _distance; }

    void Hide() { Object().SetActive(false); }
    /// Assigns the marker to another target. It stays hidden until it is placed.
    void AnchorTo(core::EntityId target) {
        Hide();
        TargetId = target;
        IsWanted = true;
        _distance = 0;
    }
    /// Places the marker at a position in UI units from the centre of its parent, and shows it.
    void PlaceAt(platform::Vector2 position, float distance);

    Rectangle& area;
    MarkerSettings markerSettings;

protected:
    /// Called whenever the marker has been placed, before it is drawn.
    virtual void OnPlaced() {}
    void SetSize(float size) const { HudStyle::SetSize(Object(), size); }
    /// Returns the opacity for the marker's position: lower near the crosshair, so that no target is hidden.
    float OpacityNearCrosshair() const;
    /// Returns the scale for the marker's distance. It is never below `minScale`, so that the marker stays readable.
    float ScaleForDistance(float reductionPerMetre, float minScale) const {
        return std::max(1 - reductionPerMetre * _distance, minScale);
    }

private:
    float _distance = 0;
};

class WorldPositionToScreenDatabase {
public:
    const std::vector<WorldPositionToScreen*>& Values() const { return _values; }
    void Add(WorldPositionToScreen& marker) { _values.push_back(&marker); }
    void Remove(const WorldPositionToScreen& marker) { std::erase(_values, &marker); }

private:
    std::vector<WorldPositionToScreen*> _values;
};

/// The panel that contains markers. It has no content of its own.
class MarkersPanelView final : public shell::APanelView {
public:
    using APanelView::APanelView;
};

/// The markers of one kind, by target. Returned markers are reused.
template <class View>
class WorldPositionToScreenPool {
public:
    WorldPositionToScreenPool(WorldPositionToScreenDatabase& markers, Rectangle& parent)
        : _markers(markers), _parent(parent) {}

    const std::vector<View*>& Active() const { return _active; }
    /// Returns the marker of a target, or null if there is none.
    View* Find(core::EntityId target) const {
        const auto found = std::ranges::find(_active, target, &View::TargetId);
        return found == _active.end() ? nullptr : *found;
    }
    View& Get(core::EntityId target) {
        View* known = Find(target);
        return known ? *known : Add(target);
    }
    /// Adds a marker to a target, even if it has one already. A reused marker still has its previous content.
    View& Add(core::EntityId target) {
        if (_free.empty()) {
            Rectangle& area = AddRectangle(_parent, core::ShortTypeName<View>(), Placement::Middle({}));
            _free.push_back(&area.Object().Add<View>(area));
        }
        View& view = *_free.back();
        _free.pop_back();
        view.AnchorTo(target);
        _active.push_back(&view);
        _markers.Add(view);
        return view;
    }
    template <class F>
    void ReturnIf(F isOver) {
        std::erase_if(_active, [&](View* view) {
            const bool isReturned = isOver(*view);
            if (isReturned) {
                view->Hide();
                _markers.Remove(*view);
                _free.push_back(view);
            }
            return isReturned;
        });
    }

private:
    WorldPositionToScreenDatabase& _markers;
    Rectangle& _parent;
    std::vector<View*> _active;
    std::vector<View*> _free;
};

/// Moves all markers to their positions on the screen. Must run after the camera, and before presenters that sort
/// visible markers.
class WorldPositionToScreenController final : public core::Implements<core::ILateUpdatable> {
public:
    WorldPositionToScreenController(const WorldPositionToScreenDatabase& markers, core::EntitiesContext& entities,
                                    const IMainCameraProvider& camera, const ILocalPlayerCameraVisionController& vision,
                                    platform::Host& host)
        : _markers(markers), _entities(entities), _camera(camera), _vision(vision), _screen(host.Interface()) {}

    void LateUpdate(float deltaTime) override;

private:
    void Place(WorldPositionToScreen& marker) const;
    /// Updates the marker's position from its target. Returns false if the target is gone.
    bool Follow(WorldPositionToScreen& marker) const;
    bool IsSeen(const core::Vector3& point, const MarkerSettings& markerSettings) const;

    const WorldPositionToScreenDatabase& _markers;
    core::EntitiesContext& _entities;
    const IMainCameraProvider& _camera;
    const ILocalPlayerCameraVisionController& _vision;
    const platform::Interface& _screen;
};

} // namespace battle
