#include "platform/drawing/Gl.h"

namespace platform::gl {

void AttachTexture(GLuint texture, GLenum internalFormat, int width, int height, Filter filter) {
    const bool isDepth = internalFormat == GL_DEPTH_COMPONENT24;
    const GLenum format = isDepth ? GL_DEPTH_COMPONENT : internalFormat == GL_R8 ? GL_RED : GL_RGBA;
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexImage2D(GL_TEXTURE_2D, 0, static_cast<GLint>(internalFormat), width, height, 0, format,
                 isDepth ? GL_UNSIGNED_INT : GL_UNSIGNED_BYTE, nullptr);
    for (const GLenum side : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) {
        glTexParameteri(GL_TEXTURE_2D, side, static_cast<GLint>(filter));
    }
    for (const GLenum side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) {
        glTexParameteri(GL_TEXTURE_2D, side, GL_CLAMP_TO_EDGE);
    }
    glFramebufferTexture2D(GL_FRAMEBUFFER, isDepth ? GL_DEPTH_ATTACHMENT : GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture,
                           0);
}

void CheckFrameBuffer() {
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE) {
        throw core::Error("The graphics driver lacks a picture format that the game draws in");
    }
}

} // namespace platform::gl
