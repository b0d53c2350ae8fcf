/*
 * Lays out text on demand and keeps the result for measuring and painting. Paint, Measure and
 * BoundsOfText all go through LayOut, which decides whether the kept layout still fits the
 * requested width, style and language.
 */
#include "platform/ui/Text.h"

#include "core/text/Languages.h"

namespace platform {

namespace {

float Part(float room, Align align) {
    return align == Align::Start ? 0 : align == Align::Middle ? room / 2 : room;
}

} // namespace

void Text::Paint(Painter& painter, const Box& box) {
    const TextLayout& layout = LayOut(box.Size().x);
    painter.clip = painter.clip.Expanded(1); // lines start at whole pixels, which may move them slightly out of the box
    const Box bounds = BoundsOfText(box);
    // The two passes have separate caches, so neither overwrites what the other has prepared.
    painter.Draw(layout, {bounds.min.x, bounds.max.y}, color, painter.softness > 0 ? _shadow : _painted);
}

Vector2 Text::Measure(float width) {
    return LayOut(width).size;
}

Box Text::BoundsOfText(const Box& box) {
    const Vector2 size = Measure(box.Size().x);
    const Vector2 room = box.Size() - size;
    const float left = box.min.x + Part(room.x, style.align);
    const float top = box.max.y - Part(room.y, vertically);
    return {{left, top - size.y}, {left + size.x, top}};
}

const TextLayout& Text::LayOut(float width) {
    constexpr float Rounding = 0.01f;
    const int language = core::Languages::Shared().Version();
    if (!_isValid || width < _minWidth - Rounding || width > _maxWidth + Rounding || _lastStyle != style ||
        _lastLanguage != language) {
        _layout = TextLayout::Of(_text.ToText(), style, width);
        // Both were prepared for the old layout.
        _painted = {};
        _shadow = {};
        _isValid = true;
        _lastStyle = style;
        _lastLanguage = language;
        // Any width in this range would give the same lines. Text that takes 120 of 300 without
        // being constrained stays valid from 120 upwards; if it was constrained at 200 and takes
        // 180, only from 180 to 200.
        _minWidth = std::min(width, _layout.size.x);
        _maxWidth = _layout.isConstrained ? width : std::numeric_limits<float>::infinity();
    }
    return _layout;
}

} // namespace platform
