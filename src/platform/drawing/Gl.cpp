#include "platform/drawing/Gl.h"

namespace platform::gl {

namespace {

/// Returns the number of samples per pixel for anti-aliasing: four, or the driver's maximum if that is lower.
GLsizei EdgeSamples() {
    constexpr GLint Wanted = 4;
    GLint max = 0;
    glGetIntegerv(GL_MAX_SAMPLES, &max);
    return std::min(Wanted, max);
}

GLenum AttachmentOf(GLenum internalFormat) {
    return internalFormat == GL_DEPTH_COMPONENT16  ? GL_DEPTH_ATTACHMENT
           : internalFormat == GL_DEPTH24_STENCIL8 ? GL_DEPTH_STENCIL_ATTACHMENT
                                                   : GL_COLOR_ATTACHMENT0;
}

} // namespace

void MakeTexture(GLuint texture, GLenum internalFormat, int width, int height, Filter filter, const void* bytes) {
    struct Layout {
        GLenum format, type;
    };
    const Layout layout = internalFormat == GL_DEPTH_COMPONENT16  ? Layout{GL_DEPTH_COMPONENT, GL_UNSIGNED_SHORT}
                          : internalFormat == GL_DEPTH24_STENCIL8 ? Layout{GL_DEPTH_STENCIL, GL_UNSIGNED_INT_24_8}
                          : internalFormat == GL_R8               ? Layout{GL_RED, GL_UNSIGNED_BYTE}
                          : internalFormat == GL_RG8              ? Layout{GL_RG, GL_UNSIGNED_BYTE}
                                                                  : Layout{GL_RGBA, GL_UNSIGNED_BYTE};
    glBindTexture(GL_TEXTURE_2D, texture);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexImage2D(GL_TEXTURE_2D, 0, static_cast<GLint>(internalFormat), width, height, 0, layout.format, layout.type,
                 bytes);
    for (const GLenum side : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) {
        glTexParameteri(GL_TEXTURE_2D, side, static_cast<GLint>(filter));
    }
    for (const GLenum side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) {
        glTexParameteri(GL_TEXTURE_2D, side, GL_CLAMP_TO_EDGE);
    }
}

void QuadIndices::Bind(size_t quads) {
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _buffer);
    if (quads <= _quads) {
        return;
    }
    _quads = std::max(quads, 2 * _quads);
    std::vector<uint32_t> indices;
    for (uint32_t first = 0; first < 4 * _quads; first += 4) {
        indices.insert(indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
    }
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * sizeof(uint32_t)), indices.data(),
                 GL_STATIC_DRAW);
}

void AttachSamples(GLuint buffer, GLenum internalFormat, int width, int height) {
    glBindRenderbuffer(GL_RENDERBUFFER, buffer);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, EdgeSamples(), internalFormat, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, AttachmentOf(internalFormat), GL_RENDERBUFFER, buffer);
}

void AttachTexture(GLuint texture, GLenum internalFormat, int width, int height, Filter filter) {
    MakeTexture(texture, internalFormat, width, height, filter);
    glFramebufferTexture2D(GL_FRAMEBUFFER, AttachmentOf(internalFormat), GL_TEXTURE_2D, texture, 0);
}

void CheckFrameBuffer() {
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE) {
        throw core::Error("The graphics driver doesn't support a required framebuffer format");
    }
}

void MakeWorldFrame(GLuint frame, GLuint colors, GLuint depths, int width, int height) {
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    AttachTexture(colors, GL_RGBA8, width, height, Filter::Linear);
    AttachTexture(depths, GL_DEPTH24_STENCIL8, width, height, Filter::Nearest);
    CheckFrameBuffer();
}

} // namespace platform::gl
