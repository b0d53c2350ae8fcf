#pragma once

// Owners of OpenGL objects, and helpers that the render passes share. Only for the renderer's own source files.

#include "core/Errors.h"
#include "core/math/Matrix4.h"

#include <epoxy/gl.h>

#include <initializer_list>
#include <string>
#include <utility>
#include <vector>

namespace platform::gl {

struct BufferNames {
    static void Make(GLuint& name) { glGenBuffers(1, &name); }
    static void Delete(GLuint name) { glDeleteBuffers(1, &name); }
};
struct VertexArrayNames {
    static void Make(GLuint& name) { glGenVertexArrays(1, &name); }
    static void Delete(GLuint name) { glDeleteVertexArrays(1, &name); }
};
struct TextureNames {
    static void Make(GLuint& name) { glGenTextures(1, &name); }
    static void Delete(GLuint name) { glDeleteTextures(1, &name); }
};
struct RenderBufferNames {
    static void Make(GLuint& name) { glGenRenderbuffers(1, &name); }
    static void Delete(GLuint name) { glDeleteRenderbuffers(1, &name); }
};
struct FrameBufferNames {
    static void Make(GLuint& name) { glGenFramebuffers(1, &name); }
    static void Delete(GLuint name) { glDeleteFramebuffers(1, &name); }
};

/// Owns an OpenGL object and deletes it on destruction.
template <class Names>
class Name {
public:
    Name() { Names::Make(_name); }
    Name(Name&& other) noexcept : _name(std::exchange(other._name, 0)) {}
    Name& operator=(Name&& other) noexcept {
        std::swap(_name, other._name);
        return *this;
    }
    ~Name() {
        if (_name) {
            Names::Delete(_name);
        }
    }
    operator GLuint() const { return _name; }

private:
    GLuint _name = 0;
};

using Buffer = Name<BufferNames>;
using VertexArray = Name<VertexArrayNames>;
using Texture = Name<TextureNames>;
using RenderBuffer = Name<RenderBufferNames>;
using FrameBuffer = Name<FrameBufferNames>;

class Program {
public:
    /// `options` is inserted at the top of both shaders.
    Program(std::initializer_list<const char*> vertex, std::initializer_list<const char*> fragment,
            const std::string& options = "")
        : _name(glCreateProgram()) {
        Attach(GL_VERTEX_SHADER, vertex, options);
        Attach(GL_FRAGMENT_SHADER, fragment, options);
        glLinkProgram(_name);
        Check(_name, GL_LINK_STATUS, glGetProgramiv, glGetProgramInfoLog);
    }
    Program(const Program&) = delete;
    Program& operator=(const Program&) = delete;
    ~Program() { glDeleteProgram(_name); }

    void Use() const { glUseProgram(_name); }
    GLint operator[](const char* uniform) const { return glGetUniformLocation(_name, uniform); }

private:
    void Attach(GLenum kind, std::initializer_list<const char*> parts, const std::string& options) {
        std::string source = epoxy_is_desktop_gl()
                                 ? "#version 330 core\n"
                                 : "#version 300 es\nprecision highp float;\nprecision highp sampler2D;\n";
        source += options;
        for (const char* part : parts) {
            source += part;
        }
        const GLuint shader = glCreateShader(kind);
        const char* text = source.c_str();
        glShaderSource(shader, 1, &text, nullptr);
        glCompileShader(shader);
        Check(shader, GL_COMPILE_STATUS, glGetShaderiv, glGetShaderInfoLog);
        glAttachShader(_name, shader);
        glDeleteShader(shader);
    }

    template <class GetStatus, class GetLog>
    static void Check(GLuint name, GLenum what, GetStatus getStatus, GetLog getLog) {
        GLint isGood = 0;
        getStatus(name, what, &isGood);
        if (!isGood) {
            char log[2000] = "";
            getLog(name, sizeof log, nullptr, log);
            throw core::Error(std::string("The graphics driver can't compile a shader: ") + log);
        }
    }

    GLuint _name;
};

// Our matrices are for row vectors. OpenGL reads them column by column, which transposes them for its column vectors.
inline void Set(GLint uniform, const core::Matrix4& matrix) {
    glUniformMatrix4fv(uniform, 1, GL_FALSE, &matrix.m[0][0]);
}
inline void Set(GLint uniform, const btVector3& value) {
    glUniform3f(uniform, value.x(), value.y(), value.z());
}
inline void Set(GLint uniform, int unit, GLuint texture) {
    glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(unit));
    glBindTexture(GL_TEXTURE_2D, texture);
    glUniform1i(uniform, unit);
}

/// Fills a buffer with data that will soon be replaced.
template <class T>
void Stream(GLuint buffer, const std::vector<T>& items) {
    glBindBuffer(GL_ARRAY_BUFFER, buffer);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(items.size() * sizeof(T)), items.data(), GL_STREAM_DRAW);
}

/// Sets the position of a float attribute in the bound buffer.
inline void PointAt(GLuint attribute, GLint count, size_t stride, size_t offset, GLuint divisor = 0) {
    glEnableVertexAttribArray(attribute);
    glVertexAttribPointer(attribute, count, GL_FLOAT, GL_FALSE, static_cast<GLsizei>(stride),
                          reinterpret_cast<const void*>(offset));
    glVertexAttribDivisor(attribute, divisor);
}

/// Indices that split quads into two triangles each.
class QuadIndices {
public:
    /// Binds enough indices for this number of quads to the bound vertex array.
    void Bind(size_t quads);

private:
    Buffer _buffer;
    size_t _quads = 0;
};

enum class Filter { Nearest = GL_NEAREST, Linear = GL_LINEAR };

/// Allocates a texture, and fills it if `bytes` isn't null.
void MakeTexture(GLuint texture, GLenum internalFormat, int width, int height, Filter filter,
                 const void* bytes = nullptr);

// Attach a buffer or a texture to the bound frame buffer. The format decides whether it holds colours or depths. The
// buffer has several samples per pixel, for anti-aliasing.
void AttachSamples(GLuint buffer, GLenum internalFormat, int width, int height);
void AttachTexture(GLuint texture, GLenum internalFormat, int width, int height, Filter filter);
void CheckFrameBuffer();
/// Binds a frame buffer and gives it textures of this size for colours and depths.
void MakeWorldFrame(GLuint frame, GLuint colors, GLuint depths, int width, int height);

} // namespace platform::gl
