#include "platform/drawing/PostPass.h"

#include "platform/drawing/ScreenShaders.h"

namespace platform {

PostPass::PostPass(int looks)
    : _looks(looks), _program({shaders::FullVertex}, {shaders::ViewPoint, shaders::PostFragment}) {}

GLuint PostPass::Frame(int width, int height) {
    if (width != _width || height != _height) {
        _width = width;
        _height = height;
        glBindFramebuffer(GL_FRAMEBUFFER, _frame);
        gl::AttachTexture(_colors, GL_RGBA8, width, height, gl::Filter::Linear);
        gl::AttachTexture(_depths, GL_DEPTH24_STENCIL8, width, height, gl::Filter::Nearest);
        gl::CheckFrameBuffer();
    }
    return _frame;
}

void PostPass::Show(const DrawList& list, const Lens& lens, std::optional<GLuint> depths) {
    const CameraView& camera = lens.camera;
    const PostEffects& effects = list.post;
    const Lens last(list.lastCamera.value_or(camera), lens.size);
    const core::Matrix4 toWorld = core::MatrixUtility::Transformation({1, 1, 1}, camera.rotation, camera.position);
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glViewport(0, 0, _width, _height);
    glBindVertexArray(_emptyArray);
    _program.Use();
    gl::Set(_program["depths"], 0, depths.value_or(_depths));
    gl::Set(_program["colors"], 1, _colors);
    gl::Set(_program["toLast"], toWorld * last.viewProjection);
    glUniform2f(_program["lens"], lens.x, lens.y);
    glUniform2f(_program["planes"], camera.nearest, camera.farthest);
    glUniform1f(_program["depth"], 0);
    glUniform3f(_program["focus"], effects.blur, effects.sharpUntil, effects.blurredFrom);
    glUniform1f(_program["motion"], effects.motionBlur);
    glUniform2f(_program["bend"], effects.distortion, effects.fringes);
    glUniform2f(_program["mood"], effects.vignette, effects.greyness);
    glUniform3f(_program["tint"], effects.tint.r, effects.tint.g, effects.tint.b);
    glUniform1i(_program["looks"], _looks);
    glDrawArrays(GL_TRIANGLES, 0, 3);
}

} // namespace platform
