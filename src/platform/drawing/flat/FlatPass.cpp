#include "platform/drawing/flat/FlatPass.h"

#include "platform/drawing/flat/FlatShaders.h"

#include <cmath>
#include <cstddef>

namespace platform {

namespace {

/// Whether a quad shows a single point of its texture, and is large enough to be worth a draw call of its own.
bool IsLargeAndSolid(const FlatVertex* corners) {
    constexpr float MinArea = 10000; // pixels
    const Vector2 texel = corners[0].texture;
    for (int i = 1; i < 4; ++i) {
        if (corners[i].texture.x != texel.x || corners[i].texture.y != texel.y) {
            return false;
        }
    }
    const Vector2 one = corners[2].position - corners[0].position, other = corners[3].position - corners[1].position;
    return std::abs(one.x * other.y - one.y * other.x) / 2 > MinArea;
}

} // namespace

FlatPass::FlatPass()
    : _program({shaders::FlatTexture, shaders::FlatVertex}, {shaders::FlatTexture, shaders::FlatFragment}),
      _solidProgram({shaders::FlatTexture, shaders::FlatVertex}, {shaders::FlatTexture, shaders::FlatFragment},
                    shaders::Solid) {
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
    for (const gl::Program* program : {&_program, &_solidProgram}) {
        program->Use();
        glUniform2f((*program)["screen"], static_cast<float>(width), static_cast<float>(height));
        glUniform1i((*program)["picture"], 0);
    }
    glActiveTexture(GL_TEXTURE0);
    size_t first = 0;
    for (const FlatList::Batch& batch : list.Batches()) {
        textures.Bind(batch.texture);
        while (first < batch.end) {
            const bool isSolid = IsLargeAndSolid(&list.Vertices()[first]);
            size_t end = first + 4;
            while (end < batch.end && IsLargeAndSolid(&list.Vertices()[end]) == isSolid) {
                end += 4;
            }
            const gl::Program& program = isSolid ? _solidProgram : _program;
            program.Use();
            glUniform1f(program["isMultiplied"], batch.texture->kind == Texture::Kind::Camera ? 1 : 0);
            glDrawElements(GL_TRIANGLES, static_cast<GLsizei>((end - first) / 4 * 6), GL_UNSIGNED_INT,
                           reinterpret_cast<const void*>(first / 4 * 6 * sizeof(uint32_t)));
            first = end;
        }
    }
    glDisable(GL_BLEND);
}

} // namespace platform
