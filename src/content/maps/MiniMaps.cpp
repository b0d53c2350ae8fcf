#include "content/maps/MiniMaps.h"

#include "battle/hud/Looks.h"
#include "content/maps/Maps.h"
#include "core/math/Angles.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>

namespace content {

namespace {

using battle::EMiniMapPart;

constexpr float UpperStorey = 2; // metres; what begins there is above somebody's head
constexpr float IconSide = 512;  // units of a path

/// Nothing for what one doesn't walk on or around, as roofs.
std::optional<EMiniMapPart> PartOf(const Piece& piece) {
    constexpr float Pit = -0.5f;
    const float bottom = piece.Center.y() - piece.Size.y() / 2;
    const float top = piece.Center.y() + piece.Size.y() / 2;
    switch (piece.Kind) {
    case Surface::Water:
        return EMiniMapPart::Water;
    case Surface::Ramp:
    case Surface::Stairs:
        return EMiniMapPart::Slope;
    case Surface::Floor:
    case Surface::Bridge:
        return top > UpperStorey ? EMiniMapPart::UpperFloor : top < Pit ? EMiniMapPart::Pit : EMiniMapPart::Ground;
    case Surface::Wall:
    case Surface::Cover:
        return bottom > UpperStorey ? EMiniMapPart::UpperWall : EMiniMapPart::Wall;
    default:
        return {};
    }
}

/// As large as the pieces that one can stand on.
core::Vector2 SizeOf(const std::vector<Piece>& pieces) {
    core::Vector2 size;
    for (const Piece& piece : pieces) {
        if (PartOf(piece) && piece.Kind != Surface::Water) {
            size.x = std::max(size.x, 2 * std::abs(piece.Center.x()) + piece.Size.x());
            size.y = std::max(size.y, 2 * std::abs(piece.Center.z()) + piece.Size.z());
        }
    }
    return size;
}

std::string PathOf(const Piece& piece, float side) {
    const float depth = piece.Size.z() * std::cos(piece.PitchDeg * core::RadiansPerDegree);
    const auto place = [=](float metres) { // water may go on beyond the map
        return std::clamp(IconSide * (0.5f + metres / side), 0.0f, IconSide);
    };
    const float left = place(piece.Center.x() - piece.Size.x() / 2);
    const float right = place(piece.Center.x() + piece.Size.x() / 2);
    const float top = place(-piece.Center.z() - depth / 2); // paths go down
    const float bottom = place(-piece.Center.z() + depth / 2);
    return fmt::format("M{0:.1f} {1:.1f}L{2:.1f} {1:.1f}L{2:.1f} {3:.1f}L{0:.1f} {3:.1f}Z", left, top, right, bottom);
}

battle::MiniMapSprite Draw(const Map& map) {
    battle::MiniMapSprite sprite{.Name = map.Name, .Size = SizeOf(map.Pieces)};
    for (const EMiniMapPart part : {EMiniMapPart::Ground, EMiniMapPart::Pit, EMiniMapPart::Water, EMiniMapPart::Wall,
                                    EMiniMapPart::Slope, EMiniMapPart::UpperFloor, EMiniMapPart::UpperWall}) {
        std::string path;
        for (const Piece& piece : map.Pieces) {
            path += PartOf(piece) == part ? PathOf(piece, sprite.Side()) : "";
        }
        if (!path.empty()) {
            sprite.Layers.push_back({part, path});
        }
    }
    return sprite;
}

} // namespace

battle::MiniMapDatabaseAssets MiniMaps() {
    constexpr float UnitsPerMetre = 4;
    constexpr core::Vector2 Seen = battle::Looks::MapSeen;
    battle::MiniMapDatabaseAssets assets;
    for (const Map& map : Maps()) {
        assets.Sprites.push_back(Draw(map));
        const core::Vector2& size = assets.Sprites.back().Size;
        for (const auto& [mode, scene] : map.Scenes) {
            // The teams' bases lie to the left and right, where the screen is longer.
            assets.Maps.push_back(
                {.Scene = scene,
                 .MiniMapSprite = map.Name,
                 .MiniMapScale = std::max({UnitsPerMetre, Seen.x / size.y, Seen.y / size.x}), // fills it
                 .MiniMapZRotation = 90,
                 .InvertX = true});
        }
    }
    return assets;
}

} // namespace content
