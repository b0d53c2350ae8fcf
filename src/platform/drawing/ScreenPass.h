#pragma once

#include "platform/drawing/Gl.h"
#include "platform/drawing/Projection.h"

namespace platform {

/// Applies anti-aliasing and ambient occlusion to the picture of the world.
class ScreenPass {
public:
    ScreenPass();

    /// Returns the frame buffer that the world must be drawn into.
    GLuint WorldFrame(int width, int height);
    /// Draws the finished picture to the screen or another frame buffer.
    void Show(const Projection& projection, GLuint frame);
    GLuint Depths() const { return _depths; }

private:
    void Resize(int width, int height);
    void UseLens(const gl::Program& program, const Projection& projection);

    int _width = 0;
    int _height = 0;
    gl::Program _occlusionProgram;
    gl::Program _composeProgram;
    gl::FrameBuffer _worldFrame, _resolvedFrame, _occlusionFrame;
    gl::RenderBuffer _worldColors, _worldDepths;
    gl::Texture _colors, _depths, _occlusion;
    gl::VertexArray _emptyArray;
};

} // namespace platform
