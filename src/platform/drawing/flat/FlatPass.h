#pragma once

#include "platform/drawing/Gl.h"
#include "platform/drawing/flat/FlatList.h"

#include <unordered_map>

namespace platform {

/// Brings what lies flat to the bound frame buffer, a draw call for each change of texture.
class FlatPass {
public:
    FlatPass();

    void Draw(const FlatList& list, int width, int height);

private:
    struct Loaded {
        std::weak_ptr<const Texture> source;
        gl::Texture name;
        int revision = -1;
    };

    void Load(const std::shared_ptr<const Texture>& texture);
    void MakeIndices(size_t quads);

    gl::Program _program;
    gl::Buffer _vertices;
    gl::Buffer _indices;
    gl::VertexArray _array;
    size_t _quads = 0; // that the indices are enough for
    std::unordered_map<const Texture*, Loaded> _textures;
};

} // namespace platform
