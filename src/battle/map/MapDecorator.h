#pragma once

#include "battle/map/MapLight.h"
#include "platform/scene/SceneTree.h"
#include "shell/scenery/Scenery.h"
#include "shell/scenery/props/Props.h"

#include <map>

namespace battle {

using shell::PropPlacement;
using shell::Scenery;

/// A solid piece of a map, e.g. a wall or a crate.
struct SolidPiece {
    std::string name;
    std::string_view kind;
    core::Vector3 center;
    core::Vector3 size;
    core::Quaternion rotation;
    bool isRotated = false;
};

/// Creates the appearance of a map: paints walls and floors in the colours of their areas, replaces solid objects with
/// detailed props, and adds props that are only decoration. Parts that are near each other are merged into one mesh.
class MapDecorator {
public:
    MapDecorator(const Scenery& scenery, std::span<const SolidPiece> pieces);

    /// Adds the finished meshes to the scene, on the given layer.
    void Show(platform::SceneObject& parent, int32_t layer);
    platform::LightMap Light() const;

private:
    void AddPiece(const SolidPiece& piece);
    void AddSlope(const SolidPiece& piece);
    void AddSurface(const SolidPiece& piece);
    void AddRotatedSurface(const SolidPiece& piece);
    void AddSide(const SolidPiece& piece, int axis, float side);
    /// Adds a single-coloured section of a side.
    void AddSection(const SolidPiece& piece, const std::array<core::Vector3, 4>& corners,
                    const core::Vector3& outwards);
    /// Adds a section that protrudes by `out` metres, so that its edges catch the light.
    void AddStrip(const std::array<core::Vector3, 4>& corners, const core::Vector3& outwards, float out);
    /// Adds small details to large empty walls.
    void AddWear(const std::array<core::Vector3, 4>& corners, const core::Vector3& outwards,
                 const shell::SceneryArea& area);
    void AddFloorWear(const std::array<core::Vector3, 4>& corners);
    bool HasRoom(const btTransform& transform, const core::Vector3& size) const;
    void AddProps(const PropPlacement& placement);
    void AddProp(const shell::PropKind& kind, shell::PropSpec spec, const btTransform& transform,
                 const PropPlacement& placement);
    void BuildAt(const btTransform& transform, const shell::PropKind& kind, const shell::PropSpec& spec);
    bool IsHidden(const std::array<core::Vector3, 4>& corners, const core::Vector3& outwards) const;
    platform::MeshBuilder& BuilderAt(const core::Vector3& position, bool isThin = false);

    const Scenery& _scenery;
    std::vector<Block> _walls;                     // boxes that hide adjoining surfaces
    std::vector<Block> _blocks;                    // boxes that block light
    std::vector<platform::BoundingBox> _occluders; // solid boxes for occlusion culling
    std::vector<MapLamp> _lamps;
    std::vector<std::pair<btTransform, core::Vector3>> _decorations;       // transforms and sizes
    std::map<std::tuple<int, int, bool>, platform::MeshBuilder> _builders; // by grid cell; thin parts are separate
};

} // namespace battle
