#include "content/maps/MiniMaps.h"

#include "battle/hud/HudStyle.h"
#include "core/math/Angles.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>
#include <map>

namespace content {

namespace {

using battle::EMiniMapPart;

constexpr float IconSide = 512; // width and height of the map's image, in the units of its paths

/// Returns the parts of the minimap that show a piece. Returns none for invisible barriers, beams, glass and lamps.
std::vector<EMiniMapPart> PartsOf(const Piece& piece) {
    using enum EMiniMapPart;
    constexpr float PitFloor = -0.5f;
    constexpr float Low = 1.5f;      // metres; players can see and shoot over anything lower
    constexpr float HighWall = 3.5f; // tall enough to block players upstairs as well
    const float bottom = piece.Center.y() - piece.Size.y() / 2;
    const float top = piece.Center.y() + piece.Size.y() / 2;
    const bool isUpper = bottom > battle::MiniMapSprite::UpperStorey;
    switch (piece.Kind) {
    case Surface::Water:
        return {Water};
    case Surface::Ramp:
    case Surface::Stairs:
        return {isUpper ? UpperSlope : Slope};
    case Surface::Floor:
    case Surface::Bridge:
        return top > battle::MiniMapSprite::UpperStorey ? std::vector{Roofed, UpperFloor}
                                                        : std::vector{top < PitFloor ? Pit : Ground};
    case Surface::Cover:
        return {isUpper ? UpperCover : Cover};
    case Surface::Wall:
        return isUpper          ? std::vector{UpperWall}
               : top > HighWall ? std::vector{Wall, UpperWall}
                                : std::vector{piece.Size.y() > Low ? Wall : Cover};
    default:
        return {};
    }
}

/// Returns the size of the smallest area around the map's centre that contains all pieces shown on the minimap, except
/// water.
core::Vector2 SizeOf(const std::vector<Piece>& pieces) {
    core::Vector2 size;
    for (const Piece& piece : pieces) {
        if (piece.Kind != Surface::Water && !PartsOf(piece).empty()) {
            size.x = std::max(size.x, 2 * std::abs(piece.Center.x()) + piece.Size.x());
            size.y = std::max(size.y, 2 * std::abs(piece.Center.z()) + piece.Size.z());
        }
    }
    return size;
}

std::string PathOf(const Piece& piece, float side) {
    const float depth = piece.Size.z() * std::cos(piece.PitchDeg * core::RadiansPerDegree);
    const auto place = [=](float metres) {
        // Water may extend beyond the map.
        return std::clamp(IconSide * (0.5f + metres / side), 0.0f, IconSide);
    };
    const float left = place(piece.Center.x() - piece.Size.x() / 2);
    const float right = place(piece.Center.x() + piece.Size.x() / 2);
    const float top = place(-piece.Center.z() - depth / 2); // in path coordinates, y points down
    const float bottom = place(-piece.Center.z() + depth / 2);
    return fmt::format("M{0:.1f} {1:.1f}L{2:.1f} {1:.1f}L{2:.1f} {3:.1f}L{0:.1f} {3:.1f}Z", left, top, right, bottom);
}

battle::MiniMapSprite Draw(const Map& map) {
    battle::MiniMapSprite sprite{.Name = map.Name, .Size = SizeOf(map.Pieces)};
    std::map<EMiniMapPart, std::string> paths;
    for (const Piece& piece : map.Pieces) {
        for (const EMiniMapPart part : PartsOf(piece)) {
            paths[part] += PathOf(piece, sprite.Side());
        }
    }
    for (const auto& [part, path] : paths) {
        sprite.Layers.push_back({part, path});
    }
    return sprite;
}

} // namespace

battle::MiniMapDatabaseAssets MiniMaps(const std::vector<Map>& maps) {
    constexpr float UnitsPerMetre = 4;
    constexpr core::Vector2 Seen = battle::HudStyle::MapVisibleSize;
    battle::MiniMapDatabaseAssets assets;
    for (const Map& map : maps) {
        assets.Sprites.push_back(Draw(map));
        const core::Vector2& size = assets.Sprites.back().Size;
        for (const auto& [mode, scene] : map.Scenes) {
            // Turns the map so that the teams' bases are on the left and right, because the minimap is wider than it is
            // high.
            assets.Maps.push_back({.Scene = scene,
                                   .MiniMapSprite = map.Name,
                                   // Large enough for the map to fill the view.
                                   .MiniMapScale = std::max({UnitsPerMetre, Seen.x / size.y, Seen.y / size.x}),
                                   .MiniMapZRotation = 90,
                                   .InvertX = true});
        }
    }
    return assets;
}

} // namespace content
