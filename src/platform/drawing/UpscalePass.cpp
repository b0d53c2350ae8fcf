/*
 * Gives the world an off-screen frame of its own size and stretches the result over the screen.
 * Show uses the size stored by Frame, so Frame must come first.
 */
#include "platform/drawing/UpscalePass.h"

namespace platform {

GLuint UpscalePass::Frame(int width, int height) {
    if (width != _width || height != _height) {
        _width = width;
        _height = height;
        gl::MakeWorldFrame(_frame, _colors, _depths, width, height);
    }
    return _frame;
}

void UpscalePass::Show(int screenWidth, int screenHeight) {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, _frame);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glBlitFramebuffer(0, 0, _width, _height, 0, 0, screenWidth, screenHeight, GL_COLOR_BUFFER_BIT, GL_LINEAR);
    // The blit left the small frame bound for reading; from here on, both reading and drawing use
    // the screen.
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glViewport(0, 0, screenWidth, screenHeight);
}

} // namespace platform
