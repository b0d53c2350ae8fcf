#pragma once

#include "platform/drawing/Gl.h"
#include "platform/drawing/Projection.h"

#include <array>

namespace platform {

/// Applies post effects to the picture of the world, and draws the result to the screen or a frame buffer.
class PostPass {
public:
    /// `blurSamples` is the number of samples for blurs. More samples make them smoother.
    explicit PostPass(int blurSamples);

    /// Returns the frame buffer that the world must be drawn into.
    GLuint Frame(int width, int height);
    /// Applies the effects to the picture in the frame buffer returned by `Frame`, and draws the result to `frame`.
    /// Uses the picture's own depths unless others are given.
    void Show(const PostEffects& effects, const std::optional<CameraView>& lastCamera, const Projection& projection,
              GLuint frame, std::optional<GLuint> depths = {});

private:
    void DrawSoft(const Projection& projection, const PostEffects& effects, GLuint depths);
    const gl::Program& ProgramFor(const PostEffects& effects);
    void UseLens(const gl::Program& program, const Projection& projection, const PostEffects& effects, GLuint depths);

    const int _blurSamples;
    int _width = 0;
    int _height = 0;
    gl::Program _softProgram;
    std::array<std::unique_ptr<gl::Program>, 8> _programs; // by the effects that they include
    gl::FrameBuffer _frame, _softFrame;
    gl::Texture _colors, _depths, _soft;
    gl::VertexArray _emptyArray;
};

} // namespace platform
