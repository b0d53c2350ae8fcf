#include "platform/drawing/flat/Painter.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

namespace platform {

namespace {

Vector2 Rounded(Vector2 p) {
    return {std::round(p.x), std::round(p.y)};
}

Box ToTexture(const UiAtlas::Entry& entry) {
    const Vector2 corner{static_cast<float>(entry.x), static_cast<float>(entry.y)};
    return {corner, corner + Vector2{static_cast<float>(entry.width), static_cast<float>(entry.height)}};
}

} // namespace

/// A sprite, measured in pixels. If it is upright, `whole` is its final position on the screen; otherwise `turn` still
/// has to be applied.
struct Painter::Piece {
    const std::shared_ptr<const Texture> texture;
    const Tint& tint;
    const Fill& fill;
    Box whole;
    Affine turn;
    bool isFaded = false; // fades out towards its edges
};

void Painter::Draw(const Sprite& sprite, const Box& box, const Tint& tint, const Fill& fill) {
    const float scale = std::sqrt(std::abs(transform.right.x * transform.up.y - transform.right.y * transform.up.x));
    if (box.IsEmpty() || scale <= 0 || alpha <= 0 || fill.amount <= 0 || (sprite.isSymbol && !sprite.icon)) {
        return;
    }
    Piece piece{sprite.texture ? sprite.texture : _atlas.Picture(), tint, fill, {}, {}};
    if (transform.IsUpright()) {
        piece.whole = {Rounded(transform(box.min)), Rounded(transform(box.max))};
        // Thin lines stay visible on small screens.
        piece.whole.max = {std::max(piece.whole.max.x, piece.whole.min.x + 1),
                           std::max(piece.whole.max.y, piece.whole.min.y + 1)};
        if (piece.whole.Expanded(2 * sprite.softness * scale + static_cast<float>(softness))
                .Intersection(clip)
                .IsEmpty()) {
            return;
        }
    } else {
        piece.whole = {box.min * scale, box.max * scale};
        piece.turn = {transform.right * (1 / scale), transform.up * (1 / scale), transform.origin};
    }
    const Vector2 size = piece.whole.Size();
    const float shorter = std::min(size.x, size.y);
    const auto pixels = [=](float length) { return static_cast<int>(std::lround(length * scale)); };

    if (sprite.texture) {
        const Box all{{}, sprite.texture->Size()};
        if (sprite.keepsAspectRatio) {
            const Vector2 half = all.max * (0.5f * std::min(size.x / all.max.x, size.y / all.max.y));
            const Vector2 middle = piece.whole.Middle();
            piece.whole = {middle - half, middle + half};
        }
        const float border = std::min(std::round(sprite.border * scale), shorter / 2);
        piece.isFaded = sprite.isFaded;
        DrawSliced(piece, piece.whole, all, border, sprite.isFaded ? border * all.max.x / size.x : sprite.border,
                   false);
    } else if (sprite.icon) {
        const float stretch = std::max(1.0f, shorter / UiAtlas::MaxSide);
        const UiAtlas::Entry entry = _atlas.Symbol(*sprite.icon, static_cast<int>(shorter / stretch), softness);
        const Vector2 corner = piece.whole.min + Rounded((size - Vector2{shorter, shorter}) * 0.5f);
        const Vector2 offset{static_cast<float>(entry.left), static_cast<float>(entry.top - entry.height)};
        const Vector2 min = corner + offset * stretch;
        const Box texture = ToTexture(entry);
        DrawPart(piece, {min, min + texture.Size() * stretch}, texture);
    } else {
        const int soft = softness + (sprite.softness > 0 ? std::max(1, pixels(sprite.softness)) : 0);
        const int lineWidth = sprite.lineWidth > 0 ? std::max(1, pixels(sprite.lineWidth)) : 0;
        const int radius = std::min(pixels(sprite.radius), static_cast<int>(shorter / 2));
        const float corner = static_cast<float>(UiAtlas::CornerOf(radius, lineWidth, soft));
        const float stretch = std::max(1.0f, 2 * corner / UiAtlas::MaxSide);
        const auto drawn = [=](int length) {
            return static_cast<int>(std::ceil(static_cast<float>(length) / stretch));
        };
        const Box texture = ToTexture(_atlas.Round(drawn(radius), drawn(lineWidth), drawn(soft)));
        DrawSliced(piece, piece.whole.Expanded(static_cast<float>(soft)), texture, corner, texture.Size().x / 2 - 1,
                   lineWidth > 0);
    }
}

/// Draws a sprite in nine parts. The corners keep their size, while the sides and the middle are stretched.
void Painter::DrawSliced(const Piece& piece, const Box& box, const Box& texture, float border, float textureBorder,
                         bool isHollow) {
    const auto slices = [](float min, float max, float edge) {
        const float shown = std::min(edge, (max - min) / 2);
        return std::array{min, min + shown, max - shown, max};
    };
    const auto x = slices(box.min.x, box.max.x, border);
    const auto y = slices(box.min.y, box.max.y, border);
    const auto u = slices(texture.min.x, texture.max.x, textureBorder);
    const auto v = slices(texture.min.y, texture.max.y, textureBorder);
    // In the atlas, stretched parts start and end at pixel centres, so that the corners don't bleed into them.
    const float inset = piece.texture == _atlas.Picture() ? 0.5f : 0;
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) {
            if (!(isHollow && row == 1 && column == 1)) {
                const Vector2 in{column == 1 ? inset : 0, row == 1 ? inset : 0};
                // Texture rows are counted from the top, but `row` from the bottom.
                Box part{Vector2{u[column], v[2 - row]} + in, Vector2{u[column + 1], v[3 - row]} - in};
                if (inset > 0 && row == 1 && column == 1) {
                    part = {part.Middle(), part.Middle()}; // the same everywhere; a single point is drawn faster
                }
                DrawPart(piece, {{x[column], y[row]}, {x[column + 1], y[row + 1]}}, part);
            }
        }
    }
}

void Painter::DrawPart(const Piece& piece, const Box& box, const Box& texture) {
    if (box.IsEmpty()) {
        return;
    }
    const Vector2 whole = piece.whole.Size();
    const auto height = [&](float y) { return std::clamp((y - piece.whole.min.y) / whole.y, 0.0f, 1.0f); };
    Shape shape;
    shape.count = 4;
    shape.corners[0] = {box.min, {texture.min.x, texture.max.y}, height(box.min.y)};
    shape.corners[1] = {{box.max.x, box.min.y}, texture.max, height(box.min.y)};
    shape.corners[2] = {box.max, {texture.max.x, texture.min.y}, height(box.max.y)};
    shape.corners[3] = {{box.min.x, box.max.y}, texture.min, height(box.max.y)};
    if (piece.isFaded) {
        const Box inner = piece.whole.Expanded(-0.5f);
        for (int i = 0; i < 4; ++i) {
            shape.corners[i].opacity = inner.Contains(shape.corners[i].position) ? 1.0f : 0.0f;
        }
        // Quads are split into two triangles along the diagonal from the first corner. In the corners of the sprite,
        // this diagonal must start or end at the opaque point, otherwise the fade looks uneven.
        if (shape.corners[0].opacity == shape.corners[2].opacity) {
            std::rotate(shape.corners, shape.corners + 1, shape.corners + 4);
        }
    }

    const float amount = piece.fill.amount;
    if (amount >= 1) {
        DrawShape(piece, shape);
        return;
    }
    switch (piece.fill.from) {
    case Fill::From::Left:
        shape.Clip({1, 0}, piece.whole.min.x + whole.x * amount);
        break;
    case Fill::From::Right:
        shape.Clip({-1, 0}, -piece.whole.max.x + whole.x * amount);
        break;
    case Fill::From::Bottom:
        shape.Clip({0, 1}, piece.whole.min.y + whole.y * amount);
        break;
    case Fill::From::Top:
        shape.Clip({0, -1}, -piece.whole.max.y + whole.y * amount);
        break;
    case Fill::From::Clockwise: {
        const Vector2 middle = piece.whole.Middle();
        const float angle = 2 * std::numbers::pi_v<float> * amount;
        const Vector2 beyondEnd{std::cos(angle), -std::sin(angle)}; // points to the part that isn't visible yet
        Shape first = shape;
        first.Clip({-1, 0}, -middle.x);
        if (amount < 0.5f) {
            first.Clip(beyondEnd, beyondEnd.Dot(middle));
        } else {
            shape.Clip({1, 0}, middle.x);
            shape.Clip(beyondEnd, beyondEnd.Dot(middle));
            DrawShape(piece, shape);
        }
        shape = first;
        break;
    }
    }
    DrawShape(piece, shape);
}

void Painter::DrawShape(const Piece& piece, Shape shape) {
    Box bounds{{1e9f, 1e9f}, {-1e9f, -1e9f}};
    for (int i = 0; i < shape.count; ++i) {
        Vector2& p = shape.corners[i].position;
        p = piece.turn(p);
        bounds = {{std::min(bounds.min.x, p.x), std::min(bounds.min.y, p.y)},
                  {std::max(bounds.max.x, p.x), std::max(bounds.max.y, p.y)}};
    }
    if (!clip.Contains(bounds)) {
        shape.ClipTo(clip);
    }
    const auto vertex = [&](int i) {
        const Corner& corner = shape.corners[std::min(i, shape.count - 1)];
        Color color = Mix(piece.tint.lower, piece.tint.upper, corner.height);
        color.a *= corner.opacity;
        return FlatVertex{corner.position, corner.texture, Pack(color)};
    };
    for (int i = 1; i + 1 < shape.count; i += 2) {
        _list.AddQuad(piece.texture, {vertex(0), vertex(i), vertex(i + 1), vertex(i + 2)});
    }
}

void Painter::Draw(const TextLayout& text, Vector2 corner, const Color& color, PaintedText& painted) {
    const float scale = std::sqrt(std::abs(transform.right.x * transform.up.y - transform.right.y * transform.up.x));
    if (text.glyphs.empty() || scale <= 0 || alpha <= 0) {
        return;
    }
    const Vector2 exact = transform(corner);
    const float quarters = std::floor((exact.x - std::floor(exact.x)) * UiAtlas::Shifts);
    const bool isUpright = transform.IsUpright();
    const int shift = isUpright ? static_cast<int>(quarters) : 0;
    if (painted._scale != scale || painted._shift != shift || painted._softness != softness ||
        painted._generation != _atlas.Generation()) {
        Prepare(text, painted, scale, shift);
    }
    const Vector2 origin = isUpright ? Vector2{std::floor(exact.x), std::round(exact.y)} : Vector2{};
    const Box bounds{painted._bounds.min + origin, painted._bounds.max + origin};
    if (isUpright && bounds.Intersection(clip).IsEmpty()) {
        return;
    }
    const bool isWhole = isUpright && clip.Contains(bounds);
    const std::shared_ptr<const Texture> texture = _atlas.Picture();
    const uint32_t packed = Pack(color);
    for (const PaintedText::Glyph& glyph : painted._glyphs) {
        Color own = color;
        if (glyph.color) {
            own = **glyph.color;
            own.a *= color.a;
        }
        const Box box{glyph.box.min + origin, glyph.box.max + origin};
        const Vector2 size = box.Size();
        if (isWhole) {
            const uint32_t c = glyph.color ? Pack(own) : packed;
            const Vector2 t = glyph.texture;
            _list.AddQuad(texture, {{box.min, {t.x, t.y + size.y}, c},
                                    {{box.max.x, box.min.y}, t + size, c},
                                    {box.max, {t.x + size.x, t.y}, c},
                                    {{box.min.x, box.max.y}, t, c}});
            continue;
        }
        const Tint tint(own);
        const Fill all;
        Piece piece{texture, tint, all, box, {}};
        if (!isUpright) {
            piece.turn = {transform.right * (1 / scale), transform.up * (1 / scale), exact};
        }
        DrawPart(piece, box, {glyph.texture, glyph.texture + size});
    }
}

uint32_t Painter::Pack(Color color) const {
    const float goal = light > 0 ? 1.0f : 0.0f;
    color = Mix(color, {goal, goal, goal, color.a}, std::abs(light));
    if (ink) {
        color = {ink->r, ink->g, ink->b, ink->a * color.a};
    }
    color.a *= alpha;
    return FlatList::Pack(color);
}

void Painter::Prepare(const TextLayout& text, PaintedText& painted, float scale, int shift) {
    const float offset = static_cast<float>(shift) / UiAtlas::Shifts;
    painted._glyphs.clear();
    painted._bounds = {{1e9f, 1e9f}, {-1e9f, -1e9f}};
    painted._scale = scale;
    painted._shift = shift;
    painted._softness = softness;
    // Read first: if the atlas is cleared during the loop, the glyphs placed earlier are missing, and the text must be
    // prepared again.
    painted._generation = _atlas.Generation();
    for (const TextLayout::Glyph& glyph : text.glyphs) {
        const float x = glyph.position.x * scale + offset;
        const int quarter = static_cast<int>((x - std::floor(x)) * UiAtlas::Shifts);
        const int pixels = std::clamp(static_cast<int>(std::lround(glyph.size * scale)), 1, UiAtlas::MaxSide);
        const UiAtlas::Entry entry = _atlas.Glyph(*glyph.font, glyph.codePoint, pixels, quarter, softness);
        if (entry.width == 0) {
            continue;
        }
        const Vector2 min{std::floor(x) + entry.left, std::round(glyph.position.y * scale) + entry.top - entry.height};
        const Box box{min, min + Vector2{static_cast<float>(entry.width), static_cast<float>(entry.height)}};
        painted._glyphs.push_back(
            {box, {static_cast<float>(entry.x), static_cast<float>(entry.y)}, glyph.color ? &glyph.color : nullptr});
        painted._bounds = {{std::min(painted._bounds.min.x, box.min.x), std::min(painted._bounds.min.y, box.min.y)},
                           {std::max(painted._bounds.max.x, box.max.x), std::max(painted._bounds.max.y, box.max.y)}};
    }
}

} // namespace platform
