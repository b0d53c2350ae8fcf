#pragma once

#include "platform/drawing/TextureStore.h"
#include "platform/drawing/flat/FlatList.h"

namespace platform {

/// Brings what lies flat to the bound frame buffer, a draw call for each change of texture.
class FlatPass {
public:
    FlatPass();

    void Draw(const FlatList& list, TextureStore& textures, int width, int height);

private:
    void MakeIndices(size_t quads);

    gl::Program _program;
    gl::Buffer _vertices;
    gl::Buffer _indices;
    gl::VertexArray _array;
    size_t _quads = 0; // that the indices are enough for
};

} // namespace platform
