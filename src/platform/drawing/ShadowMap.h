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

    /// Begins a picture: positions the map for a camera.
    void Aim(const SunLight& sun, const CameraView& camera);
    /// Whether the map covers any part of a box.
    bool Reaches(const BoundingBox& thing) const { return _light.Sees(thing); }
    bool KeepsStill() const { return _hasStill; }
    /// Registers a visible object. When a camera draws to a texture, only the area around such objects gets shadows.
    void Light(const BoundingBox& thing);
    /// Registers a moving object that casts a shadow.
    void Touch(const BoundingBox& thing);
    /// Draws the map. Cached shadows are only drawn again if the map has moved, or if `stillSet`, a hash of their
    /// objects, has changed. Calls `drawThings` separately for the cached and for all other shadows.
    void Draw(size_t stillSet, const std::function<void(bool isStill)>& drawThings);

    const core::Matrix4& Matrix() const { return _matrix; }
    GLuint Texture() const { return _map; }

private:
    struct TileRange {
        std::array<int, 2> from, to; // inclusive
        bool operator==(const TileRange&) const = default;
    };
    TileRange TilesOf(const BoundingBox& thing) const;
    TileRange AllTiles() const { return {{0, 0}, {_squares - 1, _squares - 1}}; }
    /// Restricts drawing to the tiles in _lit.
    void Limit() const;
    void DrawDepths(bool isStill, const std::function<void(bool isStill)>& drawThings) const;
    void Mend(bool isAll);

    const int _size;
    const int _squares; // tiles per side; each is restored as a whole
    const bool _canKeep;
    bool _hasStill = false;
    core::Matrix4 _matrix, _keptMatrix;
    Frustum _light{core::Matrix4()};
    size_t _keptSet = 0;
    TileRange _lit{};
    std::vector<uint8_t> _touched; // flags of the tiles, row by row
    std::vector<core::Vector2> _mending;

    gl::FrameBuffer _frame;
    gl::Texture _map;
    gl::FrameBuffer _stillFrame;
    gl::Texture _stillMap; // without moving objects
    gl::Program _mendProgram;
    gl::Buffer _mendBuffer;
    gl::VertexArray _mendArray;
};

} // namespace platform
