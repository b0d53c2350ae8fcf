#pragma once

#include "platform/drawing/Gl.h"
#include "platform/drawing/Projection.h"

namespace platform {

/// What is done to the picture of the world before it comes to the screen: smooth edges, and shade where things meet.
class ScreenPass {
public:
    ScreenPass();

    /// The world is to be drawn into this.
    GLuint WorldFrame(int width, int height);
    /// Brings the world's picture to the screen, or into a frame.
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
