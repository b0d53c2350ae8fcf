#include "platform/drawing/ParticlePass.h"

#include "platform/drawing/WorldShaders.h"

#include <algorithm>
#include <cstddef>

namespace platform {

namespace {

/// Returns a more transparent colour. Colours are premultiplied by alpha, so all four components are scaled.
uint32_t Faded(uint32_t color, float share) {
    const auto part = static_cast<uint32_t>(std::clamp(share, 0.0f, 1.0f) * 256);
    return ((color & 0xff00ff) * part >> 8 & 0xff00ff) | ((color >> 8 & 0xff00ff) * part & 0xff00ff00);
}

} // namespace

ParticlePass::ParticlePass() : _program({shaders::ParticleVertex}, {shaders::ParticleFragment}) {
    glBindVertexArray(_array);
    glBindBuffer(GL_ARRAY_BUFFER, _buffer);
    gl::PointAt(0, 3, sizeof(Vertex), offsetof(Vertex, position));
    gl::PointAt(1, 2, sizeof(Vertex), offsetof(Vertex, texture));
    glEnableVertexAttribArray(2);
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex),
                          reinterpret_cast<const void*>(offsetof(Vertex, color)));
    _quads.reserve(ParticleBatch::InitialCapacity);
    _order.reserve(ParticleBatch::InitialCapacity);
    _sorted.reserve(ParticleBatch::InitialCapacity);
}

void ParticlePass::Draw(const ParticleBatch& batch, TextureStore& textures, const Projection& projection) {
    _quads.clear();
    _order.clear();
    _right = quatRotate(projection.camera.rotation, btVector3(1, 0, 0));
    _up = quatRotate(projection.camera.rotation, btVector3(0, 1, 0));
    for (const ParticleBatch::Billboard& billboard : batch.billboards) {
        if (projection.camera.layers >> billboard.layer & 1) {
            AddBillboard(billboard, projection.camera);
        }
    }
    for (const ParticleBatch::Strip& strip : batch.strips) {
        if (projection.camera.layers >> strip.layer & 1) {
            AddStrip(strip, projection.camera);
        }
    }
    if (_quads.empty()) {
        return;
    }
    // Particles at the same distance keep their order; otherwise, overlapping marks would swap places between frames.
    std::ranges::sort(_order, [](const SortEntry& one, const SortEntry& other) {
        return one.distance != other.distance ? one.distance > other.distance : one.quad < other.quad;
    });
    _sorted.clear();
    for (const SortEntry& entry : _order) {
        _sorted.push_back(_quads[entry.quad]);
    }
    glBindVertexArray(_array);
    _indices.Bind(_sorted.size());
    gl::Stream(_buffer, _sorted);
    _program.Use();
    gl::Set(_program["viewProjection"], projection.viewProjection);
    glUniform1i(_program["picture"], 0);
    glActiveTexture(GL_TEXTURE0);
    textures.Bind(batch.texture);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(_sorted.size() * 6), GL_UNSIGNED_INT, nullptr);
}

void ParticlePass::AddBillboard(const ParticleBatch::Billboard& billboard, const CameraView& camera) {
    constexpr float DrawnFirst = 1e6f;
    constexpr float SurfaceOffset =
        0.004f; // moves marks off their surface, by this fraction of the distance to the eye
    // A drop or chip right in front of the eye would look as large as a head, so small particles fade out there.
    // `Small` is half a particle's height in metres; `FadeStart` and `FadeEnd` are half its height divided by its
    // distance.
    constexpr float Small = 0.08f, FadeStart = 0.08f, FadeEnd = 0.18f;
    const core::Vector3 toEye = camera.position - billboard.position;
    const float distance = toEye.length();
    uint32_t color = billboard.color;
    core::Vector3 right = billboard.right, up = billboard.up;
    float nearer = SurfaceOffset;
    if (!billboard.isFlat) {
        right = _right * billboard.right.x() + _up * billboard.right.y();
        up = _right * billboard.up.x() + _up * billboard.up.y();
        // The flat picture of a puff of smoke stands for a ball. It is drawn at the front of that ball, so that the
        // floor doesn't cut it off.
        const float half = billboard.up.length(), seen = half / std::max(distance, 1e-3f);
        nearer = std::min(0.8f * seen, 0.5f);
        if (half < Small) {
            color = Faded(color, (FadeEnd - seen) / (FadeEnd - FadeStart));
        }
    }
    const auto corner = [&](float x, float y) {
        const core::Vector3 flat = billboard.position + right * x + up * y;
        const core::Vector3 position = flat + (camera.position - flat) * nearer;
        return Vertex{
            {position.x(), position.y(), position.z()},
            {x < 0 ? billboard.part.from.x : billboard.part.to.x, y > 0 ? billboard.part.from.y : billboard.part.to.y},
            color};
    };
    Add({corner(-1, -1), corner(-1, 1), corner(1, 1), corner(1, -1)}, billboard.isFlat ? DrawnFirst : distance);
}

void ParticlePass::AddStrip(const ParticleBatch::Strip& strip, const CameraView& camera) {
    Quad quad;
    for (size_t i = 0; i < 2; ++i) {
        const ParticleBatch::Strip::End& end = strip.ends[i];
        btVector3 side = end.direction.cross(camera.position - end.position);
        side *= end.width / 2 / std::max(side.length(), 1e-6f);
        const float u = std::lerp(strip.part.from.x, strip.part.to.x, end.along);
        const auto corner = [&](const btVector3& position, float v) {
            return Vertex{{position.x(), position.y(), position.z()}, {u, v}, end.color};
        };
        quad[i == 0 ? 0 : 3] = corner(end.position - side, strip.part.to.y);
        quad[i == 0 ? 1 : 2] = corner(end.position + side, strip.part.from.y);
    }
    Add(quad, camera.position.distance((strip.ends[0].position + strip.ends[1].position) / 2));
}

void ParticlePass::Add(const Quad& quad, float distance) {
    _order.push_back({distance, static_cast<uint32_t>(_quads.size())});
    _quads.push_back(quad);
}

} // namespace platform
