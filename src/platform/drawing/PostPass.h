#pragma once

#include "platform/drawing/Gl.h"
#include "platform/drawing/Lens.h"

namespace platform {

/// Brings the picture of the world to the screen with its post effects.
class PostPass {
public:
    /// More looks make a finer blur.
    explicit PostPass(int looks);

    /// The picture is to be drawn into this.
    GLuint Frame(int width, int height);
    /// The depths are those of the frame, unless others are given.
    void Show(const DrawList& list, const Lens& lens, std::optional<GLuint> depths = {});

private:
    const int _looks;
    int _width = 0;
    int _height = 0;
    gl::Program _program;
    gl::FrameBuffer _frame;
    gl::Texture _colors, _depths;
    gl::VertexArray _emptyArray;
};

} // namespace platform
