#pragma once

#include "platform/drawing/Color.h"
#include "platform/drawing/flat/Flat.h"
#include "platform/drawing/flat/Font.h"

#include <limits>
#include <optional>

namespace platform {

enum class Align { Start, Middle, End }; // from left to right, or from top to bottom

struct TextStyle {
    const Font* font = &Font::Regular();
    float size = 20; // font size in UI units
    Align align = Align::Start;
    // Breaks lines at spaces and hyphens; if a word is too wide, the text may shrink to two thirds to keep it whole.
    bool wraps = false;
    // If lines don't wrap: shortens those that are too wide, and adds an ellipsis; numbers shrink instead.
    bool truncates = true;
    bool shrinks = false; // shrinks text to as little as two thirds of its size before cutting it
    // Reads <color=red>, <color=#FFBF4D>, <size=70%> and <b>; each applies until its closing tag or the end.
    bool parsesMarkup = false;

    bool operator==(const TextStyle&) const = default;
};

/// The positions of a text's glyphs. Works without a window.
struct TextLayout {
    struct Glyph {
        char32_t codePoint = 0;
        Vector2 position; // on the baseline, from the text's upper left corner; y is negative
        const Font* font = nullptr;
        float size = 0;
        std::optional<Color> color; // replaces the colour of the text
    };

    std::vector<Glyph> glyphs;  // visible ones only
    Vector2 size;               // size of the box around all lines
    bool isConstrained = false; // a line was wrapped, cut or shrunk, so a larger width would change the layout

    /// Arranges text in lines. They are aligned relative to the longest one.
    static TextLayout Of(std::string_view text, const TextStyle& style,
                         float width = std::numeric_limits<float>::infinity());
};

/// Parses one of the common English colour names, #RRGGBB or #RRGGBBAA. Returns nullopt for anything else.
std::optional<Color> ParseColor(std::string_view word);

} // namespace platform
