#pragma once

// Owners of OpenGL names. Only for the renderer's own sources.

#include "core/Errors.h"

#include <epoxy/gl.h>

#include <initializer_list>
#include <string>
#include <utility>

namespace platform::gl {

/// A name that is given back when its owner is destroyed.
template <void (*Generate)(GLuint&), void (*Delete)(GLuint)>
class Name {
public:
    Name() { Generate(_name); }
    Name(Name&& other) noexcept : _name(std::exchange(other._name, 0)) {}
    Name& operator=(Name&& other) noexcept {
        std::swap(_name, other._name);
        return *this;
    }
    ~Name() {
        if (_name) {
            Delete(_name);
        }
    }
    operator GLuint() const { return _name; }

private:
    GLuint _name = 0;
};

using Buffer = Name<[](GLuint& n) { glGenBuffers(1, &n); }, [](GLuint n) { glDeleteBuffers(1, &n); }>;
using VertexArray = Name<[](GLuint& n) { glGenVertexArrays(1, &n); }, [](GLuint n) { glDeleteVertexArrays(1, &n); }>;
using Texture = Name<[](GLuint& n) { glGenTextures(1, &n); }, [](GLuint n) { glDeleteTextures(1, &n); }>;
using RenderBuffer = Name<[](GLuint& n) { glGenRenderbuffers(1, &n); }, [](GLuint n) { glDeleteRenderbuffers(1, &n); }>;
using FrameBuffer = Name<[](GLuint& n) { glGenFramebuffers(1, &n); }, [](GLuint n) { glDeleteFramebuffers(1, &n); }>;

class Program {
public:
    Program(std::initializer_list<const char*> vertex, std::initializer_list<const char*> fragment)
        : _name(glCreateProgram()) {
        Attach(GL_VERTEX_SHADER, vertex);
        Attach(GL_FRAGMENT_SHADER, fragment);
        glLinkProgram(_name);
        Check(_name, GL_LINK_STATUS, glGetProgramiv, glGetProgramInfoLog);
    }
    Program(const Program&) = delete;
    Program& operator=(const Program&) = delete;
    ~Program() { glDeleteProgram(_name); }

    void Use() const { glUseProgram(_name); }
    GLint operator[](const char* uniform) const { return glGetUniformLocation(_name, uniform); }

private:
    void Attach(GLenum kind, std::initializer_list<const char*> parts) {
        std::string source =
            epoxy_is_desktop_gl() ? "#version 330 core\n" : "#version 300 es\nprecision highp float;\n";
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
            throw core::Error(std::string("The graphics driver refuses a shader: ") + log);
        }
    }

    GLuint _name;
};

} // namespace platform::gl
