#pragma once

#include "battle/map/MapLight.h"
#include "platform/scene/SceneTree.h"
#include "shell/scenery/Scenery.h"
#include "shell/scenery/props/Props.h"

#include <map>

namespace battle {

using shell::PropPlacement;
using shell::Scenery;

/// A piece of a map that one bumps into.
struct SolidPiece {
    std::string name;
    std::string_view kind;
    core::Vector3 center;
    core::Vector3 size;
    core::Quaternion turn;
    bool isTurned = false;
};

/// Gives a map its looks: walls and floors in the colours of their areas, things of the kit in the place of what stands
/// about, and all that only is to be seen. Things are drawn together with what is near them.
class MapDecorator {
public:
    MapDecorator(const Scenery& scenery, std::span<const SolidPiece> pieces);

    /// Shows the dressing on a layer.
    void Show(platform::SceneObject& parent, int32_t layer);
    platform::LightMap Light() const;

private:
    void AddPiece(const SolidPiece& piece);
    void AddSlope(const SolidPiece& piece);
    void AddSurface(const SolidPiece& piece);
    void AddTurnedSurface(const SolidPiece& piece);
    void AddSide(const SolidPiece& piece, int axis, float side);
    /// A part of a side that has one colour.
    void AddField(const SolidPiece& piece, const std::array<core::Vector3, 4>& corners, const core::Vector3& outwards);
    /// A side that stands out this far, so that its edges catch the light.
    void AddStrip(const std::array<core::Vector3, 4>& corners, const core::Vector3& outwards, float out);
    /// Small things on what would be a large empty side.
    void AddWear(const std::array<core::Vector3, 4>& corners, const core::Vector3& outwards,
                 const shell::SceneryArea& area);
    void AddFloorWear(const std::array<core::Vector3, 4>& corners);
    bool HasRoom(const btTransform& place, const core::Vector3& size) const;
    void AddProps(const PropPlacement& placement);
    void AddProp(const shell::PropKind& kind, shell::PropSpec spec, const btTransform& place,
                 const PropPlacement& placement);
    void BuildAt(const btTransform& place, const shell::PropKind& kind, const shell::PropSpec& spec);
    bool IsHidden(const std::array<core::Vector3, 4>& corners, const core::Vector3& outwards) const;
    platform::MeshBuilder& BuilderAt(const core::Vector3& place, bool isThin = false);

    const Scenery& _scenery;
    std::vector<Block> _walls;                  // what hides what touches it
    std::vector<Block> _blocks;                 // what takes light
    std::vector<platform::BoundingBox> _covers; // what is filled to its sides
    std::vector<MapLamp> _lamps;
    std::vector<std::pair<btTransform, core::Vector3>> _things;            // places and sizes of what is only seen
    std::map<std::tuple<int, int, bool>, platform::MeshBuilder> _builders; // by cells, what is thin by itself
};

} // namespace battle
