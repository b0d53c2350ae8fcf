#pragma once

#include "platform/drawing/Color.h"
#include "platform/drawing/flat/Flat.h"
#include "platform/drawing/flat/Font.h"

#include <limits>
#include <optional>

namespace platform {

enum class Align { Start, Middle, End }; // left to right, top to bottom

struct TextStyle {
    const Font* font = &Font::Regular();
    float size = 20; // the height of a text
    Align align = Align::Start;
    bool wraps = false;      // at spaces, where the width ends; gets smaller where that leaves a long word whole
    bool cuts = true;        // without wraps: where the width ends, with three dots
    bool shrinks = false;    // before it is cut, to two thirds at most
    bool readsMarks = false; // <color=red>, <color=#FFBF4D>, <size=70%>, <b>, each until its </...> or the end

    bool operator==(const TextStyle&) const = default;
};

/// Where the letters of a text stand. Needs no window.
struct TextLayout {
    struct Glyph {
        char32_t letter = 0;
        Vector2 place; // of its foot, from the upper left corner of the text; below is negative
        const Font* font = nullptr;
        float size = 0;
        std::optional<Color> color; // of its own
    };

    std::vector<Glyph> glyphs; // those that are seen
    Vector2 size;              // of the box around all lines
    bool isBroken = false;     // a line was wrapped or cut, so a larger width gives another layout

    /// Lines are aligned within the longest of them.
    static TextLayout Of(std::string_view text, const TextStyle& style,
                         float width = std::numeric_limits<float>::infinity());
};

/// A colour by its English name or as #RRGGBB or #RRGGBBAA; nothing for other words.
std::optional<Color> ParseColor(std::string_view word);

} // namespace platform
