#pragma once

#include "platform/drawing/Gl.h"
#include "platform/drawing/Projection.h"

#include <functional>

namespace platform {

/// Shows where the sunlight ends, as the sun sees it. What stands still throws its shadows once; where moving things
/// threw theirs over them, they are mended.
class ShadowMap {
public:
    explicit ShadowMap(int size);

    /// Begins a picture.
    void Aim(const SunLight& sun, const CameraView& camera);
    /// Whether the sun may shine on any of it.
    bool Reaches(const BoundingBox& thing) const { return _light.Sees(thing); }
    bool KeepsStill() const { return _hasStill; }
    /// The picture shows it. Of pictures within the picture, only such places get shadows.
    void Light(const BoundingBox& thing);
    /// Notes a thing that moves, and throws a shadow.
    void Touch(const BoundingBox& thing);
    /// The set tells whether what stands still is the same as before. What is to be drawn is asked for in between.
    void Draw(size_t stillSet, const std::function<void(bool isStill)>& drawThings);

    const core::Matrix4& Matrix() const { return _matrix; }
    GLuint Texture() const { return _map; }

private:
    struct TileRange {
        std::array<int, 2> from, to; // both are part of it
        bool operator==(const TileRange&) const = default;
    };
    TileRange TilesOf(const BoundingBox& thing) const;
    TileRange AllTiles() const { return {{0, 0}, {_squares - 1, _squares - 1}}; }
    /// Lets only those squares change that are lit.
    void Limit() const;
    void DrawDepths(bool isStill, const std::function<void(bool isStill)>& drawThings) const;
    void Mend(bool isAll);

    const int _size;
    const int _squares; // from side to side; each is mended as a whole
    const bool _canKeep;
    bool _hasStill = false;
    core::Matrix4 _matrix, _keptMatrix;
    Frustum _light{core::Matrix4()};
    size_t _keptSet = 0;
    TileRange _lit{};
    std::vector<uint8_t> _touched; // squares, row by row
    std::vector<core::Vector2> _mending;

    gl::FrameBuffer _frame;
    gl::Texture _map;
    gl::FrameBuffer _stillFrame;
    gl::Texture _stillMap; // without what moves
    gl::Program _mendProgram;
    gl::Buffer _mendBuffer;
    gl::VertexArray _mendArray;
};

} // namespace platform
