#pragma once

#include "platform/drawing/flat/AlphaMask.h"

#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>

namespace platform {

/// A font of one weight. Lengths are relative to the font size, so they apply to every size. Measuring text doesn't
/// need a window.
class Font {
public:
    /// Returns one of the game's fonts, always the same object.
    static const Font& Regular();
    static const Font& Bold();

    /// Takes each glyph from the first file that has it. Without any file, text still has a size, but is invisible.
    explicit Font(const std::vector<std::filesystem::path>& files);
    ~Font();

    /// Returns the distance from the start of a character to the start of the next.
    float Advance(char32_t codePoint) const;
    /// Returns the distance from the top of a line to its baseline.
    float Ascent() const { return _ascent; }
    float LineHeight() const { return _lineHeight; }

    /// Draws a glyph with its baseline at the origin, shifted to the right by a fraction of a pixel.
    AlphaMask Draw(char32_t codePoint, int pixels, float shift) const;

private:
    struct Faces;
    struct Found;

    Found Find(char32_t codePoint) const;

    std::unique_ptr<Faces> _faces;
    float _ascent = 0.95f;
    float _lineHeight = 1.2f;
    mutable std::unordered_map<char32_t, float> _advances;
};

} // namespace platform
