#pragma once

#include "core/text/LocalisedText.h"
#include "platform/drawing/flat/Painter.h"
#include "platform/ui/Rectangle.h"

namespace platform {

/// Shows text. It is only laid out again if the words, the style, the width or the language have changed.
class Text final : public Graphic {
public:
    explicit Text(core::LocalisedText text, const TextStyle& style = {}, const Color& color = {})
        : style(style), color(color), _text(std::move(text)) {}

    /// Returns the text in the current language.
    std::string Get() const { return _text.ToText(); }
    void Set(core::LocalisedText text) {
        if (text != _text) {
            _text = std::move(text);
            _isValid = false;
        }
    }

    TextStyle style;
    Color color;
    Align vertically = Align::Middle;

    void Paint(Painter& painter, const Box& box) override;
    Vector2 Measure(float width) override;
    /// Returns the box around the words themselves, which are usually smaller than their rectangle.
    Box BoundsOfText(const Box& box);

private:
    const TextLayout& LayOut(float width);

    core::LocalisedText _text;
    TextLayout _layout;
    PaintedText _painted;
    PaintedText _shadow;
    bool _isValid = false;
    int _lastLanguage = 0;
    TextStyle _lastStyle;
    float _minWidth = 0; // range of widths for which the layout is valid
    float _maxWidth = 0;
};

} // namespace platform
