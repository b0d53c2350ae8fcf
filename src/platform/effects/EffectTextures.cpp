#include "platform/effects/EffectTextures.h"

#include "core/Errors.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace platform::EffectTextures {

namespace {

constexpr int Side = 128; // width and height of each texture or animation frame, in pixels
constexpr int InRow = 8;

/// A position in a texture, with coordinates from -1 to 1, and the same position in polar coordinates.
struct Point {
    float x;
    float y;
    float radius;
    float angle;
};

float Smooth(float from, float to, float value) {
    const float t = std::clamp((value - from) / (to - from), 0.0f, 1.0f);
    return t * t * (3 - 2 * t);
}

float Grain(int x, int y) {
    uint32_t n = static_cast<uint32_t>(x) * 374761393u + static_cast<uint32_t>(y) * 668265263u;
    n = (n ^ n >> 13) * 1274126177u;
    return static_cast<float>((n ^ n >> 16) & 0xffff) / 65535;
}

float Noise(float x, float y) {
    const float cellX = std::floor(x), cellY = std::floor(y);
    const float u = Smooth(0, 1, x - cellX), v = Smooth(0, 1, y - cellY);
    const int i = static_cast<int>(cellX), j = static_cast<int>(cellY);
    return std::lerp(std::lerp(Grain(i, j), Grain(i + 1, j), u), std::lerp(Grain(i, j + 1), Grain(i + 1, j + 1), u), v);
}

/// Returns the density of a cloud from 0 to 1. Combines noise of four sizes, each half as large as the previous one.
float Cloud(float x, float y) {
    return (Noise(x, y) * 8 + Noise(2 * x + 7, 2 * y) * 4 + Noise(4 * x, 4 * y + 3) * 2 + Noise(8 * x, 8 * y)) / 15;
}

/// Returns the distance from the centre to a ragged edge with this number of uneven teeth.
float Ragged(float angle, float teeth, float depth) {
    const float rotation = (angle / std::numbers::pi_v<float> + 1) / 2 * teeth;
    const float tooth = std::floor(rotation);
    const int next = static_cast<int>(std::fmod(tooth + 1, teeth));
    return 1 - depth * std::lerp(Grain(static_cast<int>(tooth), 5), Grain(next, 5), Smooth(0, 1, rotation - tooth));
}

float Dot(const Point& p) {
    return std::pow(1 - Smooth(0, 1, p.radius), 1.5f);
}
float Disc(const Point& p) {
    return 1 - Smooth(0.86f, 0.94f, p.radius);
}
float Smoke(const Point& p) {
    const float puff = Cloud(2.2f * p.x + 9, 2.2f * p.y + 4);
    return Smooth(0, 0.55f, 1 - p.radius * (0.75f + 0.5f * puff)) * (0.45f + 0.75f * puff);
}
float Fire(const Point& p) {
    const float tongue = Cloud(3 * p.x + 21, 3 * p.y + 2);
    return Smooth(0.05f, 0.5f, 1 - p.radius - 0.55f * tongue + 0.2f);
}
float Star(const Point& p) {
    const float ray = std::pow(std::abs(std::cos(2.5f * p.angle + 0.4f)), 6.0f) * (0.6f + 0.4f * Noise(p.angle * 2, 3));
    const float reach = 0.32f + 0.66f * ray;
    return std::max(1 - Smooth(0.25f * reach, reach, p.radius), 0.0f);
}
float Ring(const Point& p) {
    return Smooth(0.55f, 0.88f, p.radius) * (1 - Smooth(0.88f, 0.97f, p.radius));
}
/// The texture of a line that runs from left to right: soft at its sides, constant along its length.
float Line(const Point& p) {
    return std::pow(1 - Smooth(0, 1, std::abs(p.y)), 1.2f);
}
/// A streak with a bright head on the right.
float Spark(const Point& p) {
    const float along = (p.x + 1) / 2;
    const float half = 0.9f * std::sqrt(along) * (1 - Smooth(0.9f, 1, along));
    return half > 0 ? (1 - Smooth(0.2f * half, half, std::abs(p.y))) * along : 0;
}
float Hole(const Point& p) {
    const float edge = Ragged(p.angle, 9, 0.3f);
    return 1 - Smooth(0.5f * edge, 0.95f * edge, p.radius);
}
float Scorch(const Point& p) {
    const float soot = Cloud(4 * p.x + 3, 4 * p.y + 8);
    const float edge = Ragged(p.angle, 31, 0.3f) * (0.65f + 0.5f * soot);
    return (1 - Smooth(0.25f * edge, std::min(edge, 1.0f), p.radius)) * (0.55f + 0.6f * soot);
}
float Splash(const Point& p) {
    float coverage = 1 - Smooth(0.42f, 0.58f, p.radius / Ragged(p.angle, 13, 0.55f));
    for (int i = 0; i < 14; ++i) {
        const float angle = 2.4f * static_cast<float>(i);
        const float away = 0.45f + 0.45f * Grain(i, 1);
        const float size = 0.03f + 0.08f * Grain(i, 2);
        const float distance = std::hypot(p.x - away * std::cos(angle), p.y - away * std::sin(angle));
        coverage = std::max(coverage, 1 - Smooth(size * 0.5f, size, distance));
    }
    return coverage;
}
float Chip(const Point& p) {
    const float edge =
        std::max({0.9f * p.x + 0.5f * p.y, -p.x + 0.2f * p.y, 0.3f * p.x - p.y, 0.8f * p.y - 0.4f * p.x});
    return 1 - Smooth(0.6f, 0.68f, edge);
}
float Cross(const Point& p) {
    const float arm = std::min(std::abs(p.x), std::abs(p.y));
    return (1 - Smooth(0.0f, 0.12f, arm)) * (1 - Smooth(0.1f, 0.95f, p.radius));
}

/// A bullet hole in glass: cracks in all directions, and a ring between them.
float Crack(const Point& p) {
    const float rotation = p.angle / std::numbers::pi_v<float> * 5.5f;
    // Distance from the nearest crack that runs outwards.
    const float aside = std::abs(rotation - std::round(rotation)) * p.radius;
    const float reach = 0.5f + 0.45f * Grain(static_cast<int>(std::round(rotation)) + 20, 9);
    const float ray = (1 - Smooth(0.015f, 0.05f, aside)) * (1 - Smooth(reach - 0.2f, reach, p.radius));
    const float web = (1 - Smooth(0.01f, 0.04f, std::abs(p.radius - 0.34f - 0.06f * std::cos(11 * p.angle)))) * 0.6f;
    return std::max({ray, web, 1 - Smooth(0.08f, 0.13f, p.radius)});
}

/// A cut made by a blade, running from left to right.
float Cut(const Point& p) {
    const float half = 0.1f * (1 - p.x * p.x);
    return half > 0 ? 1 - Smooth(0.4f * half, half, std::abs(p.y)) : 0;
}
/// An empty cartridge case.
float Case(const Point& p) {
    const float rim = p.x < -0.62f ? 0.36f : 0.28f;
    return (1 - Smooth(0.78f, 0.84f, std::abs(p.x))) * (1 - Smooth(rim - 0.05f, rim, std::abs(p.y)));
}

/// Rays of light in all directions, like sunlight through gaps.
float Rays(const Point& p) {
    const float rotation = p.angle * 6;
    const float beam = 0.5f + 0.5f * std::sin(rotation) * std::cos(0.5f * rotation + 1);
    return beam * beam * Smooth(0.02f, 0.25f, p.radius) * std::pow(1 - Smooth(0.1f, 1, p.radius), 1.3f);
}

/// A fireball that expands and dissolves from within.
float Blast(const Point& p, float time) {
    const float reach = std::lerp(0.5f, 0.98f, std::sqrt(time));
    const float tongue = Cloud(2.6f * p.x + 13, 2.6f * p.y - 2.2f * time);
    const float body = Smooth(0, 0.45f, 1 - p.radius / reach - 0.35f * tongue + 0.1f);
    return body * Smooth(1.25f * time - 0.35f, 1.25f * time, tongue + 0.35f * (1 - p.radius));
}
/// Dust that expands and thins out.
float Puff(const Point& p, float time) {
    const float reach = std::lerp(0.55f, 0.98f, std::sqrt(time));
    const float turned = p.angle + 0.9f * time * (1 - p.radius);
    const float puff =
        Cloud(2.4f * p.radius * std::cos(turned) + 5 - time, 2.4f * p.radius * std::sin(turned) + 17 + time);
    return Smooth(0, 0.5f, 1 - p.radius / reach * (0.7f + 0.55f * puff)) *
           Smooth(0.85f * time - 0.3f, 0.85f * time + 0.15f, puff);
}

struct Named {
    std::string_view name;
    float (*coverage)(const Point& point);
};
constexpr Named Pictures[] = {{"Dot", Dot},       {"Disc", Disc},  {"Smoke", Smoke}, {"Fire", Fire}, {"Star", Star},
                              {"Ring", Ring},     {"Line", Line},  {"Spark", Spark}, {"Hole", Hole}, {"Scorch", Scorch},
                              {"Splash", Splash}, {"Chip", Chip},  {"Cross", Cross}, {"Cut", Cut},   {"Case", Case},
                              {"Rays", Rays},     {"Crack", Crack}};

/// The number of frames of each animated texture. On the sheet, the frames come after the static textures.
constexpr int Frames = 16;
struct Moving {
    std::string_view name;
    float (*coverage)(const Point& point, float time);
};
constexpr Moving AnimatedPictures[] = {{"Blast", Blast}, {"Puff", Puff}};

constexpr int StillPictureCount = static_cast<int>(std::size(Pictures));
constexpr int Count = StillPictureCount + Frames * static_cast<int>(std::size(AnimatedPictures));
constexpr int Rows = (Count + InRow - 1) / InRow;

float CoverageOf(int picture, const Point& point) {
    if (picture < StillPictureCount) {
        return Pictures[picture].coverage(point);
    }
    const int frame = picture - StillPictureCount;
    return AnimatedPictures[frame / Frames].coverage(point, static_cast<float>(frame % Frames) / (Frames - 1));
}

std::shared_ptr<const Texture> Paint() {
    Texture sheet{InRow * Side, Rows * Side, Texture::Kind::Coverage};
    sheet.pixels.resize(static_cast<size_t>(sheet.width) * sheet.height);
    for (int i = 0; i < Count; ++i) {
        for (int row = 0; row < Side; ++row) {
            for (int column = 0; column < Side; ++column) {
                const float x = (2 * static_cast<float>(column) + 1) / Side - 1;
                const float y = 1 - (2 * static_cast<float>(row) + 1) / Side;
                const float coverage = CoverageOf(i, {x, y, std::hypot(x, y), std::atan2(y, x)});
                sheet.pixels[(static_cast<size_t>(i / InRow) * Side + row) * sheet.width + i % InRow * Side + column] =
                    static_cast<uint8_t>(std::clamp(coverage, 0.0f, 1.0f) * 255 + 0.5f);
            }
        }
    }
    return std::make_shared<const Texture>(std::move(sheet));
}

TexturePart PartOf(int index) {
    constexpr core::Vector2 Size{InRow * Side, Rows * Side}; // a constant, so that the sheet doesn't have to exist yet
    constexpr float Margin = 1; // pixels left out at each edge, so that neighbouring textures stay invisible
    const core::Vector2 corner{static_cast<float>(index % InRow * Side), static_cast<float>(index / InRow * Side)};
    return {{(corner.x + Margin) / Size.x, (corner.y + Margin) / Size.y},
            {(corner.x + Side - Margin) / Size.x, (corner.y + Side - Margin) / Size.y}};
}

/// The position of a texture on the sheet, and its number of frames.
struct FrameRange {
    int first = 0;
    int count = 1;
};

FrameRange FramesOf(std::string_view name) {
    if (const auto still = std::ranges::find(Pictures, name, &Named::name); still != std::end(Pictures)) {
        return {static_cast<int>(still - Pictures)};
    }
    const auto moving = std::ranges::find(AnimatedPictures, name, &Moving::name);
    if (moving == std::end(AnimatedPictures)) {
        throw core::KeyNotFoundError("There is no picture '" + std::string(name) + "' for effects");
    }
    return {StillPictureCount + static_cast<int>(moving - AnimatedPictures) * Frames, Frames};
}

} // namespace

bool Has(std::string_view name) {
    return std::ranges::find(Pictures, name, &Named::name) != std::end(Pictures) ||
           std::ranges::find(AnimatedPictures, name, &Moving::name) != std::end(AnimatedPictures);
}

TexturePart Find(std::string_view name) {
    return PartOf(FramesOf(name).first);
}

std::vector<TexturePart> FindAll(std::string_view name) {
    const FrameRange frames = FramesOf(name);
    std::vector<TexturePart> parts;
    for (int i = 0; i < frames.count; ++i) {
        parts.push_back(PartOf(frames.first + i));
    }
    return parts;
}

const std::shared_ptr<const Texture>& Sheet() {
    static const std::shared_ptr<const Texture> sheet = Paint();
    return sheet;
}

} // namespace platform::EffectTextures
