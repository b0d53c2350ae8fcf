#pragma once

#include "platform/drawing/flat/FlatList.h"
#include "platform/drawing/flat/Polygon.h"
#include "platform/drawing/flat/Sprite.h"
#include "platform/drawing/flat/TextLayout.h"
#include "platform/drawing/flat/UiAtlas.h"

namespace platform {

/// How much of a sprite is visible, and from which side it fills up. Clockwise starts at the top.
struct Fill {
    enum class From { Left, Right, Bottom, Top, Clockwise };

    From from = From::Left;
    float amount = 1; // visible fraction of the sprite, from 0 to 1
};

struct Tint {
    Tint(const Color& color) : upper(color), lower(color) {}
    Tint(const Color& upper, const Color& lower) : upper(upper), lower(lower) {}

    Color upper;
    Color lower;
};

/// The glyphs of a layout as they were last painted, to be reused until something changes.
class PaintedText {
private:
    friend class Painter;

    struct Glyph {
        Box box; // pixels from the upper left corner of the text
        Vector2 texture;
        const std::optional<Color>* color; // points into the layout; null if the glyph has no colour of its own
    };

    std::vector<Glyph> _glyphs;
    Box _bounds;
    float _scale = 0;
    int _shift = 0;
    int _softness = 0;
    int _generation = -1;
};

/// Paints sprites and text into a FlatList. Anything that isn't rotated is aligned to whole pixels, except text, which
/// is aligned to quarters of a pixel horizontally.
class Painter {
public:
    Painter(FlatList& list, UiAtlas& atlas) : _list(list), _atlas(atlas) {}

    // Settings that apply to everything painted from now on
    Affine transform; // from UI units to pixels
    Box clip{{-1e6f, -1e6f}, {1e6f, 1e6f}};
    float alpha = 1;
    float light = 0;          // changes the brightness of all colours: -1 is black, 1 is white
    std::optional<Color> ink; // replaces all colours
    int softness = 0;         // pixels over which edges fade, for shadows

    void Draw(const Sprite& sprite, const Box& box, const Tint& tint, const Fill& fill = {});
    /// Paints text with its upper left corner at this position. If the layout has changed, pass a new PaintedText.
    void Draw(const TextLayout& text, Vector2 corner, const Color& color, PaintedText& painted);
    void Draw(const TextLayout& text, Vector2 corner, const Color& color) {
        PaintedText painted;
        Draw(text, corner, color, painted);
    }

    /// Adds a quad in pixels, without applying any settings.
    void DrawRaw(const std::shared_ptr<const Texture>& texture, const FlatVertex (&corners)[4]) {
        _list.AddQuad(texture, corners);
    }

private:
    struct Corner {
        Vector2 position;
        Vector2 texture;
        float height; // vertical position in the sprite, from 0 to 1
        float opacity = 1;
        friend Corner Interpolate(const Corner& a, const Corner& b, float share) {
            return {a.position + (b.position - a.position) * share, a.texture + (b.texture - a.texture) * share,
                    a.height + (b.height - a.height) * share, a.opacity + (b.opacity - a.opacity) * share};
        }
    };
    using Shape = Polygon<Corner>;
    struct Piece; // the sprite that is being painted

    void DrawSliced(const Piece& piece, const Box& box, const Box& texture, float border, float textureBorder,
                    bool isHollow);
    void DrawPart(const Piece& piece, const Box& box, const Box& texture);
    void DrawShape(const Piece& piece, Shape shape);
    uint32_t Pack(Color color) const;
    void Prepare(const TextLayout& text, PaintedText& painted, float scale, int shift);

    FlatList& _list;
    UiAtlas& _atlas;
};

} // namespace platform
