#pragma once

#include "platform/drawing/flat/Font.h"
#include "platform/drawing/flat/Icons.h"
#include "platform/drawing/flat/Texture.h"

#include <algorithm>

namespace platform {

/// Glyphs, icons and rounded corners in one texture, so that the interface takes few draw calls. Each image is drawn on
/// its first use, in exactly the size that is shown.
class UiAtlas {
public:
    struct Entry {
        int x = 0; // in the texture
        int y = 0;
        int width = 0;
        int height = 0;
        int left = 0; // pixels from the drawing position to the left edge
        int top = 0;
    };
    /// The number of horizontal positions within a pixel at which a glyph can be drawn.
    static constexpr int Shifts = 4;
    /// Images are drawn with at most this many pixels per side. Larger ones are stretched.
    static constexpr int MaxSide = 500;

    UiAtlas();

    // `softness` blurs the image and extends it by this many pixels, for shadows.
    Entry Glyph(const Font& font, char32_t codePoint, int pixels, int shift, int softness = 0);
    Entry Symbol(const Icon& icon, int pixels, int softness = 0);
    /// Returns a square with rounded corners and a middle of two pixels, which can be stretched. It is filled if
    /// `lineWidth` is 0. If `softness` isn't 0, its edge fades over this many pixels, both inwards and outwards.
    Entry Round(int radius, int lineWidth, int softness);
    /// Returns the size of each corner, which must not be stretched. If the softness isn't larger than the radius, the
    /// four corners without a middle form a circle.
    static int CornerOf(int radius, int lineWidth, int softness) {
        return std::max({radius, lineWidth, softness}) + softness;
    }

    const std::shared_ptr<Texture>& Picture() const { return _texture; }
    /// Incremented when the atlas is cleared to make room. Earlier entries are then invalid.
    int Generation() const { return _generation; }

private:
    struct Key {
        const void* source;
        char32_t what;
        int size;
        int variant;
        int softness;

        bool operator==(const Key&) const = default;
    };
    struct KeyHash {
        size_t operator()(const Key& key) const;
    };

    template <class Draw>
    Entry Get(const Key& key, Draw&& draw);
    Entry Place(const AlphaMask& mask);

    std::shared_ptr<Texture> _texture = std::make_shared<Texture>();
    std::unordered_map<Key, Entry, KeyHash> _entries;
    int _x = 0;
    int _y = 0;
    int _rowHeight = 0;
    int _generation = 0;
};

} // namespace platform
