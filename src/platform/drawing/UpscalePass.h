#pragma once

#include "platform/drawing/Gl.h"

namespace platform {

/// Brings a small picture of the world to the whole screen.
class UpscalePass {
public:
    /// The picture is to be drawn into this.
    GLuint Frame(int width, int height);
    void Show(int screenWidth, int screenHeight);

private:
    int _width = 0;
    int _height = 0;
    gl::FrameBuffer _frame;
    gl::Texture _colors, _depths;
};

} // namespace platform
