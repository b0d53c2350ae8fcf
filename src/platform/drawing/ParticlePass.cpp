#include "platform/drawing/ParticlePass.h"

#include "platform/drawing/WorldShaders.h"

#include <algorithm>
#include <cstddef>

namespace platform {

namespace {

/// Returns a more transparent colour. Colours are premultiplied by alpha, so all four components are scaled.
uint32_t Fainter(uint32_t color, float share) {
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
    for (const ParticleBatch::Speck& speck : batch.specks) {
        if (projection.camera.layers >> speck.layer & 1) {
            AddSpeck(speck, projection.camera);
        }
    }
    for (const ParticleBatch::Band& band : batch.bands) {
        if (projection.camera.layers >> band.layer & 1) {
            AddBand(band, projection.camera);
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

void ParticlePass::AddSpeck(const ParticleBatch::Speck& speck, const CameraView& camera) {
    constexpr float FirstOfAll = 1e6f;
    constexpr float OffSurface = 0.004f; // moves marks off their surface, by this fraction of the distance to the eye
    // A drop or chip right in front of the eye would look as large as a head, so small particles fade out there.
    // `Small` is in metres; the others are size divided by distance.
    constexpr float Small = 0.08f, FaintFrom = 0.08f, GoneFrom = 0.18f;
    const core::Vector3 toEye = camera.position - speck.position;
    const float distance = toEye.length();
    uint32_t color = speck.color;
    core::Vector3 right = speck.right, up = speck.up;
    float nearer = OffSurface;
    if (!speck.isLying) {
        right = _right * speck.right.x() + _up * speck.right.y();
        up = _right * speck.up.x() + _up * speck.up.y();
        // A puff of smoke is as deep as it is wide. Drawn at its front, it isn't cut off by the floor.
        const float half = speck.up.length(), seen = half / std::max(distance, 1e-3f);
        nearer = std::min(0.8f * seen, 0.5f);
        if (half < Small) {
            color = Fainter(color, (GoneFrom - seen) / (GoneFrom - FaintFrom));
        }
    }
    const auto corner = [&](float x, float y) {
        const core::Vector3 flat = speck.position + right * x + up * y;
        const core::Vector3 position = flat + (camera.position - flat) * nearer;
        return Vertex{{position.x(), position.y(), position.z()},
                      {x < 0 ? speck.part.from.x : speck.part.to.x, y > 0 ? speck.part.from.y : speck.part.to.y},
                      color};
    };
    Add({corner(-1, -1), corner(-1, 1), corner(1, 1), corner(1, -1)}, speck.isLying ? FirstOfAll : distance);
}

void ParticlePass::AddBand(const ParticleBatch::Band& band, const CameraView& camera) {
    Quad quad;
    for (size_t i = 0; i < 2; ++i) {
        const ParticleBatch::Band::End& end = band.ends[i];
        btVector3 side = end.direction.cross(camera.position - end.position);
        side *= end.width / 2 / std::max(side.length(), 1e-6f);
        const float u = std::lerp(band.part.from.x, band.part.to.x, end.along);
        const auto corner = [&](const btVector3& position, float v) {
            return Vertex{{position.x(), position.y(), position.z()}, {u, v}, end.color};
        };
        quad[i == 0 ? 0 : 3] = corner(end.position - side, band.part.to.y);
        quad[i == 0 ? 1 : 2] = corner(end.position + side, band.part.from.y);
    }
    Add(quad, camera.position.distance((band.ends[0].position + band.ends[1].position) / 2));
}

void ParticlePass::Add(const Quad& quad, float distance) {
    _order.push_back({distance, static_cast<uint32_t>(_quads.size())});
    _quads.push_back(quad);
}

} // namespace platform
