#pragma once

#include "platform/ui/Rectangle.h"

namespace platform {

class Interface;

/// The root of a part of the interface. It covers the whole screen. Lengths are in UI units, of which at least 1280 by
/// 720 (the reference size) fit on every screen. Screens with other proportions have more room at the edges.
class Canvas final : public Component {
public:
    static constexpr Vector2 ReferenceSize{1280, 720};

    /// Canvases with a higher order are on top.
    explicit Canvas(Interface& interface, int order = 0) : _interface(interface), _order(order) {}

    void OnEnabled() override;
    void OnDisabled() override;

    Interface& Owner() const { return _interface; }
    int Order() const { return _order; }
    /// Returns the number of pixels per UI unit.
    float Scale() const { return _scale; }

    // Called by the interface
    void LayOut(Vector2 screen);
    void Paint(Painter& painter) const;
    /// Returns the rectangle that receives pointers at this point; null if there is none.
    Rectangle* Find(Vector2 screen) const;
    /// Whether the canvas covers the world completely.
    bool HidesWorld(Vector2 screen) const;
    /// Returns all active rectangles below the root, as of the last layout, from back to front.
    const std::vector<Rectangle*>& Shown() const { return _shown; }

private:
    void Place(Rectangle& rectangle, const Rectangle& parent);
    void PlaceBelow(const Rectangle& parent);

    Interface& _interface;
    const int _order;
    float _scale = 1;
    std::vector<Rectangle*> _shown; // later ones are on top
};

} // namespace platform
