#pragma once

#include "platform/drawing/TextureStore.h"
#include "platform/drawing/flat/FlatList.h"

namespace platform {

/// Draws a FlatList to the bound frame buffer, with one draw call for each change of texture, and more for large
/// solid areas.
class FlatPass {
public:
    FlatPass();

    void Draw(const FlatList& list, TextureStore& textures, int width, int height);

private:
    gl::Program _program;
    gl::Program _solidProgram;
    gl::Buffer _vertices;
    gl::QuadIndices _indices;
    gl::VertexArray _array;
};

} // namespace platform
