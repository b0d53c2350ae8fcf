#pragma once

#include "platform/drawing/Projection.h"
#include "platform/drawing/TextureStore.h"

namespace platform {

/// Draws all particles in one call, from far to near.
class ParticlePass {
public:
    ParticlePass();

    void Draw(const ParticleBatch& batch, TextureStore& textures, const Projection& projection);

private:
    struct Vertex {
        float position[3];
        float texture[2];
        uint32_t color;
    };
    using Quad = std::array<Vertex, 4>;
    struct SortEntry {
        // From the camera; the farthest comes first, but marks on surfaces precede everything else, in the batch's
        // order.
        float distance;
        uint32_t quad;
    };

    void AddBillboard(const ParticleBatch::Billboard& billboard, const CameraView& camera);
    void AddStrip(const ParticleBatch::Strip& strip, const CameraView& camera);
    void Add(const Quad& quad, float distance);

    gl::Program _program;
    gl::Buffer _buffer;
    gl::QuadIndices _indices;
    gl::VertexArray _array;
    core::Vector3 _right, _up; // axes of the camera, in world space
    std::vector<Quad> _quads;
    std::vector<SortEntry> _order;
    std::vector<Quad> _sorted;
};

} // namespace platform
