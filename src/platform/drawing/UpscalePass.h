#pragma once

#include "platform/drawing/Gl.h"

namespace platform {

/// Scales a small picture of the world to the whole screen.
class UpscalePass {
public:
    /// Returns the frame buffer that the world must be drawn into.
    GLuint Frame(int width, int height);
    void Show(int screenWidth, int screenHeight);

private:
    int _width = 0;
    int _height = 0;
    gl::FrameBuffer _frame;
    gl::Texture _colors, _depths;
};

} // namespace platform
