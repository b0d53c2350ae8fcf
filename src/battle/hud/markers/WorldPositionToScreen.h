#pragma once

#include "battle/cameras/Cameras.h"
#include "battle/hud/Looks.h"
#include "battle/players/Visibility.h"
#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "platform/host/Host.h"

#include <optional>

// Markers: what hangs on the screen over places of the world. A kind of them is a view and its settings; whoever owns
// some takes them from a pool and says to whom each belongs, and all else happens here.

namespace battle {

/// When a marker is seen, if its owner wants it to be.
enum class EPointVisibility {
    Always,         // when its place is in the picture
    NoObstacle,     // and nothing stands before it
    BehindObstacle, // and something does
};

struct MarkerSettings {
    EPointVisibility VisibilityType = EPointVisibility::Always;
    float Height = 1.8f;                  // metres over its place
    float Aside = 0;                      // metres to the right of it, as one sees it
    float OffsetByDistanceFactor = 0.03f; // metres more for each metre away, so that it covers nobody far off
    bool IsKeptInSight = false;           // at the screen's edge, when its place is not in the picture
};

/// The base of the views of markers. What it shows is added to its area, around the area's middle.
class WorldPositionToScreen : public platform::Component {
public:
    WorldPositionToScreen(Rectangle& area, const MarkerSettings& placing) : area(area), placing(placing) {}

    core::EntityId TargetId;     // whom it follows, if anybody
    core::Vector3 WorldPosition; // of that, or of a place that never moves
    bool IsWanted = true;

    bool IsVisible() const { return Object().IsSelfActive(); }
    /// The distance from the eye, in metres.
    float Distance() const { return _distance; }

    void Hide() { Object().SetActive(false); }
    /// Gives the marker to somebody else. It has no place yet.
    void AnchorTo(core::EntityId target) {
        Hide();
        TargetId = target;
        IsWanted = true;
        _distance = 0;
    }
    /// Places the marker, in units from the middle of what it lies in.
    void PlaceAt(platform::Vector2 place, float distance);

    Rectangle& area;
    MarkerSettings placing;

protected:
    /// Called before the marker is seen in a frame.
    virtual void OnPlaced() {}
    void SetSize(float size) const { Looks::SetSize(Object(), size); }
    /// How much of the marker is seen: less where one aims, so that it hides nobody.
    float Clearance() const;
    /// The size that is left of 1 at this distance. What can't be read any more would only be in the way.
    float ShrunkBy(float shareOfEachMetre, float least) const {
        return std::max(1 - shareOfEachMetre * _distance, least);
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

/// The panel in which markers lie. It has nothing of its own to show.
class MarkersPanelView final : public shell::APanelView {
public:
    using APanelView::APanelView;
};

/// The markers of one kind, by whom they belong to. One that was returned serves the next.
template <class View>
class WorldPositionToScreenPool {
public:
    WorldPositionToScreenPool(WorldPositionToScreenDatabase& markers, Rectangle& parent)
        : _markers(markers), _parent(parent) {}

    const std::vector<View*>& Active() const { return _active; }
    /// The marker of a target; null when there is none.
    View* Find(core::EntityId target) const {
        const auto found = std::ranges::find(_active, target, &View::TargetId);
        return found == _active.end() ? nullptr : *found;
    }
    View& Get(core::EntityId target) {
        View* known = Find(target);
        return known ? *known : Add(target);
    }
    /// One more, as the last one that had it has left it.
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

/// Brings each marker to where this frame shows its place. Comes after the camera, and before those who sort what is
/// seen.
class WorldPositionToScreenController final : public core::Implements<core::ILateUpdatable> {
public:
    WorldPositionToScreenController(const WorldPositionToScreenDatabase& markers, core::EntitiesContext& entities,
                                    const IMainCameraProvider& camera, const ILocalPlayerCameraVisionController& vision,
                                    platform::Host& host)
        : _markers(markers), _entities(entities), _camera(camera), _vision(vision), _screen(host.Interface()) {}

    void LateUpdate(float deltaTime) override;

private:
    void Place(WorldPositionToScreen& marker) const;
    /// Moves the marker after whom it follows; false when that one is gone.
    bool Follow(WorldPositionToScreen& marker) const;
    bool IsSeen(const core::Vector3& point, const MarkerSettings& placing) const;

    const WorldPositionToScreenDatabase& _markers;
    core::EntitiesContext& _entities;
    const IMainCameraProvider& _camera;
    const ILocalPlayerCameraVisionController& _vision;
    const platform::Interface& _screen;
};

} // namespace battle
