#include "platform/drawing/ShadowMap.h"

#include "platform/drawing/WorldShaders.h"

#include <algorithm>

namespace platform {

namespace {

constexpr int SquareSide = 32; // texels
constexpr int MaxCachedSize =
    4096; // texels; above this, a second map for static shadows would take too much GPU memory
constexpr uint8_t Touched = 1, Worn = 2;

/// Whether the camera is near the centre of the area with shadows. Cameras far away show separate scenes, and the
/// shadow map follows them.
bool IsNearCenter(const SunLight& sun, const CameraView& camera) {
    constexpr float Far = 10;
    return sun.center && sun.center->distance(camera.position) < Far * sun.shadowReach;
}

/// Returns how far the map reaches along x and z. Where possible, shadows of vertical edges run diagonally across its
/// texels.
core::Vector2 ReachOf(const SunLight& sun, core::Vector2 slant, bool hasWalls) {
    constexpr float HalfHeight = 6; // half the range of heights at which shadows fall between walls
    constexpr float MaxStretch = 1.5f;
    core::Vector2 reach{sun.shadowReach, sun.shadowReach};
    const core::Vector2 steep{std::abs(slant.x), std::abs(slant.y)};
    if (hasWalls) {
        reach = sun.others.size * 0.5f + steep * HalfHeight;
    }
    const float x = reach.y * steep.x / std::max(steep.y, 0.01f);
    const float y = reach.x * steep.y / std::max(steep.x, 0.01f);
    if (x > reach.x && x < MaxStretch * reach.x) {
        reach.x = x;
    } else if (y > reach.y && y < MaxStretch * reach.y) {
        reach.y = y;
    }
    return reach;
}

/// Returns the matrix that projects the camera's surroundings along the sunlight onto the ground, with rows along x and
/// z. Most walls are parallel to these axes, so their shadows get straight edges. The map moves in whole texels, which
/// keeps edges from flickering.
core::Matrix4 MatrixOf(const SunLight& sun, const CameraView& camera, int size) {
    constexpr float FlattestLight = 0.1f;
    constexpr float Middle = 3; // metres; halfway between the lowest floor and the highest wall
    const bool isWholePlace = IsNearCenter(sun, camera), hasWalls = isWholePlace && sun.others.texture;
    const btVector3 ahead = camera.position + quatRotate(camera.rotation, btVector3(0, 0, 1)) * sun.shadowReach * 0.75f;
    const btVector3 center = isWholePlace ? *sun.center + btVector3(0, hasWalls ? Middle : 0, 0) : ahead;
    const core::Vector3 light = sun.direction.normalized();
    const core::Vector2 slant = core::Vector2{light.x(), light.z()} * (1 / std::max(-light.y(), FlattestLight));
    const core::Vector2 reach = ReachOf(sun, slant, hasWalls);
    const float height = 1.5f * sun.shadowReach;
    const auto inTexels = [&](float position, float halfMap) {
        const float texel = 2 * halfMap / static_cast<float>(size);
        return std::floor(position / texel) * texel;
    };
    const float x = inTexels(center.x() + slant.x * center.y(), reach.x);
    const float z = inTexels(center.z() + slant.y * center.y(), reach.y);
    return {{{1 / reach.x, 0, 0, 0},
             {slant.x / reach.x, slant.y / reach.y, -1 / height, 0},
             {0, 1 / reach.y, 0, 0},
             {-x / reach.x, -z / reach.y, center.y() / height, 1}}};
}

bool IsSame(const core::Matrix4& a, const core::Matrix4& b) {
    return std::ranges::equal(std::span(&a.m[0][0], 16), std::span(&b.m[0][0], 16));
}

} // namespace

ShadowMap::ShadowMap(int size)
    : _size(size),
      _squares(size / SquareSide),
      _canKeep(size <= MaxCachedSize),
      _touched(static_cast<size_t>(_squares) * _squares),
      _mendProgram({shaders::MendVertex}, {shaders::MendFragment}) {
    const auto addMap = [&](GLuint frame, GLuint map, gl::Filter filter) {
        glBindFramebuffer(GL_FRAMEBUFFER, frame);
        gl::AttachTexture(map, GL_DEPTH_COMPONENT16, size, size, filter);
        const GLenum none = GL_NONE;
        glDrawBuffers(1, &none);
        glReadBuffer(GL_NONE);
        gl::CheckFrameBuffer();
    };
    if (_canKeep) {
        addMap(_stillFrame, _stillMap, gl::Filter::Nearest);
    }
    addMap(_frame, _map, gl::Filter::Linear);
    glClear(GL_DEPTH_BUFFER_BIT);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL);
    glBindVertexArray(_mendArray);
    glBindBuffer(GL_ARRAY_BUFFER, _mendBuffer);
    gl::PointAt(0, 2, sizeof(core::Vector2), 0);
}

void ShadowMap::Aim(const SunLight& sun, const CameraView& camera) {
    _matrix = MatrixOf(sun, camera, _size);
    _light = Frustum(_matrix);
    _hasStill = _canKeep && IsNearCenter(sun, camera);
    _lit = camera.target ? TileRange{{_squares, _squares}, {0, 0}} : AllTiles();
}

void ShadowMap::Light(const BoundingBox& thing) {
    if (_lit == AllTiles()) {
        return;
    }
    const TileRange added = TilesOf(thing);
    for (size_t axis = 0; axis < 2; ++axis) {
        _lit.from[axis] = std::min(_lit.from[axis], added.from[axis]);
        _lit.to[axis] = std::max(_lit.to[axis], added.to[axis]);
    }
}

void ShadowMap::Touch(const BoundingBox& thing) {
    if (!_hasStill) {
        return; // everything is drawn again anyway
    }
    const auto [from, to] = TilesOf(thing);
    for (int y = from[1]; y <= to[1]; ++y) {
        for (int x = from[0]; x <= to[0]; ++x) {
            _touched[static_cast<size_t>(y) * _squares + x] |= Touched;
        }
    }
}

ShadowMap::TileRange ShadowMap::TilesOf(const BoundingBox& thing) const {
    TileRange found{};
    for (size_t axis = 0; axis < 2; ++axis) {
        const auto& m = _matrix.m;
        const core::Vector3 direction(m[0][axis], m[1][axis], m[2][axis]);
        const float position = direction.dot(thing.center) + m[3][axis];
        const float reach = direction.absolute().dot(thing.halfSize);
        const auto square = [&](float at) {
            return std::clamp(static_cast<int>((at * 0.5f + 0.5f) * static_cast<float>(_squares)), 0, _squares - 1);
        };
        found.from[axis] = square(position - reach);
        found.to[axis] = square(position + reach);
    }
    return found;
}

void ShadowMap::Draw(size_t stillSet, const std::function<void(bool isStill)>& drawThings) {
    glViewport(0, 0, _size, _size);
    glEnable(GL_DEPTH_TEST);
    glDepthMask(GL_TRUE);
    glDisable(GL_BLEND);
    glFrontFace(GL_CW);
    if (_hasStill) {
        const bool isChanged = _keptSet != stillSet || !IsSame(_keptMatrix, _matrix);
        if (isChanged) {
            _keptSet = stillSet;
            _keptMatrix = _matrix;
            _lit = AllTiles();
            glBindFramebuffer(GL_FRAMEBUFFER, _stillFrame);
            glClear(GL_DEPTH_BUFFER_BIT);
            DrawDepths(true, drawThings);
        }
        glBindFramebuffer(GL_FRAMEBUFFER, _frame);
        Mend(isChanged);
    } else {
        // A later picture that uses the cached shadows must restore these tiles.
        for (int y = _lit.from[1]; y <= _lit.to[1]; ++y) {
            for (int x = _lit.from[0]; x <= _lit.to[0]; ++x) {
                _touched[static_cast<size_t>(y) * _squares + x] |= Worn;
            }
        }
        glBindFramebuffer(GL_FRAMEBUFFER, _frame);
        Limit();
        glClear(GL_DEPTH_BUFFER_BIT);
    }
    DrawDepths(false, drawThings);
}

void ShadowMap::Limit() const {
    constexpr GLint Edge = 3; // stays empty, so that everything beyond the map is in sunlight
    const auto start = [&](size_t axis) { return std::max(_lit.from[axis] * SquareSide, Edge); };
    const auto length = [&](size_t axis) {
        return std::max(std::min((_lit.to[axis] + 1) * SquareSide, _size - Edge) - start(axis), 0);
    };
    glEnable(GL_SCISSOR_TEST);
    glScissor(start(0), start(1), length(0), length(1));
}

void ShadowMap::DrawDepths(bool isStill, const std::function<void(bool isStill)>& drawThings) const {
    glDepthFunc(GL_LEQUAL);
    glEnable(GL_POLYGON_OFFSET_FILL);
    glPolygonOffset(1.5f, 2.0f);
    Limit();
    drawThings(isStill);
    glDisable(GL_SCISSOR_TEST);
    glDisable(GL_POLYGON_OFFSET_FILL);
}

void ShadowMap::Mend(bool isAll) {
    const auto at = [&](int square) { return 2 * static_cast<float>(square) / static_cast<float>(_squares) - 1; };
    _mending.clear();
    for (int y = 0; y < _squares; ++y) {
        for (int x = 0, end = 0; x < _squares; x = end + 1) {
            const uint8_t* row = &_touched[static_cast<size_t>(y) * _squares];
            const auto isWorn = [&](int square) { return isAll || row[square] & Worn; };
            for (end = x; end < _squares && isWorn(end); ++end) {
            }
            if (end > x) {
                const core::Vector2 a{at(x), at(y)}, b{at(end), at(y)}, c{at(end), at(y + 1)}, d{at(x), at(y + 1)};
                _mending.insert(_mending.end(), {a, b, c, a, c, d});
            }
        }
    }
    // Tiles touched in this frame must be restored in the next one.
    for (uint8_t& square : _touched) {
        square = square & Touched ? Worn : 0;
    }
    if (_mending.empty()) {
        return;
    }
    gl::Stream(_mendBuffer, _mending);
    glBindVertexArray(_mendArray);
    glDepthFunc(GL_ALWAYS);
    _mendProgram.Use();
    gl::Set(_mendProgram["still"], 0, _stillMap);
    glDrawArrays(GL_TRIANGLES, 0, static_cast<GLsizei>(_mending.size()));
}

} // namespace platform
