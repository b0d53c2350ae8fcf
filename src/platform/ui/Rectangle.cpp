/*
 * Moves a rectangle to a screen point between layouts and works out its preferred size.
 */
#include "platform/ui/Rectangle.h"

namespace platform {

void Rectangle::MoveToScreen(Vector2 screen) {
    // Both points are converted to parent units, so the anchor's place cancels out.
    placement.position =
        placement.position + _parentToScreen.ApplyInverse(screen) - _parentToScreen.ApplyInverse(_toScreen.origin);
    // Lets a second call before the next layout measure from here.
    _toScreen.origin = screen;
}

Vector2 Rectangle::Measure(float width) const {
    if (!fitsContentWidth && !fitsContentHeight) {
        return placement.size;
    }
    const Vector2 wanted = arrangement ? arrangement->Measure(width)
                           : held      ? held->Measure(width + held->placement.size.x)
                           : graphic   ? graphic->Measure(width)
                                       : Vector2{};
    return {fitsContentWidth ? wanted.x : placement.size.x,
            fitsContentHeight ? std::min(wanted.y, maxHeight) : placement.size.y};
}

} // namespace platform
