#pragma once

#include "core/math/Vectors.h"
#include "game/modes/GameModes.h"

#include <boost/describe.hpp>

#include <algorithm>
#include <string>
#include <vector>

// The config record of the HUD's minimaps. `fracas-content` generates it from the pieces of the maps.

namespace battle {

/// The parts of a map, from bottom to top. Each has its own colour. Roofed areas are below an upper floor. Upper parts
/// are only visible to players upstairs.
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

/// A map seen from above: x points right, z points up, and the map's origin is in the centre. It is drawn in a square.
struct MiniMapSprite {
    static constexpr float UpperStorey = 2; // metres; players above this height are upstairs

    struct Layer {
        EMiniMapPart Part = EMiniMapPart::Ground;
        std::string Path; // path data for platform::Icon
    };

    std::string Name;
    core::Vector2 Size; // width and height of the map, in metres
    std::vector<Layer> Layers;

    float Side() const { return std::max(Size.x, Size.y); }
};
BOOST_DESCRIBE_STRUCT(MiniMapSprite::Layer, (), (Part, Path))
BOOST_DESCRIBE_STRUCT(MiniMapSprite, (), (Name, Size, Layers))

/// How a scene's map is placed on the screen. The world's z axis points left on the screen unless InvertZ is set, and
/// its x axis points down unless InvertX is set.
struct MiniMapData {
    game::EScene Scene = game::EScene::Camp;
    std::string MiniMapSprite;  // name of the sprite
    float MiniMapScale = 1;     // UI units per metre
    core::Vector2 StaticOffset; // position of the world's origin on the map, in UI units
    float MiniMapZRotation = 0; // rotation of the image only, in degrees anticlockwise
    bool InvertX = false;
    bool InvertZ = false;

    core::Vector2 WorldToMiniMap(const core::Vector3& position) const {
        return core::Vector2{InvertZ ? -position.z() : position.z(), InvertX ? -position.x() : position.x()} *
                   MiniMapScale +
               StaticOffset;
    }
};
BOOST_DESCRIBE_STRUCT(MiniMapData, (),
                      (Scene, MiniMapSprite, MiniMapScale, StaticOffset, MiniMapZRotation, InvertX, InvertZ))

struct MiniMapDatabaseAssets {
    static constexpr const char* ConfigName = "MiniMaps";

    std::vector<MiniMapSprite> Sprites;
    std::vector<MiniMapData> Maps;

    /// Returns the map of a scene, or null if it has none.
    const MiniMapData* GetMiniMapData(game::EScene scene) const {
        const auto found = std::ranges::find(Maps, scene, &MiniMapData::Scene);
        return found == Maps.end() ? nullptr : &*found;
    }
};
BOOST_DESCRIBE_STRUCT(MiniMapDatabaseAssets, (), (Sprites, Maps))

} // namespace battle
