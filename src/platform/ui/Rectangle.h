#pragma once

#include "platform/scene/SceneObject.h"
#include "platform/ui/Placement.h"

#include <limits>

namespace platform {

class Arrangement;
class Graphic;
class Painter;

/// Makes an object a part of an interface. The scene object's own pose moves, turns and scales it away from its place,
/// which is for animations.
class Rectangle final : public Component {
public:
    explicit Rectangle(const Placement& place = {}) : place(place) {}

    Placement place;
    // A rectangle that hugs is as large as what it holds, instead of the size in the placement
    bool fitsContentWidth = false;
    bool fitsContentHeight = false;
    float mostHeight = std::numeric_limits<float>::infinity(); // when it hugs
    /// The rectangle's share of the room that the others leave in a row or column.
    float growth = 0;
    /// Pointers that go down on it go no farther, neither to what lies below it nor to the game.
    bool isTouchable = false;
    /// Keeps pointers from all below it, for as long as nobody can have meant to touch that.
    bool keepsPointers = false;
    /// Leaves nothing to be seen of the world when it fills the screen.
    bool hidesWorld = false;
    /// Darkens what lies right below its graphic, so that it can be read over the world.
    bool hasShadow = false;

    // The following four reach all rectangles below, too
    float alpha = 1;
    bool clips = false;         // at the upright box around it
    bool letsPointersIn = true; // otherwise pointers go through it
    bool enablesControls = true;

    // How a control beside it shows its state
    float light = 0; // of its own sprite, from black, -1, to white, 1
    float dimming = 0;

    // Where the rectangle lay in the last layout
    Vector2 Size() const { return _box.Size(); }
    /// The box in units from the pivot.
    const Box& LocalBox() const { return _box; }
    /// The pivot's place, in pixels from the screen's lower left corner.
    Vector2 ScreenPosition() const { return _toScreen.origin; }
    Vector2 ToScreen(Vector2 local) const { return _toScreen(local); }
    /// Gives a point of the screen in units from the pivot.
    Vector2 ToLocal(Vector2 screen) const { return _toScreen.Undo(screen); }
    /// False where it is cut off.
    bool Contains(Vector2 screen) const { return _clip.Contains(screen) && _box.Contains(ToLocal(screen)); }
    /// False while it or one above disables the controls.
    bool IsInteractable() const { return _isInteractable; }

    /// Moves the pivot there, from the next layout on.
    void MoveToScreen(Vector2 screen);

    /// How large it wants to be in a room of this width.
    Vector2 Measure(float width) const;

    // The components beside it that make themselves known, at most one of each
    Graphic* graphic = nullptr;
    Arrangement* arrangement = nullptr;
    Handle<Rectangle> held; // below it, and as high as it wants to be; an arrangement goes first
    /// Arrangements give each rectangle its box, in the units of its parent.
    void SetSlot(const Box& slot) { _slot = slot; }
    const Box& Slot() const { return _slot; }

private:
    friend class Canvas;

    Box _slot;
    Box _box;
    Affine _parentToScreen;
    Affine _toScreen;
    Box _clip; // pixels
    float _seenAlpha = 1;
    bool _isReachable = true;     // by pointers
    Rectangle* _keeper = nullptr; // this rectangle or the highest above that keeps pointers
    bool _isInteractable = true;
};

/// Something that is seen in a rectangle.
class Graphic : public Component {
public:
    void OnCreated() override { Area().graphic = this; }
    void OnDestroyed() override { Area().graphic = nullptr; }

    Rectangle& Area() const { return Object().Get<Rectangle>(); }

    /// The painter's origin is the rectangle's pivot.
    virtual void Paint(Painter& painter, const Box& box) = 0;
    virtual Vector2 Measure(float /*width*/) { return {}; }
};

/// Places the rectangles right below its own.
class Arrangement : public Component {
public:
    void OnCreated() override { Object().Get<Rectangle>().arrangement = this; }
    void OnDestroyed() override { Object().Get<Rectangle>().arrangement = nullptr; }

    virtual void Arrange(const Box& box) = 0;
    virtual Vector2 Measure(float width) const = 0;
};

} // namespace platform
