#pragma once

#include "platform/ui/Rectangle.h"

namespace platform {

class Interface;

/// The root of a part of the interface, over the whole screen. At least the reference size of units fits on every
/// screen, so a view that fits into it fits everywhere; longer screens have more room at their sides.
class Canvas final : public Component {
public:
    static constexpr Vector2 ReferenceSize{1280, 720};

    /// Canvases of higher order lie on top.
    explicit Canvas(Interface& interface, int order = 0) : _interface(interface), _order(order) {}

    void OnEnabled() override;
    void OnDisabled() override;

    Interface& Owner() const { return _interface; }
    int Order() const { return _order; }
    /// Pixels of the screen in a unit.
    float Scale() const { return _scale; }

    // What the interface calls
    void LayOut(Vector2 screen);
    void Paint(Painter& painter) const;
    /// The topmost touchable rectangle there.
    Rectangle* Find(Vector2 screen) const;
    /// Whether nothing of what lies behind can be seen.
    bool HidesWorld(Vector2 screen) const;
    /// The rectangles that are seen since the last layout, from back to front.
    const std::vector<Rectangle*>& Shown() const { return _shown; }

private:
    void Place(Rectangle& rectangle, const Rectangle& parent);
    void PlaceBelow(const Rectangle& parent);

    Interface& _interface;
    const int _order;
    float _scale = 1;
    std::vector<Rectangle*> _shown; // the later ones lie on top
};

} // namespace platform
