/*
 * Paints the graphics that need more than a single plain sprite. An icon stack blends its layers
 * on the processor and keeps the result until its size in pixels changes, while plates and photos
 * are put together from sprites on every call.
 */
#include "platform/ui/Image.h"

#include <algorithm>
#include <cmath>

namespace platform {

namespace {

/// Draws the icons in a square with this number of pixels per side.
Texture Combine(const std::vector<IconStack::Layer>& layers, int side) {
    Texture picture{side, side};
    // Even where nothing is drawn, pixels have a colour, because it is mixed into the smooth edges of the icons.
    std::vector<Color> pixels(static_cast<size_t>(side) * side, Style::Faded(layers.front().color, 0));
    for (const IconStack::Layer& layer : layers) {
        const AlphaMask mask = layer.icon->Draw(side);
        // The mask's top is measured from the opposite edge to y: with a side of 64 and a top of
        // 60, its first row lands in row 4.
        const int left = mask.left, top = side - mask.top;
        for (int y = std::max(top, 0); y < std::min(top + mask.height, side); ++y) {
            for (int x = std::max(left, 0); x < std::min(left + mask.width, side); ++x) {
                const float cover =
                    layer.color.a * static_cast<float>(mask.pixels[(y - top) * mask.width + x - left]) / 255;
                if (cover > 0) {
                    Color& pixel = pixels[static_cast<size_t>(y) * side + x];
                    // Half cover over a pixel with alpha 0.5 gives 0.75, and the colour moves by
                    // 0.5 / 0.75, two thirds, towards the layer. The check above prevents a
                    // division by zero.
                    const float total = cover + pixel.a * (1 - cover);
                    pixel = Mix(pixel, layer.color, cover / total);
                    pixel.a = total;
                }
            }
        }
    }
    for (const Color& pixel : pixels) {
        for (const float part : {pixel.r, pixel.g, pixel.b, pixel.a}) {
            picture.pixels.push_back(static_cast<uint8_t>(std::lround(part * 255)));
        }
    }
    return picture;
}

} // namespace

void IconStack::Paint(Painter& painter, const Box& box) {
    const float scale = painter.transform.right.Length();
    const Vector2 size = box.Size() * scale;
    const float side = std::floor(std::min(size.x, size.y));
    // Combine needs at least one pixel and one layer, whose colour it takes for the background.
    if (side < 1 || _layers.empty()) {
        return;
    }
    const int pixels = std::min(static_cast<int>(side), UiAtlas::MaxSide);
    if (!_picture || _picture->width != pixels) {
        _picture = std::make_shared<const Texture>(Combine(_layers, pixels));
    }
    painter.Draw(Sprite::Of(_picture), {box.min, box.min + Vector2{side, side} * (1 / scale)}, Color{});
}

void Plate::Paint(Painter& painter, const Box& box) {
    if (depth > 0) {
        painter.Draw(Sprite::Halo(corner, depth), {box.min - Vector2{0, depth * 0.4f}, box.max}, Style::Shadow);
    }
    painter.Draw(Sprite::Round(corner), box, face);
    if (edge.a > 0) {
        painter.Draw(Sprite::Line(corner, 1), box, {edge, Style::Faded(edge, 0.5f)});
    }
}

void Photo::Paint(Painter& painter, const Box& box) {
    if (picture) {
        const Vector2 size = picture->Size();
        const Vector2 room = box.Size();
        // The larger ratio fills the box: a picture of 200 by 100 in a box of 100 by 100 keeps its
        // size and sticks out by 50 on the left and right.
        const Vector2 half = size * (0.5f * std::max(room.x / size.x, room.y / size.y));
        const Vector2 middle = box.Middle();
        painter.Draw(Sprite::Of(picture), {middle - half, middle + half}, light);
    }
}

} // namespace platform
