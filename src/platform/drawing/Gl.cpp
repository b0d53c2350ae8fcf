#include "platform/drawing/Gl.h"

namespace platform::gl {

namespace {

constexpr int EdgeSamples = 4;

GLenum PlaceOf(GLenum internalFormat) {
    return internalFormat == GL_DEPTH_COMPONENT24 ? GL_DEPTH_ATTACHMENT : GL_COLOR_ATTACHMENT0;
}

} // namespace

void MakeTexture(GLuint texture, GLenum internalFormat, int width, int height, Filter filter, const void* bytes) {
    const bool isDepth = internalFormat == GL_DEPTH_COMPONENT24;
    const GLenum format = isDepth ? GL_DEPTH_COMPONENT : internalFormat == GL_R8 ? GL_RED : GL_RGBA;
    glBindTexture(GL_TEXTURE_2D, texture);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexImage2D(GL_TEXTURE_2D, 0, static_cast<GLint>(internalFormat), width, height, 0, format,
                 isDepth ? GL_UNSIGNED_INT : GL_UNSIGNED_BYTE, bytes);
    for (const GLenum side : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) {
        glTexParameteri(GL_TEXTURE_2D, side, static_cast<GLint>(filter));
    }
    for (const GLenum side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) {
        glTexParameteri(GL_TEXTURE_2D, side, GL_CLAMP_TO_EDGE);
    }
}

void AttachSamples(GLuint buffer, GLenum internalFormat, int width, int height) {
    glBindRenderbuffer(GL_RENDERBUFFER, buffer);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, EdgeSamples, internalFormat, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, PlaceOf(internalFormat), GL_RENDERBUFFER, buffer);
}

void AttachTexture(GLuint texture, GLenum internalFormat, int width, int height, Filter filter) {
    MakeTexture(texture, internalFormat, width, height, filter);
    glFramebufferTexture2D(GL_FRAMEBUFFER, PlaceOf(internalFormat), GL_TEXTURE_2D, texture, 0);
}

void CheckFrameBuffer() {
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE) {
        throw core::Error("The graphics driver lacks a picture format that the game draws in");
    }
}

} // namespace platform::gl
