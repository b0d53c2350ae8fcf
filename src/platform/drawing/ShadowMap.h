#pragma once

#include "platform/drawing/Gl.h"
#include "platform/drawing/Projection.h"

#include <functional>

namespace platform {

/// The shadow map of the sun. Where possible, the shadows of static objects are drawn only once and kept in a copy. The
/// copy restores the tiles where moving objects have cast shadows.
class ShadowMap {
public:
    explicit ShadowMap(int size);

    /// Positions the map for a camera's next image. Must be called before the image's objects are added.
    void Aim(const SunLight& sun, const CameraView& camera);
    /// Whether the map covers any part of a box.
    bool Reaches(const BoundingBox& bounds) const { return _light.Sees(bounds); }
    bool HasStaticMap() const { return _hasStaticMap; }
    /// Registers a visible object. When a camera draws to a texture, only the area around such objects gets shadows.
    void AddReceiver(const BoundingBox& bounds);
    /// Registers a moving object that casts a shadow.
    void AddCaster(const BoundingBox& bounds);
    /// Draws the shadow map. Cached shadows are only drawn again if the area that the map covers has moved, or if
    /// `staticHash`, a hash of their objects, has changed. Calls `drawObjects` separately for the cached and for all
    /// other shadows.
    void Draw(size_t staticHash, const std::function<void(bool isStatic)>& drawObjects);

    const core::Matrix4& Matrix() const { return _matrix; }
    GLuint Texture() const { return _map; }

private:
    struct TileRange {
        std::array<int, 2> from, to; // inclusive
        bool operator==(const TileRange&) const = default;
    };
    TileRange TilesOf(const BoundingBox& bounds) const;
    TileRange AllTiles() const { return {{0, 0}, {_tiles - 1, _tiles - 1}}; }
    /// Restricts drawing to the tiles in _lit.
    void Limit() const;
    void DrawDepths(bool isStatic, const std::function<void(bool isStatic)>& drawObjects) const;
    void RestoreTiles(bool isAll);

    const int _size;
    const int _tiles; // tiles per side; cached shadows are restored in whole tiles
    const bool _canCache;
    bool _hasStaticMap = false;
    core::Matrix4 _matrix, _staticMatrix;
    Frustum _light{core::Matrix4()};
    size_t _staticHash = 0;
    TileRange _lit{};
    std::vector<uint8_t> _tileFlags; // one per tile, row by row
    std::vector<core::Vector2> _restoredTiles;

    gl::FrameBuffer _frame;
    gl::Texture _map;
    gl::FrameBuffer _staticFrame;
    gl::Texture _staticMap; // without moving objects
    gl::Program _restoreProgram;
    gl::Buffer _restoreBuffer;
    gl::VertexArray _restoreArray;
};

} // namespace platform
