#pragma once

#include "platform/drawing/flat/Painter.h"
#include "platform/ui/Rectangle.h"
#include "platform/ui/Style.h"

namespace platform {

class Image final : public Graphic {
public:
    explicit Image(const Sprite& sprite, const Tint& tint = Color{}) : sprite(sprite), tint(tint) {}

    void Paint(Painter& painter, const Box& box) override { painter.Draw(sprite, box, tint, fill); }
    /// Returns the size of the texture; zero if there is none.
    Vector2 Measure(float) override {
        return sprite.texture
                   ? Vector2{static_cast<float>(sprite.texture->width), static_cast<float>(sprite.texture->height)}
                   : Vector2{};
    }

    Sprite sprite;
    Tint tint;
    Fill fill;
};

/// Covers its whole box with a picture. The rectangle has to clip the parts that don't fit.
class Photo final : public Graphic {
public:
    void Paint(Painter& painter, const Box& box) override;

    std::shared_ptr<const Texture> picture;
    Tint light = Color{};
};

/// Icons on top of each other, each in its own colour. They are combined in a texture, which is drawn much faster than
/// the separate icons.
class IconStack final : public Graphic {
public:
    struct Layer {
        const Icon* icon;
        Color color;
    };

    explicit IconStack(std::vector<Layer> layers) : _layers(std::move(layers)) {}

    void Paint(Painter& painter, const Box& box) override;

private:
    const std::vector<Layer> _layers; // from bottom to top
    std::shared_ptr<const Texture> _picture;
};

/// A raised or sunken surface with an edge and a shadow.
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
