#pragma once

#include "platform/drawing/Gl.h"
#include "platform/drawing/Projection.h"

#include <array>

namespace platform {

/// Brings the picture of the world to the screen, or into a frame, with its post effects.
class PostPass {
public:
    /// More looks make a finer blur.
    explicit PostPass(int looks);

    /// The picture is to be drawn into this.
    GLuint Frame(int width, int height);
    /// The depths are those of the frame, unless others are given.
    void Show(const PostEffects& effects, const std::optional<CameraView>& lastCamera, const Projection& projection,
              GLuint frame, std::optional<GLuint> depths = {});

private:
    void DrawSoft(const Projection& projection, const PostEffects& effects, GLuint depths);
    const gl::Program& ProgramFor(const PostEffects& effects);
    void UseLens(const gl::Program& program, const Projection& projection, const PostEffects& effects, GLuint depths);

    const int _looks;
    int _width = 0;
    int _height = 0;
    gl::Program _softProgram;
    std::array<std::unique_ptr<gl::Program>, 8> _programs; // by what they do
    gl::FrameBuffer _frame, _softFrame;
    gl::Texture _colors, _depths, _soft;
    gl::VertexArray _emptyArray;
};

} // namespace platform
