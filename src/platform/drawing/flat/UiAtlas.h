#pragma once

#include "platform/drawing/flat/Font.h"
#include "platform/drawing/flat/Icons.h"
#include "platform/drawing/flat/Texture.h"

#include <algorithm>

namespace platform {

/// Letters, icons and corners side by side in one texture, so that an interface is drawn in one go. Each is
/// drawn at the size in which it is seen, when it is seen first.
class UiAtlas {
public:
    struct Entry {
        int x = 0; // in the texture
        int y = 0;
        int width = 0;
        int height = 0;
        int left = 0; // where it begins, like an AlphaMask's
        int top = 0;
    };
    /// A letter can stand at this many places between two pixels.
    static constexpr int Shifts = 4;
    /// Pixels of the largest; what is larger is stretched.
    static constexpr int LargestSide = 500;

    UiAtlas();

    // A softness spreads their edges over that many pixels around them, for shadows.
    Entry Glyph(const Font& font, char32_t letter, int pixels, int shift, int softness = 0);
    Entry Symbol(const Icon& icon, int pixels, int softness = 0);
    /// A square with round corners, two pixels wider than these. It is filled when the line's width is zero. A softness
    /// lets its edge fade over that many pixels inside and outside of it.
    Entry Round(int radius, int lineWidth, int softness);
    /// How much of it keeps its shape at each end. Round ends that are no softer than their radius meet as a circle.
    static int CornerOf(int radius, int lineWidth, int softness) {
        return std::max({radius, lineWidth, softness}) + softness;
    }

    const std::shared_ptr<Texture>& Picture() const { return _texture; }
    /// Counts up when all was thrown away to make room; stencils from before are void then.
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
    Entry Place(const AlphaMask& stamp);

    std::shared_ptr<Texture> _texture = std::make_shared<Texture>();
    std::unordered_map<Key, Entry, KeyHash> _known;
    int _x = 0;
    int _y = 0;
    int _rowHeight = 0;
    int _generation = 0;
};

} // namespace platform
