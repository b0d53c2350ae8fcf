/*
 * Packs single-channel images of glyphs, icons and rounded squares into one texture and remembers
 * where each one went. Glyph, Symbol and Round pass a key to Get, which draws the image only if
 * the key is unknown and lets Place copy it in. Place fills rows from left to right, then
 * downwards, and wipes the whole atlas when the next image doesn't fit. An entry is therefore
 * valid only while Generation returns the same number.
 */
#include "platform/drawing/flat/UiAtlas.h"

#include <algorithm>
#include <cmath>

namespace platform {

namespace {

constexpr int Width = 1024;
constexpr int Height = 4096; // full size from the start: a larger texture would have to be allocated during a match
constexpr int Gap = 1;       // empty pixels between images, so that they don't bleed into each other

// Coverage comes from the distance to the outline, which is negative inside. With radius 8 and
// neither line nor softness, `corner` is 8, `side` 18 and `half` 9. The leftmost pixel of a middle
// row is at -0.5 and gets full coverage; the one in the corner is at about 2.6 and stays empty.
AlphaMask DrawRound(int radius, int lineWidth, int softness) {
    const int corner = UiAtlas::CornerOf(radius, lineWidth, softness);
    const int side = 2 * corner + 2;
    AlphaMask mask{side, side, 0, side, std::vector<uint8_t>(static_cast<size_t>(side) * side)};
    const float half = corner + 1.0f - softness; // pixels from the centre to the edge of the shape
    for (int y = 0; y < side; ++y) {
        for (int x = 0; x < side; ++x) {
            const float dx = std::abs(x + 0.5f - side / 2.0f) - (half - radius);
            const float dy = std::abs(y + 0.5f - side / 2.0f) - (half - radius);
            const float outside = std::hypot(std::max(dx, 0.0f), std::max(dy, 0.0f)) +
                                  std::min(std::max(dx, dy), 0.0f) - static_cast<float>(radius);
            float cover = std::clamp(0.5f - outside, 0.0f, 1.0f);
            // Softness takes precedence: a soft shape is filled, and `lineWidth` then affects only
            // the size of its corners.
            if (softness > 0) {
                const float t = std::clamp(0.5f - outside / (2 * softness), 0.0f, 1.0f);
                cover = t * t * (3 - 2 * t);
            } else if (lineWidth > 0) {
                // Subtracts the same shape, shrunk by the line width. With a width of 2, pixels at
                // -0.5 and -1.5 stay full, and one at -2.5 drops to 0.
                cover -= std::clamp(0.5f - outside - lineWidth, 0.0f, 1.0f);
            }
            mask.pixels[static_cast<size_t>(y) * side + x] = static_cast<uint8_t>(std::lround(cover * 255));
        }
    }
    return mask;
}

/// Returns the average of a square around each pixel. Works on rows first, then on columns.
std::vector<uint8_t> Blur(const std::vector<uint8_t>& pixels, int width, int height, int reach) {
    std::vector<uint8_t> rows(pixels.size());
    std::vector<uint8_t> blurred(pixels.size());
    const auto blur = [=](const std::vector<uint8_t>& from, std::vector<uint8_t>& to, int lines, int length,
                          int lineStep, int step) {
        for (int line = 0; line < lines; ++line) {
            int sum = 0;
            // Starts early so that the sum is complete at pixel 0. Pixels beyond the ends count as
            // 0. `to` must be another buffer than `from`, because leaving pixels are read after
            // their results were written.
            for (int i = -reach; i < length; ++i) {
                const int entering = i + reach;
                const int leaving = i - reach - 1;
                sum += entering < length ? from[static_cast<size_t>(line * lineStep + entering * step)] : 0;
                sum -= leaving >= 0 ? from[static_cast<size_t>(line * lineStep + leaving * step)] : 0;
                if (i >= 0) {
                    to[static_cast<size_t>(line * lineStep + i * step)] = static_cast<uint8_t>(sum / (2 * reach + 1));
                }
            }
        }
    };
    blur(pixels, rows, height, width, width, 1);
    blur(rows, blurred, width, height, 1, width);
    return blurred;
}

AlphaMask Soften(const AlphaMask& mask, int softness) {
    if (softness == 0 || mask.pixels.empty()) {
        return mask;
    }
    AlphaMask soft{
        mask.width + 2 * softness, mask.height + 2 * softness, mask.left - softness, mask.top + softness, {}};
    soft.pixels.resize(static_cast<size_t>(soft.width) * soft.height);
    for (int row = 0; row < mask.height; ++row) {
        std::copy_n(&mask.pixels[static_cast<size_t>(row) * mask.width], mask.width,
                    &soft.pixels[static_cast<size_t>(row + softness) * soft.width + softness]);
    }
    // Two passes spread the image by twice the reach: softness 6 gives reach 3 and fills the
    // padding of 6 exactly. A reach of 0 wouldn't blur at all.
    const int reach = std::max(1, softness / 2);
    soft.pixels = Blur(Blur(soft.pixels, soft.width, soft.height, reach), soft.width, soft.height, reach);
    for (uint8_t& pixel : soft.pixels) {
        pixel = static_cast<uint8_t>(std::min(255, 2 * pixel)); // so that even thin strokes have a visible shadow
    }
    return soft;
}

} // namespace

size_t UiAtlas::KeyHash::operator()(const Key& key) const {
    size_t hash = reinterpret_cast<size_t>(key.source) >> 4;
    for (const size_t part : {static_cast<size_t>(key.what), static_cast<size_t>(key.size),
                              static_cast<size_t>(key.variant), static_cast<size_t>(key.softness)}) {
        hash = (hash ^ part) * 0x9E3779B97F4A7C15u;
        hash ^= hash >> 29;
    }
    return hash;
}

UiAtlas::UiAtlas() {
    _texture->kind = Texture::Kind::Coverage;
    _texture->width = Width;
    _texture->height = Height;
    _texture->pixels.resize(static_cast<size_t>(Width) * Height);
}

// Fonts and icons are identified by their address, so they must stay alive and in place as long as
// their entries are used. A shift of 3 draws the glyph 0.75 pixels along.
UiAtlas::Entry UiAtlas::Glyph(const Font& font, char32_t codePoint, int pixels, int shift, int softness) {
    return Get({&font, codePoint, pixels, shift, softness},
               [&] { return Soften(font.Draw(codePoint, pixels, static_cast<float>(shift) / Shifts), softness); });
}

UiAtlas::Entry UiAtlas::Symbol(const Icon& icon, int pixels, int softness) {
    return Get({&icon, 0, pixels, 0, softness}, [&] { return Soften(icon.Draw(pixels), softness); });
}

UiAtlas::Entry UiAtlas::Round(int radius, int lineWidth, int softness) {
    return Get({nullptr, 0, radius, lineWidth, softness}, [&] { return DrawRound(radius, lineWidth, softness); });
}

template <class Draw>
UiAtlas::Entry UiAtlas::Get(const Key& key, Draw&& draw) {
    const auto known = _entries.find(key);
    // The right side of the assignment runs first. This matters because Place may clear
    // `_entries`; the new entry is inserted afterwards and survives.
    return known != _entries.end() ? known->second : _entries[key] = Place(draw());
}

UiAtlas::Entry UiAtlas::Place(const AlphaMask& mask) {
    Texture& texture = *_texture;
    // Must come before the wipe, which couldn't make room for such an image. Get stores the empty
    // entry, so the image isn't drawn again each time.
    if (mask.width > Width || mask.height > Height) {
        return {};
    }
    // At x = 1000, an image 30 wide would end at 1030, so it starts a new row below the tallest
    // image of the current one.
    if (_x + mask.width > Width) {
        _x = 0;
        _y += std::exchange(_rowHeight, 0) + Gap;
    }
    if (_y + mask.height > Height) {
        _entries.clear();
        std::ranges::fill(texture.pixels, 0);
        _x = _y = _rowHeight = 0;
        ++_generation;
    }
    for (int row = 0; row < mask.height; ++row) {
        std::copy_n(&mask.pixels[static_cast<size_t>(row) * mask.width], mask.width,
                    &texture.pixels[static_cast<size_t>(_y + row) * Width + _x]);
    }
    ++texture.revision;
    const Entry placed{_x, _y, mask.width, mask.height, mask.left, mask.top};
    _x += mask.width + Gap;
    _rowHeight = std::max(_rowHeight, mask.height);
    return placed;
}

} // namespace platform
