#include "platform/drawing/ShadowMap.h"

#include "platform/drawing/WorldShaders.h"

#include <algorithm>

namespace platform {

namespace {

constexpr int TileSide = 32; // texels
constexpr int MaxCachedSize =
    4096; // texels; above this, a second map for static shadows would take too much GPU memory
constexpr uint8_t Touched = 1, Outdated = 2;

/// Whether the area with shadows has a fixed centre, and the camera is near it. Otherwise, the shadow map follows the
/// camera, because cameras far from the centre show separate scenes, such as previews of items.
bool IsNearCenter(const SunLight& sun, const CameraView& camera) {
    constexpr float Far = 10;
    return sun.center && sun.center->distance(camera.position) < Far * sun.shadowReach;
}

/// Returns how far the map reaches along x and z. Where possible, stretches it so that the shadows of vertical edges
/// run diagonally across its texels.
core::Vector2 ShadowRangeOf(const SunLight& sun, core::Vector2 slant, bool hasWalls) {
    constexpr float HalfHeight = 6; // metres; the map covers shadows that fall up to this far above or below its centre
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

/// Returns the matrix that projects the area with shadows along the sunlight onto the ground, with rows along x and z.
/// Most walls are parallel to these axes, so their shadows get straight edges. The map moves in whole texels, which
/// keeps edges from flickering.
core::Matrix4 MatrixOf(const SunLight& sun, const CameraView& camera, int size) {
    constexpr float FlattestLight = 0.1f;
    constexpr float Middle = 3; // metres; halfway between the lowest floor and the highest wall
    const bool coversWholeMap = IsNearCenter(sun, camera), hasWalls = coversWholeMap && sun.others.texture;
    const btVector3 ahead = camera.position + quatRotate(camera.rotation, btVector3(0, 0, 1)) * sun.shadowReach * 0.75f;
    const btVector3 center = coversWholeMap ? *sun.center + btVector3(0, hasWalls ? Middle : 0, 0) : ahead;
    const core::Vector3 light = sun.direction.normalized();
    const core::Vector2 slant = core::Vector2{light.x(), light.z()} * (1 / std::max(-light.y(), FlattestLight));
    const core::Vector2 reach = ShadowRangeOf(sun, slant, hasWalls);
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
      _tiles(size / TileSide),
      _canCache(size <= MaxCachedSize),
      _tileFlags(static_cast<size_t>(_tiles) * _tiles),
      _restoreProgram({shaders::RestoreVertex}, {shaders::RestoreFragment}) {
    const auto addMap = [&](GLuint frame, GLuint map, gl::Filter filter) {
        glBindFramebuffer(GL_FRAMEBUFFER, frame);
        gl::AttachTexture(map, GL_DEPTH_COMPONENT16, size, size, filter);
        const GLenum none = GL_NONE;
        glDrawBuffers(1, &none);
        glReadBuffer(GL_NONE);
        gl::CheckFrameBuffer();
    };
    if (_canCache) {
        addMap(_staticFrame, _staticMap, gl::Filter::Nearest);
    }
    addMap(_frame, _map, gl::Filter::Linear);
    glClear(GL_DEPTH_BUFFER_BIT);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL);
    glBindVertexArray(_restoreArray);
    glBindBuffer(GL_ARRAY_BUFFER, _restoreBuffer);
    gl::PointAt(0, 2, sizeof(core::Vector2), 0);
}

void ShadowMap::Aim(const SunLight& sun, const CameraView& camera) {
    _matrix = MatrixOf(sun, camera, _size);
    _light = Frustum(_matrix);
    _hasStaticMap = _canCache && IsNearCenter(sun, camera);
    _lit = camera.target ? TileRange{{_tiles, _tiles}, {0, 0}} : AllTiles();
}

void ShadowMap::AddReceiver(const BoundingBox& bounds) {
    if (_lit == AllTiles()) {
        return;
    }
    const TileRange added = TilesOf(bounds);
    for (size_t axis = 0; axis < 2; ++axis) {
        _lit.from[axis] = std::min(_lit.from[axis], added.from[axis]);
        _lit.to[axis] = std::max(_lit.to[axis], added.to[axis]);
    }
}

void ShadowMap::AddCaster(const BoundingBox& bounds) {
    if (!_hasStaticMap) {
        return; // everything is drawn again anyway
    }
    const auto [from, to] = TilesOf(bounds);
    for (int y = from[1]; y <= to[1]; ++y) {
        for (int x = from[0]; x <= to[0]; ++x) {
            _tileFlags[static_cast<size_t>(y) * _tiles + x] |= Touched;
        }
    }
}

ShadowMap::TileRange ShadowMap::TilesOf(const BoundingBox& bounds) const {
    TileRange found{};
    for (size_t axis = 0; axis < 2; ++axis) {
        const auto& m = _matrix.m;
        const core::Vector3 direction(m[0][axis], m[1][axis], m[2][axis]);
        const float position = direction.dot(bounds.center) + m[3][axis];
        const float reach = direction.absolute().dot(bounds.halfSize);
        const auto tile = [&](float at) {
            return std::clamp(static_cast<int>((at * 0.5f + 0.5f) * static_cast<float>(_tiles)), 0, _tiles - 1);
        };
        found.from[axis] = tile(position - reach);
        found.to[axis] = tile(position + reach);
    }
    return found;
}

void ShadowMap::Draw(size_t staticHash, const std::function<void(bool isStatic)>& drawObjects) {
    glViewport(0, 0, _size, _size);
    glEnable(GL_DEPTH_TEST);
    glDepthMask(GL_TRUE);
    glDisable(GL_BLEND);
    glFrontFace(GL_CW);
    if (_hasStaticMap) {
        const bool isChanged = _staticHash != staticHash || !IsSame(_staticMatrix, _matrix);
        if (isChanged) {
            _staticHash = staticHash;
            _staticMatrix = _matrix;
            _lit = AllTiles();
            glBindFramebuffer(GL_FRAMEBUFFER, _staticFrame);
            glClear(GL_DEPTH_BUFFER_BIT);
            DrawDepths(true, drawObjects);
        }
        glBindFramebuffer(GL_FRAMEBUFFER, _frame);
        RestoreTiles(isChanged);
    } else {
        // A later picture that uses the cached shadows must restore these tiles.
        for (int y = _lit.from[1]; y <= _lit.to[1]; ++y) {
            for (int x = _lit.from[0]; x <= _lit.to[0]; ++x) {
                _tileFlags[static_cast<size_t>(y) * _tiles + x] |= Outdated;
            }
        }
        glBindFramebuffer(GL_FRAMEBUFFER, _frame);
        Limit();
        glClear(GL_DEPTH_BUFFER_BIT);
    }
    DrawDepths(false, drawObjects);
}

void ShadowMap::Limit() const {
    // Texels that stay empty along each edge, so that everything beyond the map is in sunlight.
    constexpr GLint Edge = 3;
    const auto start = [&](size_t axis) { return std::max(_lit.from[axis] * TileSide, Edge); };
    const auto length = [&](size_t axis) {
        return std::max(std::min((_lit.to[axis] + 1) * TileSide, _size - Edge) - start(axis), 0);
    };
    glEnable(GL_SCISSOR_TEST);
    glScissor(start(0), start(1), length(0), length(1));
}

void ShadowMap::DrawDepths(bool isStatic, const std::function<void(bool isStatic)>& drawObjects) const {
    glDepthFunc(GL_LEQUAL);
    glEnable(GL_POLYGON_OFFSET_FILL);
    glPolygonOffset(1.5f, 2.0f);
    Limit();
    drawObjects(isStatic);
    glDisable(GL_SCISSOR_TEST);
    glDisable(GL_POLYGON_OFFSET_FILL);
}

void ShadowMap::RestoreTiles(bool isAll) {
    const auto at = [&](int tile) { return 2 * static_cast<float>(tile) / static_cast<float>(_tiles) - 1; };
    _restoredTiles.clear();
    for (int y = 0; y < _tiles; ++y) {
        for (int x = 0, end = 0; x < _tiles; x = end + 1) {
            const uint8_t* row = &_tileFlags[static_cast<size_t>(y) * _tiles];
            const auto isOutdated = [&](int tile) { return isAll || row[tile] & Outdated; };
            for (end = x; end < _tiles && isOutdated(end); ++end) {
            }
            if (end > x) {
                const core::Vector2 a{at(x), at(y)}, b{at(end), at(y)}, c{at(end), at(y + 1)}, d{at(x), at(y + 1)};
                _restoredTiles.insert(_restoredTiles.end(), {a, b, c, a, c, d});
            }
        }
    }
    // Tiles touched in this frame must be restored in the next one.
    for (uint8_t& tile : _tileFlags) {
        tile = tile & Touched ? Outdated : 0;
    }
    if (_restoredTiles.empty()) {
        return;
    }
    gl::Stream(_restoreBuffer, _restoredTiles);
    glBindVertexArray(_restoreArray);
    glDepthFunc(GL_ALWAYS);
    _restoreProgram.Use();
    gl::Set(_restoreProgram["still"], 0, _staticMap);
    glDrawArrays(GL_TRIANGLES, 0, static_cast<GLsizei>(_restoredTiles.size()));
}

} // namespace platform
