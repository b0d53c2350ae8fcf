#pragma once

#include "platform/drawing/flat/AlphaMask.h"

#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>

namespace platform {

/// Letters of one weight. Lengths are in heights of the text, so they hold at every size and need no window.
class Font {
public:
    /// The game's own fonts; the same ones at every call.
    static const Font& Regular();
    static const Font& Bold();

    /// Takes each letter from the first file that has it. Without any file texts are as long but not seen.
    explicit Font(const std::vector<std::filesystem::path>& files);
    ~Font();

    /// The way from one letter to the next.
    float Advance(char32_t letter) const;
    /// The height from the upper edge of a line to the feet of its letters.
    float Ascent() const { return _ascent; }
    float LineHeight() const { return _lineHeight; }

    /// Draws a letter with its foot at the origin, moved to the right by a share of a pixel.
    AlphaMask Draw(char32_t letter, int pixels, float shift) const;

private:
    struct Faces;
    struct Found;

    Found Find(char32_t letter) const;

    std::unique_ptr<Faces> _faces;
    float _ascent = 0.95f;
    float _lineHeight = 1.2f;
    mutable std::unordered_map<char32_t, float> _advances;
};

} // namespace platform
