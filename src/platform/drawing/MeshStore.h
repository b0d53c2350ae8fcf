#pragma once

#include "platform/drawing/DrawList.h"
#include "platform/drawing/Gl.h"

namespace platform {

/// Meshes in the memory of the graphics card, with the instances of one frame.
class MeshStore {
public:
    const BoundingBox& BoundingBoxOf(const std::shared_ptr<const Mesh>& mesh) { return Load(mesh).extent; }

    /// Begins a frame.
    void SetInstances(const std::vector<DrawList::Instance>& instances);
    /// Draws one mesh for as many instances, which follow each other.
    void Draw(const std::shared_ptr<const Mesh>& mesh, size_t firstInstance, size_t count);

private:
    struct Loaded {
        explicit Loaded(const std::shared_ptr<const Mesh>& mesh);

        std::weak_ptr<const Mesh> source;
        gl::VertexArray array;
        gl::Buffer vertices;
        gl::Buffer indices;
        GLsizei indexCount;
        BoundingBox extent;
    };

    const Loaded& Load(const std::shared_ptr<const Mesh>& mesh) {
        Loaded& loaded = _meshes.try_emplace(mesh.get(), mesh).first->second;
        if (loaded.source.expired()) { // another mesh had the same address
            loaded = Loaded(mesh);
        }
        return loaded;
    }

    std::unordered_map<const Mesh*, Loaded> _meshes;
    gl::Buffer _instances;
};

} // namespace platform
