#include "platform/drawing/flat/FlatPass.h"

#include "platform/drawing/flat/FlatShaders.h"

#include <cstddef>

namespace platform {

FlatPass::FlatPass() : _program({shaders::FlatVertex}, {shaders::FlatFragment}) {
    glBindVertexArray(_array);
    glBindBuffer(GL_ARRAY_BUFFER, _vertices);
    gl::PointAt(0, 2, sizeof(FlatVertex), offsetof(FlatVertex, position));
    gl::PointAt(1, 2, sizeof(FlatVertex), offsetof(FlatVertex, texture));
    glEnableVertexAttribArray(2);
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(FlatVertex),
                          reinterpret_cast<const void*>(offsetof(FlatVertex, color)));
}

void FlatPass::Draw(const FlatList& list, TextureStore& textures, int width, int height) {
    if (list.Vertices().empty()) {
        return;
    }
    glBindVertexArray(_array);
    _indices.Bind(list.Vertices().size() / 4);
    gl::Stream(_vertices, list.Vertices());
    glDisable(GL_DEPTH_TEST);
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    _program.Use();
    glUniform2f(_program["screen"], static_cast<float>(width), static_cast<float>(height));
    glUniform1i(_program["picture"], 0);
    glActiveTexture(GL_TEXTURE0);
    size_t first = 0;
    for (const FlatList::Batch& batch : list.Batches()) {
        textures.Bind(batch.texture);
        glUniform1f(_program["isMultiplied"], batch.texture->kind == Texture::Kind::Camera ? 1 : 0);
        glDrawElements(GL_TRIANGLES, static_cast<GLsizei>((batch.end - first) / 4 * 6), GL_UNSIGNED_INT,
                       reinterpret_cast<const void*>(first / 4 * 6 * sizeof(uint32_t)));
        first = batch.end;
    }
    glDisable(GL_BLEND);
}

} // namespace platform
