#include "platform/ui/Rectangle.h"

namespace platform {

void Rectangle::MoveToScreen(Vector2 screen) {
    place.position = place.position + _parentToScreen.Undo(screen) - _parentToScreen.Undo(_toScreen.origin);
    _toScreen.origin = screen;
}

Vector2 Rectangle::Measure(float width) const {
    if (!fitsContentWidth && !fitsContentHeight) {
        return place.size;
    }
    const Vector2 wanted = arrangement ? arrangement->Measure(width)
                           : held      ? held->Measure(width + held->place.size.x)
                           : graphic   ? graphic->Measure(width)
                                       : Vector2{};
    return {fitsContentWidth ? wanted.x : place.size.x,
            fitsContentHeight ? std::min(wanted.y, mostHeight) : place.size.y};
}

} // namespace platform
