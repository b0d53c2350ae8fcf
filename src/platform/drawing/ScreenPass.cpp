/*
 * Turns a multisampled picture of the world into a finished one with smooth edges and ambient
 * occlusion. The world is drawn into the frame buffer from WorldFrame, then Show resolves it to
 * plain textures, computes occlusion from the depths and multiplies it into the colours.
 * WorldFrame must come first in each frame, because it sets the size that Show uses.
 */
#include "platform/drawing/ScreenPass.h"

#include "platform/drawing/ScreenShaders.h"

namespace platform {

ScreenPass::ScreenPass()
    : _occlusionProgram({shaders::FullVertex}, {shaders::ViewPoint, shaders::OcclusionFragment}),
      _composeProgram({shaders::FullVertex}, {shaders::ViewPoint, shaders::ComposeFragment}) {}

GLuint ScreenPass::WorldFrame(int width, int height) {
    // Both sizes start at 0, so the first call allocates the buffers; later calls reuse them until
    // the size changes.
    if (width != _width || height != _height) {
        Resize(width, height);
    }
    return _worldFrame;
}

void ScreenPass::Resize(int width, int height) {
    _width = width;
    _height = height;
    gl::MakeWorldFrame(_resolvedFrame, _colors, _depths, width, height);
    glBindFramebuffer(GL_FRAMEBUFFER, _occlusionFrame);
    gl::AttachTexture(_occlusion, GL_R8, width, height, gl::Filter::Linear);
    gl::CheckFrameBuffer();
    glBindFramebuffer(GL_FRAMEBUFFER, _worldFrame);
    gl::AttachSamples(_worldColors, GL_RGBA8, width, height);
    gl::AttachSamples(_worldDepths, GL_DEPTH24_STENCIL8, width, height);
    gl::CheckFrameBuffer();
}

void ScreenPass::Show(const Projection& projection, GLuint frame) {
    // Shaders can't read multisampled buffers through sampler2D. OpenGL only resolves samples
    // between rectangles of equal size, and copies depth only with GL_NEAREST.
    glBindFramebuffer(GL_READ_FRAMEBUFFER, _worldFrame);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, _resolvedFrame);
    glBlitFramebuffer(0, 0, _width, _height, 0, 0, _width, _height, GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT,
                      GL_NEAREST);

    glBindFramebuffer(GL_FRAMEBUFFER, _occlusionFrame);
    UseLens(_occlusionProgram, projection);
    glDrawArrays(GL_TRIANGLES, 0, 3);

    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    UseLens(_composeProgram, projection);
    gl::Set(_composeProgram["colors"], 1, _colors);
    gl::Set(_composeProgram["occlusion"], 2, _occlusion);
    glDrawArrays(GL_TRIANGLES, 0, 3);
}

void ScreenPass::UseLens(const gl::Program& program, const Projection& projection) {
    glViewport(0, 0, _width, _height);
    // The core profile refuses to draw without a vertex array, even though FullVertex reads no
    // attributes.
    glBindVertexArray(_emptyArray);
    program.Use();
    gl::Set(program["depths"], 0, _depths);
    glUniform2f(program["lens"], projection.x, projection.y);
    glUniform2f(program["planes"], projection.camera.nearest, projection.camera.farthest);
    glUniform1f(program["depth"], 0);
}

} // namespace platform
