#pragma once

#include <cstdint>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace platform {

/// The letters of the read-outs as one grey picture. Without a font file it has none.
class Font {
public:
    struct Glyph {
        int x = 0; // in the picture
        int y = 0;
        int width = 0;
        int height = 0;
        int left = 0; // from the pen to the picture's left edge
        int top = 0;  // from the base line up to its upper edge
        int advance = 0;
    };
    static constexpr int Width = 512;
    static constexpr int Height = 512;

    explicit Font(int pixelHeight);

    /// Calls with each letter of a UTF-8 text; letters the font lacks are shown as a question mark.
    template <class F>
    void ForEach(std::string_view text, F&& call) const {
        for (size_t i = 0; i < text.size();) {
            auto glyph = _glyphs.find(NextCodePoint(text, i));
            if (glyph == _glyphs.end()) {
                glyph = _glyphs.find('?');
            }
            if (glyph != _glyphs.end()) {
                call(glyph->second);
            }
        }
    }

    int LineHeight() const { return _lineHeight; }
    const std::vector<uint8_t>& Pixels() const { return _pixels; }

private:
    static char32_t NextCodePoint(std::string_view text, size_t& place);

    int _lineHeight = 0;
    std::unordered_map<char32_t, Glyph> _glyphs;
    std::vector<uint8_t> _pixels;
};

} // namespace platform
