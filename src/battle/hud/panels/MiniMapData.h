#pragma once

#include "core/math/Vectors.h"
#include "game/modes/GameModes.h"

#include <boost/describe.hpp>

#include <algorithm>
#include <string>
#include <vector>

// The record of the small maps, which `fracas-content` draws from the pieces of the maps.

namespace battle {

/// What is drawn in one colour, from the bottom up. What is below an upper floor is roofed. Who is upstairs sees the
/// upper parts, others the lower ones.
enum class EMiniMapPart {
    Ground,
    Pit,
    Water,
    Roofed,
    Cover,
    Wall,
    Slope,
    UpperFloor,
    UpperCover,
    UpperWall,
    UpperSlope
};
BOOST_DESCRIBE_ENUM(EMiniMapPart, Ground, Pit, Water, Roofed, Cover, Wall, Slope, UpperFloor, UpperCover, UpperWall,
                    UpperSlope)

/// A map from above: x goes right, z goes up, and the map's origin is in the middle. It is drawn in a square.
struct MiniMapSprite {
    static constexpr float UpperStorey = 2; // metres; whoever stands higher is upstairs

    struct Layer {
        EMiniMapPart Part = EMiniMapPart::Ground;
        std::string Path; // as of platform::Icon
    };

    std::string Name;
    core::Vector2 Size; // metres of the map: to the right, and up
    std::vector<Layer> Layers;

    float Side() const { return std::max(Size.x, Size.y); }
};
BOOST_DESCRIBE_STRUCT(MiniMapSprite::Layer, (), (Part, Path))
BOOST_DESCRIBE_STRUCT(MiniMapSprite, (), (Name, Size, Layers))

/// How a scene's map lies on the screen. Without an inversion its z goes to the left, and its x down.
struct MiniMapData {
    game::EScene Scene = game::EScene::Camp;
    std::string MiniMapSprite;  // its name
    float MiniMapScale = 1;     // units for each metre
    core::Vector2 StaticOffset; // units
    float MiniMapZRotation = 0; // degrees of the picture, to the left
    bool InvertX = false;
    bool InvertZ = false;

    core::Vector2 WorldToMiniMap(const core::Vector3& place) const {
        return core::Vector2{InvertZ ? -place.z() : place.z(), InvertX ? -place.x() : place.x()} * MiniMapScale +
               StaticOffset;
    }
};
BOOST_DESCRIBE_STRUCT(MiniMapData, (),
                      (Scene, MiniMapSprite, MiniMapScale, StaticOffset, MiniMapZRotation, InvertX, InvertZ))

struct MiniMapDatabaseAssets {
    static constexpr const char* ConfigName = "MiniMaps";

    std::vector<MiniMapSprite> Sprites;
    std::vector<MiniMapData> Maps;

    /// The map of a scene; null for one without.
    const MiniMapData* GetMiniMapData(game::EScene scene) const {
        const auto found = std::ranges::find(Maps, scene, &MiniMapData::Scene);
        return found == Maps.end() ? nullptr : &*found;
    }
};
BOOST_DESCRIBE_STRUCT(MiniMapDatabaseAssets, (), (Sprites, Maps))

} // namespace battle
