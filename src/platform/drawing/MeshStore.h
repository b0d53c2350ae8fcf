#pragma once

#include "platform/drawing/DrawList.h"
#include "platform/drawing/Gl.h"

namespace platform {

/// Meshes in GPU memory, and the instances for the picture that is being drawn.
class MeshStore {
public:
    const BoundingBox& BoundingBoxOf(const std::shared_ptr<const Mesh>& mesh) { return Load(mesh).extent; }

    /// Uploads the instances for a new picture, and releases meshes that no longer exist.
    void SetInstances(const std::vector<DrawList::Instance>& instances);
    /// Draws a mesh once for each instance in a consecutive range.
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
        if (loaded.source.expired()) { // a new mesh has been created at the same address
            loaded = Loaded(mesh);
        }
        return loaded;
    }

    std::unordered_map<const Mesh*, Loaded> _meshes;
    gl::Buffer _instances;
};

} // namespace platform
