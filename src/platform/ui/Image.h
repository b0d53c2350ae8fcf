#pragma once

#include "platform/drawing/flat/Painter.h"
#include "platform/ui/Rectangle.h"
#include "platform/ui/Style.h"

namespace platform {

class Image final : public Graphic {
public:
    explicit Image(const Sprite& sprite, const Tint& tint = Color{}) : sprite(sprite), tint(tint) {}

    void Paint(Painter& painter, const Box& box) override { painter.Draw(sprite, box, tint, fill); }
    /// An image wants to be as large as its texture.
    Vector2 Measure(float) override {
        return sprite.texture
                   ? Vector2{static_cast<float>(sprite.texture->width), static_cast<float>(sprite.texture->height)}
                   : Vector2{};
    }

    Sprite sprite;
    Tint tint;
    Fill fill;
};

/// Fills its whole box with a picture, and cuts off what has no room there.
class Photo final : public Graphic {
public:
    void Paint(Painter& painter, const Box& box) override;

    std::shared_ptr<const Texture> picture;
    Tint light = Color{};
};

/// A raised or sunken piece of the interface: a face with an edge, and a shadow around it.
class Plate final : public Graphic {
public:
    explicit Plate(const Tint& face, const Color& edge = {0, 0, 0, 0}, float depth = 0)
        : face(face), edge(edge), depth(depth) {}

    void Paint(Painter& painter, const Box& box) override;

    Tint face;
    Color edge;
    float depth; // how far the shadow reaches
    float corner = Style::Corner;
};

} // namespace platform
