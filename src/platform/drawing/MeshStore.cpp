/*
 * Copies meshes to GPU memory when they are first needed, and draws them with instancing.
 * SetInstances must run before the Draw calls of a picture, since these refer to ranges in the
 * buffer it fills. Attributes 0 to 2 and 10 come from the mesh and are set once, while 3 to 9 come
 * from the instances and are set again for each draw.
 */
#include "platform/drawing/MeshStore.h"

#include <cstddef>

namespace platform {

// The vertex array must be bound first, because it records the attribute pointers and the index
// buffer. The function for the bounds is qualified because the member of the same name would hide
// it.
MeshStore::Loaded::Loaded(const std::shared_ptr<const Mesh>& mesh)
    : source(mesh), indexCount(static_cast<GLsizei>(mesh->indices.size())), extent(platform::BoundingBoxOf(*mesh)) {
    glBindVertexArray(array);
    glBindBuffer(GL_ARRAY_BUFFER, vertices);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(mesh->vertices.size() * sizeof(Vertex)),
                 mesh->vertices.data(), GL_STATIC_DRAW);
    gl::PointAt(0, 3, sizeof(Vertex), offsetof(Vertex, position));
    gl::PointAt(1, 3, sizeof(Vertex), offsetof(Vertex, normal));
    gl::PointAt(2, 2, sizeof(Vertex), offsetof(Vertex, texture));
    glEnableVertexAttribArray(10);
    glVertexAttribPointer(10, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex),
                          reinterpret_cast<const void*>(offsetof(Vertex, paint)));
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(mesh->indices.size() * sizeof(uint32_t)),
                 mesh->indices.data(), GL_STATIC_DRAW);
}

void MeshStore::SetInstances(const std::vector<DrawList::Instance>& instances) {
    gl::Stream(_instances, instances);
    // Entries hold only weak pointers, so the store doesn't keep a mesh alive.
    std::erase_if(_meshes, [](const auto& mesh) { return mesh.second.source.expired(); });
}

void MeshStore::Draw(const std::shared_ptr<const Mesh>& mesh, size_t firstInstance, size_t count) {
    if (count == 0) {
        return;
    }
    const Loaded& loaded = Load(mesh);
    glBindVertexArray(loaded.array);
    glBindBuffer(GL_ARRAY_BUFFER, _instances);
    constexpr size_t Stride = sizeof(DrawList::Instance);
    // Instances are counted from 0 in each draw call, so the attributes themselves start at the
    // first instance of the range.
    const size_t offset = firstInstance * Stride;
    for (GLuint row = 0; row < 3; ++row) {
        gl::PointAt(3 + row, 4, Stride, offset + row * 4 * sizeof(float), 1);
    }
    gl::PointAt(6, 4, Stride, offset + offsetof(DrawList::Instance, color), 1);
    gl::PointAt(7, 2, Stride, offset + offsetof(DrawList::Instance, pattern), 1);
    gl::PointAt(8, 4, Stride, offset + offsetof(DrawList::Instance, window), 1);
    gl::PointAt(9, 4, Stride, offset + offsetof(DrawList::Instance, window.nextOffset), 1);
    glDrawElementsInstanced(GL_TRIANGLES, loaded.indexCount, GL_UNSIGNED_INT, nullptr, static_cast<GLsizei>(count));
}

} // namespace platform
