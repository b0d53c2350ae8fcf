#pragma once

#include "platform/drawing/flat/Painter.h"
#include "platform/ui/Rectangle.h"

namespace platform {

/// Lays its letters out anew only when it or its width has changed.
class Text final : public Graphic {
public:
    explicit Text(std::string_view text, const TextStyle& style = {}, const Color& color = {})
        : style(style), color(color), _text(text) {}

    const std::string& Get() const { return _text; }
    void Set(std::string_view text) {
        if (text != _text) {
            _text = text;
            _isKnown = false;
        }
    }

    TextStyle style;
    Color color;
    Align vertically = Align::Middle;

    void Paint(Painter& painter, const Box& box) override;
    Vector2 Measure(float width) override;

private:
    const TextLayout& LayOut(float width);

    std::string _text;
    TextLayout _layout;
    PaintedText _painted;
    PaintedText _shadow;
    bool _isKnown = false;
    TextStyle _knownStyle;
    float _least = 0; // widths that give this layout
    float _most = 0;
};

} // namespace platform
