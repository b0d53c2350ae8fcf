#pragma once

#include "platform/scene/SceneObject.h"
#include "platform/ui/Placement.h"

#include <limits>

namespace platform {

class Arrangement;
class Graphic;
class Painter;

/// Makes an object part of an interface. The scene object's own pose moves, rotates and scales the rectangle relative
/// to its placement; use it for animations.
class Rectangle final : public Component {
public:
    explicit Rectangle(const Placement& placement = {}) : placement(placement) {}

    Placement placement;
    // Use the size of the content instead of the size in the placement
    bool fitsContentWidth = false;
    bool fitsContentHeight = false;
    float maxHeight = std::numeric_limits<float>::infinity(); // upper limit for fitsContentHeight
    /// The rectangle's share of the spare space in a row or column.
    float growth = 0;
    /// Stops pointers that go down on it from reaching anything behind it, including the game.
    bool isTouchable = false;
    /// Takes all pointers that would otherwise reach rectangles below it in the hierarchy. Windows use this while they
    /// appear, because players can't have meant to touch anything in them yet.
    bool blocksPointers = false;
    /// Hides the world completely if it fills the screen.
    bool hidesWorld = false;
    /// Draws a soft shadow behind its graphic, so that it can be read on top of the world.
    bool hasShadow = false;

    // The next four fields also affect all rectangles below this one in the hierarchy
    float alpha = 1;
    bool clips = false;           // hides everything outside its upright bounding box on the screen
    bool receivesPointers = true; // if false, pointers pass through it
    bool enablesControls = true;

    // Set by a control on the same object, to show its state
    float light = 0; // brightness of its graphic: -1 is black, 1 is white
    float dimming = 0;

    // Position and state as of the last layout
    Vector2 Size() const { return _box.Size(); }
    /// Returns the box in UI units, relative to the pivot.
    const Box& LocalBox() const { return _box; }
    /// Returns the position of the pivot, in pixels from the screen's lower left corner.
    Vector2 ScreenPosition() const { return _toScreen.origin; }
    Vector2 ToScreen(Vector2 local) const { return _toScreen(local); }
    /// Converts a point on the screen to UI units, relative to the pivot.
    Vector2 ToLocal(Vector2 screen) const { return _toScreen.ApplyInverse(screen); }
    /// Whether a point on the screen is inside the rectangle. False where it is clipped.
    bool Contains(Vector2 screen) const { return _clip.Contains(screen) && _box.Contains(ToLocal(screen)); }
    /// False if this rectangle or one of its ancestors disables controls.
    bool IsInteractable() const { return _isInteractable; }

    /// Moves the pivot to a point on the screen. Takes effect with the next layout.
    void MoveToScreen(Vector2 screen);

    /// Returns the preferred size for this available width.
    Vector2 Measure(float width) const;

    // Components on the same object, which register themselves; at most one of each
    Graphic* graphic = nullptr;
    Arrangement* arrangement = nullptr;
    Handle<Rectangle> held; // the descendant that this rectangle adapts its size to, unless it has an arrangement
    /// Sets the box that an arrangement assigns to this rectangle, in units of its parent.
    void SetSlot(const Box& slot) { _slot = slot; }
    const Box& Slot() const { return _slot; }

private:
    friend class Canvas;

    Box _slot;
    Box _box;
    Affine _parentToScreen;
    Affine _toScreen;
    Box _clip; // part of the screen that it is clipped to, in pixels
    float _totalAlpha = 1;
    bool _isReachable = true; // by pointers
    Rectangle* _blocker =
        nullptr; // the highest of this rectangle and its ancestors that blocks pointers; null if none does
    bool _isInteractable = true;
};

/// The visible content of a rectangle.
class Graphic : public Component {
public:
    void OnCreated() override { Area().graphic = this; }
    void OnDestroyed() override { Area().graphic = nullptr; }

    Rectangle& Area() const { return Object().Get<Rectangle>(); }

    /// Paints the content. The painter's origin is the rectangle's pivot.
    virtual void Paint(Painter& painter, const Box& box) = 0;
    virtual Vector2 Measure(float /*width*/) { return {}; }
};

/// Positions the direct children of its rectangle.
class Arrangement : public Component {
public:
    void OnCreated() override { Object().Get<Rectangle>().arrangement = this; }
    void OnDestroyed() override { Object().Get<Rectangle>().arrangement = nullptr; }

    virtual void Arrange(const Box& box) = 0;
    virtual Vector2 Measure(float width) const = 0;
};

} // namespace platform
