/*
 * Paints the insignia of the ranks as small lit reliefs, computed from vector icons, and animates
 * their arrival. SignOf chooses the materials for a rank and calls Paint, which turns the shield
 * and the symbol into coverage fields, blurs them into a height map and lights it pixel by pixel.
 * The finished texture is kept for each rank, so this slow work is done once. Shield and Rays
 * supply further sprites, and Arrive moves the layers of the view.
 */
#include "menu/results/RankSign.h"

#include "core/math/Angles.h"
#include "shell/resources/LootBoxColors.h"

#include <cmath>
#include <map>
#include <numbers>

namespace menu {

using namespace platform;
using core::Vector3;
using meta::ERankName;

namespace {

// The offsets and blur widths in Paint are also in pixels, so another size changes the look of the
// relief too.
constexpr int Side = 256; // width and height of an insignia in pixels

const Icon& ShieldIcon() {
    return Icon::FromPath(
        "M256 10C322 52 402 66 474 64C486 246 440 412 256 502C72 412 26 246 38 64C110 66 190 52 256 10Z");
}

/// A value for each pixel, row by row from the top.
class Field {
public:
    /// Returns the coverage of an icon that fills `part` of the width, `below` pixels below the centre.
    static Field Of(const Icon& icon, float part, int below) {
        Field field;
        const int pixels = static_cast<int>(std::lround(part * Side));
        const AlphaMask stamp = icon.Draw(pixels);
        const int left = (Side - pixels) / 2 + stamp.left;
        // The top of the stamp is measured upwards from the lower edge of the icon's square. A
        // part of 0.82 gives 210 pixels, so the square starts at 23 from the left and its lower
        // edge is at 233, before `below` moves it down.
        const int top = (Side + pixels) / 2 - stamp.top + below;
        for (int y = 0; y < stamp.height; ++y) {
            for (int x = 0; x < stamp.width; ++x) {
                // A shifted icon can reach past the image. Without this check, its pixels would
                // land in a neighbouring row or outside the vector.
                if (left + x >= 0 && left + x < Side && top + y >= 0 && top + y < Side) {
                    field._values[(top + y) * Side + left + x] =
                        static_cast<float>(stamp.pixels[y * stamp.width + x]) / 255;
                }
            }
        }
        return field;
    }

    // Positions outside the image take the nearest edge pixel, so that blurs and slopes can read
    // across the border.
    float At(int x, int y) const { return _values[std::clamp(y, 0, Side - 1) * Side + std::clamp(x, 0, Side - 1)]; }

    /// Blurs the field. Its edges become slopes about four times as wide as `reach`.
    Field Softened(int reach) const {
        Field soft = *this;
        // One pass would turn an edge into a straight ramp with a crease at both ends, and the
        // second rounds it off. Splitting a pass into a row and a column is cheaper: a reach of 5
        // reads 11 + 11 samples per pixel instead of 11 * 11.
        for (int pass = 0; pass < 2; ++pass) {
            soft = soft.Blurred(reach, 1, 0).Blurred(reach, 0, 1);
        }
        return soft;
    }

private:
    Field Blurred(int reach, int right, int down) const {
        // The result needs its own field, because the averages must read values that aren't
        // blurred yet.
        Field blurred;
        for (int y = 0; y < Side; ++y) {
            for (int x = 0; x < Side; ++x) {
                float sum = 0;
                for (int i = -reach; i <= reach; ++i) {
                    sum += At(x + i * right, y + i * down);
                }
                blurred._values[y * Side + x] = sum / static_cast<float>(2 * reach + 1);
            }
        }
        return blurred;
    }

    std::vector<float> _values = std::vector<float>(size_t{Side} * Side);
};

struct Materials {
    Color metal;
    Color enamel;
};

/// Returns the materials for a rank. Higher ranks get more precious ones.
Materials MaterialsOf(ERankName rank) {
    using enum meta::ELootBoxType;
    constexpr Color Green{0.10f, 0.42f, 0.30f}, Blue{0.10f, 0.30f, 0.66f}, Red{0.62f, 0.13f, 0.16f},
        Purple{0.36f, 0.18f, 0.62f}, Night{0.09f, 0.12f, 0.24f};
    const std::pair<meta::ELootBoxType, Color> rows[] = {
        {Bronze, Green},  {Bronze, Blue}, {Bronze, Red}, {Silver, Green}, {Silver, Blue}, {Silver, Red},
        {Silver, Purple}, {Gold, Blue},   {Gold, Red},   {Gold, Purple},  {Gold, Night}};
    // The ranks must be evenly spaced in the enum. Dividing by the distance between two neighbours
    // turns a rank into a row: Novice gets row 0 and Private row 1. A new rank at the top needs a
    // new row, or the index would run past the table.
    constexpr int Step = static_cast<int>(ERankName::Private) - static_cast<int>(ERankName::Novice);
    const auto& [metal, enamel] = rows[(static_cast<int>(rank) - static_cast<int>(ERankName::Novice)) / Step];
    return {shell::LootBoxColorOf(metal), enamel};
}

std::shared_ptr<const Texture> Paint(const Icon& symbol, const Materials& materials) {
    constexpr float Rim = 0.82f; // size of the enamel relative to the shield
    const Field shield = Field::Of(ShieldIcon(), 1, 0);
    const Field field = Field::Of(ShieldIcon(), Rim, -2);
    const Field emblem = Field::Of(symbol, 0.46f, -8);
    const Field slope = shield.Softened(5), sink = field.Softened(2), relief = emblem.Softened(2),
                shade = emblem.Softened(4);
    // Where the fields are full, the metal rim is 26 high, the enamel is sunk to 17 and the symbol
    // rises to 27. The blurred edges between them form the slopes that catch the light.
    const auto height = [&](int x, int y) { return 26 * slope.At(x, y) - 9 * sink.At(x, y) + 10 * relief.At(x, y); };
    const Vector3 sun = Vector3(-0.45f, 0.75f, 0.75f).normalized();
    // This direction lies midway between the sun and the viewer. Surfaces that face it shine the
    // most.
    const Vector3 half = (sun + Vector3(0, 0, 1)).normalized();
    Texture texture{Side, Side};
    texture.pixels.resize(size_t{4} * Side * Side);
    for (int y = 0; y < Side; ++y) {
        for (int x = 0; x < Side; ++x) {
            // The normal leans away from rising ground. On the left edge of the shield the height
            // grows to the right, so x is negative and the edge faces the sun at the upper left.
            // Rows count downwards but y points up, so the vertical difference is taken the other
            // way round.
            const Vector3 normal =
                Vector3((height(x - 1, y) - height(x + 1, y)) / 2, (height(x, y + 1) - height(x, y - 1)) / 2, 1)
                    .normalized();
            const float light = std::max(normal.dot(sun), 0.0f);
            const float shine = std::pow(std::max(normal.dot(half), 0.0f), 28.0f);
            // Enamel fills the inner field except under the symbol. Partial coverage mixes both
            // materials, which keeps the borders smooth.
            const float isEnamel = field.At(x, y) * (1 - emblem.At(x, y));
            const float down = static_cast<float>(y) / Side;
            // Reading the blurred symbol 3 pixels to the left and 6 above moves its shadow to the
            // lower right, away from the sun. It darkens the enamel by up to half and leaves the
            // metal alone.
            const float shadow = 1 - 0.5f * isEnamel * shade.At(x - 3, y - 6);
            const auto part = [&](float metal, float enamel) {
                const float ofMetal = metal * (0.28f + 0.95f * light) * (1.12f - 0.3f * down) + 0.35f * shine;
                const float ofEnamel = enamel * (0.75f + 0.5f * light) * (1.35f - 0.7f * down) * shadow + 0.05f * shine;
                // Light and shine can add up to more than 1, so the value is clamped before it is
                // converted to a byte.
                return static_cast<uint8_t>(
                    std::lround(255 * std::clamp(std::lerp(ofMetal, ofEnamel, isEnamel), 0.0f, 1.0f)));
            };
            const auto& [metal, enamel] = materials;
            uint8_t* pixel = &texture.pixels[4 * (size_t(y) * Side + x)];
            pixel[0] = part(metal.r, enamel.r);
            pixel[1] = part(metal.g, enamel.g);
            pixel[2] = part(metal.b, enamel.b);
            // The transparency uses the shield before blurring, so the outline stays sharp
            // although the relief is soft.
            pixel[3] = static_cast<uint8_t>(std::lround(255 * shield.At(x, y)));
        }
    }
    return std::make_shared<const Texture>(std::move(texture));
}

} // namespace

Sprite SignOf(ERankName rank, const Sprite& symbol) {
    static std::map<ERankName, std::shared_ptr<const Texture>> signs;
    std::shared_ptr<const Texture>& sign = signs[rank];
    // A symbol without an icon can't be painted. It is returned as it is, and the empty entry lets
    // a later call with an icon still paint the insignia.
    if (!sign && symbol.icon) {
        sign = Paint(*symbol.icon, MaterialsOf(rank));
    }
    return sign ? Sprite::Photo(sign) : symbol;
}

Sprite RankSignView::Shield() {
    Sprite shield;
    shield.icon = &ShieldIcon();
    shield.isSymbol = true;
    return shield;
}

Sprite RankSignView::Rays() {
    static const std::shared_ptr<const Texture> rays = [] {
        constexpr float Count = 11;
        Texture texture{Side, Side};
        // All channels start at 255 and only the alpha is overwritten, so the rays are white.
        texture.pixels.resize(size_t{4} * Side * Side, 255);
        for (int y = 0; y < Side; ++y) {
            for (int x = 0; x < Side; ++x) {
                const Vector2 offset{static_cast<float>(x) - Side / 2.0f, static_cast<float>(y) - Side / 2.0f};
                const float away = offset.Length() / (Side / 2.0f);
                // The sine runs through 11 periods around the centre, which gives 11 rays. The
                // count must be whole, or a seam would appear where the angle jumps from pi to
                // -pi.
                const float wave = 0.5f + 0.5f * std::sin(Count * std::atan2(offset.y, offset.x));
                // The rays fade to nothing at the edge of the circle. A wave up to 0.35 is dark
                // and from 0.6 fully lit, so each ray has a short soft border.
                const float light = std::max(1 - away, 0.0f) * std::clamp((wave - 0.35f) * 4, 0.0f, 1.0f);
                texture.pixels[4 * (size_t(y) * Side + x) + 3] = static_cast<uint8_t>(std::lround(255 * light));
            }
        }
        return std::make_shared<const Texture>(std::move(texture));
    }();
    return Sprite::Of(rays);
}

core::Routine RankSignView::Arrive() {
    constexpr float Seconds = 0.9f;
    constexpr float FlashSeconds = 0.5f;
    // The insignia makes one and a half turns, so it starts with its back to the viewer. The back looks the same as the
    // front.
    constexpr float Turns = 1.5f;
    const auto scale = [](const Image& image, float x, float y) { image.Object().SetLocalScale({x, y, 1}); };
    co_await core::Tween(Seconds, core::Ease::OutCubic, [&](float part) {
        // At the start this is |cos(3 * pi)| = 1, and at the end |cos(0)| = 1, so the insignia
        // begins and ends at full width. In between it is edge-on three times.
        const float width = std::abs(std::cos((1 - part) * Turns * 2 * std::numbers::pi_v<float>));
        const float size = std::lerp(0.3f, 1.0f, part);
        // The minimum of 0.04 keeps a thin edge visible when the insignia is seen from the side.
        scale(_sign, size * std::max(width, 0.04f), size);
        scale(_rays, part, part);
        // These two layers don't turn with the insignia, so they stay hidden until it has come to
        // rest.
        _shadow.Area().alpha = _glow.Area().alpha = part < 1 ? 0.0f : 1.0f;
    });
    // Starts only after the turn has finished. The alpha falls from 0.85 to 0, so the flash leaves
    // nothing behind.
    co_await core::Tween(FlashSeconds, core::Ease::OutQuad, [&](float part) {
        _flash.tint = Color{1, 1, 1, 0.85f * (1 - part)};
    });
}

} // namespace menu
