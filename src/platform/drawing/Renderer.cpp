#include "platform/drawing/Renderer.h"

#include "core/math/Angles.h"
#include "core/math/Matrix4.h"
#include "core/math/QuaternionUtility.h"
#include "platform/drawing/Font.h"
#include "platform/drawing/Gl.h"
#include "platform/drawing/Shaders.h"

#include <cstddef>
#include <cstring>

namespace platform {

namespace {

constexpr int EdgeSamples = 4;
constexpr int TextPixels = 15;

// Matrices are for row vectors; read column by column, as OpenGL does, they are for column vectors.
void Set(GLint uniform, const core::Matrix4& matrix) {
    glUniformMatrix4fv(uniform, 1, GL_FALSE, &matrix.m[0][0]);
}
void Set(GLint uniform, const btVector3& value) {
    glUniform3f(uniform, value.x(), value.y(), value.z());
}

core::Matrix4 ViewMatrix(const core::Vector3& position, const core::Quaternion& rotation) {
    return core::MatrixUtility::Transformation({1, 1, 1}, rotation, position).Inverse();
}

/// +z of the view becomes depth.
core::Matrix4 Perspective(float lensX, float lensY, float nearest, float farthest) {
    core::Matrix4 projection;
    projection.m[0][0] = 1 / lensX;
    projection.m[1][1] = 1 / lensY;
    projection.m[2][2] = (farthest + nearest) / (farthest - nearest);
    projection.m[2][3] = 1;
    projection.m[3][2] = -2 * farthest * nearest / (farthest - nearest);
    projection.m[3][3] = 0;
    return projection;
}

core::Quaternion LookAlong(const btVector3& forward) {
    const bool isUpright = std::abs(forward.y()) > 0.99f;
    return core::QuaternionUtility::LookRotation(forward, isUpright ? core::Vector3(0, 0, 1) : core::Vector3(0, 1, 0));
}

void AttachTexture(GLuint texture, GLenum internal, GLenum format, GLenum type, int width, int height, GLenum filter) {
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexImage2D(GL_TEXTURE_2D, 0, static_cast<GLint>(internal), width, height, 0, format, type, nullptr);
    for (const GLenum side : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) {
        glTexParameteri(GL_TEXTURE_2D, side, static_cast<GLint>(filter));
    }
    for (const GLenum side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) {
        glTexParameteri(GL_TEXTURE_2D, side, GL_CLAMP_TO_EDGE);
    }
    const GLenum place = format == GL_DEPTH_COMPONENT ? GL_DEPTH_ATTACHMENT : GL_COLOR_ATTACHMENT0;
    glFramebufferTexture2D(GL_FRAMEBUFFER, place, GL_TEXTURE_2D, texture, 0);
}

void CheckFrameBuffer() {
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE) {
        throw core::Error("The graphics driver lacks a picture format that the game draws in");
    }
}

void UseTexture(int unit, GLuint texture, GLint uniform) {
    glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(unit));
    glBindTexture(GL_TEXTURE_2D, texture);
    glUniform1i(uniform, unit);
}

template <class T>
void Stream(GLuint buffer, const std::vector<T>& items) {
    glBindBuffer(GL_ARRAY_BUFFER, buffer);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(items.size() * sizeof(T)), items.data(), GL_STREAM_DRAW);
}

void PointAt(GLuint attribute, GLint count, size_t stride, size_t offset, GLuint divisor = 0) {
    glEnableVertexAttribArray(attribute);
    glVertexAttribPointer(attribute, count, GL_FLOAT, GL_FALSE, static_cast<GLsizei>(stride),
                          reinterpret_cast<const void*>(offset));
    glVertexAttribDivisor(attribute, divisor);
}

/// A mesh in the memory of the graphics card.
struct LoadedMesh {
    explicit LoadedMesh(const std::shared_ptr<const Mesh>& mesh)
        : source(mesh), indexCount(static_cast<GLsizei>(mesh->indices.size())) {
        glBindVertexArray(array);
        glBindBuffer(GL_ARRAY_BUFFER, vertices);
        glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(mesh->vertices.size() * sizeof(Vertex)),
                     mesh->vertices.data(), GL_STATIC_DRAW);
        PointAt(0, 3, sizeof(Vertex), offsetof(Vertex, position));
        PointAt(1, 3, sizeof(Vertex), offsetof(Vertex, normal));
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(mesh->indices.size() * sizeof(uint32_t)),
                     mesh->indices.data(), GL_STATIC_DRAW);
    }

    std::weak_ptr<const Mesh> source;
    gl::VertexArray array;
    gl::Buffer vertices;
    gl::Buffer indices;
    GLsizei indexCount;
};

struct LineVertex {
    float position[3];
    Color color;
};

struct TextVertex {
    float place[4]; // pixels from the upper left, then the place in the font's picture
    Color color;
};

} // namespace

class Renderer::Passes {
public:
    explicit Passes(bool isFine) : _isFine(isFine), _shadowSize(isFine ? 4096 : 2048) {
        glBindFramebuffer(GL_FRAMEBUFFER, _shadowFrame);
        AttachTexture(_shadowMap, GL_DEPTH_COMPONENT24, GL_DEPTH_COMPONENT, GL_UNSIGNED_INT, _shadowSize, _shadowSize,
                      GL_LINEAR);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL);
        const GLenum none = GL_NONE;
        glDrawBuffers(1, &none);
        glReadBuffer(GL_NONE);
        CheckFrameBuffer();

        glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
        glBindTexture(GL_TEXTURE_2D, _glyphs);
        glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, Font::Width, Font::Height, 0, GL_RED, GL_UNSIGNED_BYTE,
                     _font.Pixels().data());
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);

        glBindVertexArray(_lineArray);
        glBindBuffer(GL_ARRAY_BUFFER, _lineBuffer);
        PointAt(0, 3, sizeof(LineVertex), offsetof(LineVertex, position));
        PointAt(1, 4, sizeof(LineVertex), offsetof(LineVertex, color));
        glBindVertexArray(_textArray);
        glBindBuffer(GL_ARRAY_BUFFER, _textBuffer);
        PointAt(0, 4, sizeof(TextVertex), offsetof(TextVertex, place));
        PointAt(1, 4, sizeof(TextVertex), offsetof(TextVertex, color));
    }

    void Draw(const DrawList& list, const DebugLines& lines, int width, int height) {
        Resize(width, height);
        const CameraView& camera = list.camera;
        _lensY = std::tan(camera.fieldOfView * core::RadiansPerDegree / 2);
        _lensX = _lensY * width / height;
        _viewProjection =
            ViewMatrix(camera.position, camera.rotation) * Perspective(_lensX, _lensY, camera.nearest, camera.farthest);
        _shadowMatrix = ShadowMatrix(list);
        UploadInstances(list);

        DrawShadows(list);
        DrawWorld(list, lines);
        if (_isFine) {
            Resolve();
            DrawOcclusion(camera);
            Compose(camera);
        }
        DrawTexts(list, lines);
    }

private:
    void Resize(int width, int height) {
        if (width == _width && height == _height) {
            return;
        }
        _width = width;
        _height = height;
        if (!_isFine) {
            return;
        }
        glBindFramebuffer(GL_FRAMEBUFFER, _resolvedFrame);
        AttachTexture(_colors, GL_RGBA8, GL_RGBA, GL_UNSIGNED_BYTE, width, height, GL_LINEAR);
        AttachTexture(_depths, GL_DEPTH_COMPONENT24, GL_DEPTH_COMPONENT, GL_UNSIGNED_INT, width, height, GL_NEAREST);
        CheckFrameBuffer();
        glBindFramebuffer(GL_FRAMEBUFFER, _occlusionFrame);
        AttachTexture(_occlusion, GL_R8, GL_RED, GL_UNSIGNED_BYTE, width, height, GL_LINEAR);
        CheckFrameBuffer();
        glBindFramebuffer(GL_FRAMEBUFFER, _worldFrame);
        glBindRenderbuffer(GL_RENDERBUFFER, _worldColors);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, EdgeSamples, GL_RGBA8, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, _worldColors);
        glBindRenderbuffer(GL_RENDERBUFFER, _worldDepths);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, EdgeSamples, GL_DEPTH_COMPONENT24, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, _worldDepths);
        CheckFrameBuffer();
    }

    /// Looks along the sunlight at the surroundings of the point looked at. Moves in whole texels, so edges stay calm.
    core::Matrix4 ShadowMatrix(const DrawList& list) const {
        const float reach = list.sun.shadowReach;
        const core::Quaternion rotation = LookAlong(list.sun.direction.normalized());
        const btVector3 center =
            list.camera.position + quatRotate(list.camera.rotation, btVector3(0, 0, 1)) * reach * 0.75f;
        btVector3 local = quatRotate(rotation.inverse(), center);
        const float texel = 2 * reach / static_cast<float>(_shadowSize);
        local.setX(std::floor(local.x() / texel) * texel);
        local.setY(std::floor(local.y() / texel) * texel);
        core::Matrix4 scale;
        scale.m[0][0] = scale.m[1][1] = 1 / reach;
        scale.m[2][2] = 1 / (3 * reach);
        return ViewMatrix(quatRotate(rotation, local), rotation) * scale;
    }

    void UploadInstances(const DrawList& list) {
        _instances.clear();
        for (const auto* batches : {&list.solid, &list.translucent}) {
            for (const auto& [mesh, batch] : *batches) {
                _instances.insert(_instances.end(), batch.instances.begin(), batch.instances.end());
            }
        }
        Stream(_instanceBuffer, _instances);
        std::erase_if(_meshes, [](const auto& mesh) { return mesh.second.source.expired(); });
    }

    /// Draws batches whose instances begin at the given place of the buffer; returns the place behind them.
    size_t DrawBatches(const std::unordered_map<const Mesh*, DrawList::Batch>& batches, size_t first) {
        for (const auto& [mesh, batch] : batches) {
            if (batch.instances.empty()) {
                continue;
            }
            const LoadedMesh& loaded = _meshes.try_emplace(mesh, batch.mesh).first->second;
            glBindVertexArray(loaded.array);
            glBindBuffer(GL_ARRAY_BUFFER, _instanceBuffer);
            constexpr size_t Stride = sizeof(DrawList::Instance);
            const size_t offset = first * Stride;
            for (GLuint row = 0; row < 3; ++row) {
                PointAt(2 + row, 4, Stride, offset + row * 4 * sizeof(float), 1);
            }
            PointAt(5, 4, Stride, offset + offsetof(DrawList::Instance, color), 1);
            PointAt(6, 2, Stride, offset + offsetof(DrawList::Instance, pattern), 1);
            glDrawElementsInstanced(GL_TRIANGLES, loaded.indexCount, GL_UNSIGNED_INT, nullptr,
                                    static_cast<GLsizei>(batch.instances.size()));
            first += batch.instances.size();
        }
        return first;
    }

    void DrawShadows(const DrawList& list) {
        glBindFramebuffer(GL_FRAMEBUFFER, _shadowFrame);
        glViewport(0, 0, _shadowSize, _shadowSize);
        glEnable(GL_DEPTH_TEST);
        glDepthFunc(GL_LEQUAL);
        glDepthMask(GL_TRUE);
        glDisable(GL_BLEND);
        glClear(GL_DEPTH_BUFFER_BIT);
        glEnable(GL_POLYGON_OFFSET_FILL);
        glPolygonOffset(1.5f, 2.0f);
        DrawDepths(list, _shadowMatrix);
        glDisable(GL_POLYGON_OFFSET_FILL);
    }

    void DrawDepths(const DrawList& list, const core::Matrix4& viewProjection) {
        _depthProgram.Use();
        Set(_depthProgram["viewProjection"], viewProjection);
        DrawBatches(list.solid, 0);
    }

    void DrawWorld(const DrawList& list, const DebugLines& lines) {
        const CameraView& camera = list.camera;
        const btVector3 toSun = -list.sun.direction.normalized();
        glBindFramebuffer(GL_FRAMEBUFFER, _isFine ? _worldFrame : 0);
        glViewport(0, 0, _width, _height);
        glClear(GL_DEPTH_BUFFER_BIT);

        // With the depths known, only what is seen is lit.
        glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
        DrawDepths(list, _viewProjection);
        glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
        UseSurface(_surfaceProgram, list, toSun);
        const size_t translucent = DrawBatches(list.solid, 0);

        glBindVertexArray(_emptyArray);
        _skyProgram.Use();
        Set(_skyProgram["toSun"], toSun);
        Set(_skyProgram["right"], quatRotate(camera.rotation, btVector3(_lensX, 0, 0)));
        Set(_skyProgram["up"], quatRotate(camera.rotation, btVector3(0, _lensY, 0)));
        Set(_skyProgram["forward"], quatRotate(camera.rotation, btVector3(0, 0, 1)));
        glUniform1f(_skyProgram["depth"], 1);
        glDrawArrays(GL_TRIANGLES, 0, 3);

        glEnable(GL_BLEND);
        glBlendFunc(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
        glDepthMask(GL_FALSE);
        UseSurface(_waterProgram, list, toSun);
        glUniform1f(_waterProgram["time"], static_cast<float>(std::fmod(list.time, 3600)));
        glEnable(GL_POLYGON_OFFSET_FILL);
        glPolygonOffset(1, 2); // where water touches the floor and the walls, these win
        DrawBatches(list.translucent, translucent);
        glDisable(GL_POLYGON_OFFSET_FILL);
        DrawLines(lines);
        glDepthMask(GL_TRUE);
        glDisable(GL_BLEND);
        glDisable(GL_DEPTH_TEST);
    }

    void UseSurface(const gl::Program& program, const DrawList& list, const btVector3& toSun) {
        program.Use();
        Set(program["viewProjection"], _viewProjection);
        Set(program["shadowMatrix"], _shadowMatrix);
        Set(program["eye"], list.camera.position);
        Set(program["toSun"], toSun);
        UseTexture(0, _shadowMap, program["shadowMap"]);
    }

    void DrawLines(const DebugLines& lines) {
        if (lines.Lines().empty()) {
            return;
        }
        _lineVertices.clear();
        for (const DebugLines::Line& line : lines.Lines()) {
            for (const core::Vector3& end : {line.from, line.to}) {
                _lineVertices.push_back({{end.x(), end.y(), end.z()}, line.color});
            }
        }
        Stream(_lineBuffer, _lineVertices);
        glBindVertexArray(_lineArray);
        _lineProgram.Use();
        Set(_lineProgram["viewProjection"], _viewProjection);
        glDrawArrays(GL_LINES, 0, static_cast<GLsizei>(_lineVertices.size()));
    }

    void Resolve() {
        glBindFramebuffer(GL_READ_FRAMEBUFFER, _worldFrame);
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, _resolvedFrame);
        glBlitFramebuffer(0, 0, _width, _height, 0, 0, _width, _height, GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT,
                          GL_NEAREST);
    }

    void UseLens(const gl::Program& program, const CameraView& camera) {
        program.Use();
        UseTexture(0, _depths, program["depths"]);
        glUniform2f(program["lens"], _lensX, _lensY);
        glUniform2f(program["planes"], camera.nearest, camera.farthest);
        glUniform1f(program["depth"], 0);
        glBindVertexArray(_emptyArray);
    }

    void DrawOcclusion(const CameraView& camera) {
        glBindFramebuffer(GL_FRAMEBUFFER, _occlusionFrame);
        glViewport(0, 0, _width, _height);
        UseLens(_occlusionProgram, camera);
        glDrawArrays(GL_TRIANGLES, 0, 3);
    }

    void Compose(const CameraView& camera) {
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        glViewport(0, 0, _width, _height);
        UseLens(_composeProgram, camera);
        UseTexture(1, _colors, _composeProgram["colors"]);
        UseTexture(2, _occlusion, _composeProgram["occlusion"]);
        glDrawArrays(GL_TRIANGLES, 0, 3);
    }

    void DrawTexts(const DrawList& list, const DebugLines& lines) {
        _textVertices.clear();
        for (const DebugLines::Label& label : lines.Labels()) {
            float clip[4];
            for (int column = 0; column < 4; ++column) {
                clip[column] = _viewProjection.m[3][column];
                for (int i = 0; i < 3; ++i) {
                    clip[column] += label.position[i] * _viewProjection.m[i][column];
                }
            }
            if (clip[3] > 0.1f && clip[3] < 60) {
                AddText((clip[0] / clip[3] + 1) / 2 * _width, (1 - clip[1] / clip[3]) / 2 * _height, label.text,
                        label.color);
            }
        }
        AddReadOuts(list.readOuts);
        for (const Sign& sign : list.signs) {
            AddSign(sign);
        }
        if (_textVertices.empty()) {
            return;
        }
        Stream(_textBuffer, _textVertices);
        glEnable(GL_BLEND);
        glBindVertexArray(_textArray);
        _textProgram.Use();
        UseTexture(0, _glyphs, _textProgram["glyphs"]);
        glUniform2f(_textProgram["size"], static_cast<float>(_width), static_cast<float>(_height));
        glDrawArrays(GL_TRIANGLES, 0, static_cast<GLsizei>(_textVertices.size()));
        glDisable(GL_BLEND);
    }

    void AddReadOuts(const std::vector<std::string>& texts) {
        constexpr float Margin = 10;
        float widest = 0;
        for (const std::string& text : texts) {
            widest = std::max(widest, WidthOf(text));
        }
        if (widest == 0) {
            return;
        }
        const float lineHeight = _font.LineHeight();
        AddRectangle(Margin, Margin, widest + 2 * Margin, texts.size() * lineHeight + Margin, nullptr,
                     {0.04f, 0.06f, 0.09f, 0.6f});
        float y = Margin * 1.5f + lineHeight * 0.78f;
        for (const std::string& text : texts) {
            AddText(2 * Margin, y, text, {0.93f, 0.95f, 0.97f, 1});
            y += lineHeight;
        }
    }

    void AddSign(const Sign& sign) {
        const float x = sign.anchor.x * _width + sign.offset.x;
        const float y = sign.anchor.y * _height + sign.offset.y;
        if (sign.text.empty()) {
            AddRectangle(std::round(x), std::round(y), sign.size.x, sign.size.y, nullptr, sign.color);
        } else {
            AddText(x - sign.anchor.x * WidthOf(sign.text), y + _font.LineHeight() * 0.78f, sign.text, sign.color);
        }
    }

    float WidthOf(std::string_view text) const {
        float width = 0;
        _font.ForEach(text, [&](const Font::Glyph& glyph) { width += glyph.advance; });
        return width;
    }

    void AddText(float x, float y, std::string_view text, const Color& color) {
        x = std::round(x);
        y = std::round(y);
        _font.ForEach(text, [&](const Font::Glyph& glyph) {
            AddRectangle(x + glyph.left, y - glyph.top, glyph.width, glyph.height, &glyph, color);
            x += glyph.advance;
        });
    }

    void AddRectangle(float x, float y, float width, float height, const Font::Glyph* glyph, const Color& color) {
        for (const auto& [right, low] : {std::pair(0, 0), {1, 0}, {1, 1}, {0, 0}, {1, 1}, {0, 1}}) {
            const float u = glyph ? (glyph->x + right * width) / Font::Width : -1;
            const float v = glyph ? (glyph->y + low * height) / Font::Height : -1;
            _textVertices.push_back({{x + right * width, y + low * height, u, v}, color});
        }
    }

    const bool _isFine; // else the world goes straight to the screen
    const int _shadowSize;
    int _width = 0;
    int _height = 0;
    float _lensX = 1;
    float _lensY = 1;
    core::Matrix4 _viewProjection;
    core::Matrix4 _shadowMatrix;
    Font _font{TextPixels};

    gl::Program _depthProgram{{shaders::Place, shaders::DepthVertex}, {shaders::DepthFragment}};
    gl::Program _surfaceProgram{{shaders::Place, shaders::SurfaceVertex},
                                {shaders::Sky, shaders::Light, shaders::SurfaceFragment}};
    gl::Program _waterProgram{{shaders::Place, shaders::SurfaceVertex},
                              {shaders::Sky, shaders::Light, shaders::WaterFragment}};
    gl::Program _skyProgram{{shaders::FullVertex}, {shaders::Sky, shaders::SkyFragment}};
    gl::Program _occlusionProgram{{shaders::FullVertex}, {shaders::ViewPoint, shaders::OcclusionFragment}};
    gl::Program _composeProgram{{shaders::FullVertex}, {shaders::ViewPoint, shaders::ComposeFragment}};
    gl::Program _lineProgram{{shaders::LineVertex}, {shaders::LineFragment}};
    gl::Program _textProgram{{shaders::TextVertex}, {shaders::TextFragment}};

    gl::FrameBuffer _shadowFrame, _worldFrame, _resolvedFrame, _occlusionFrame;
    gl::RenderBuffer _worldColors, _worldDepths;
    gl::Texture _shadowMap, _colors, _depths, _occlusion, _glyphs;
    gl::Buffer _instanceBuffer, _lineBuffer, _textBuffer;
    gl::VertexArray _emptyArray, _lineArray, _textArray;

    std::unordered_map<const Mesh*, LoadedMesh> _meshes;
    std::vector<DrawList::Instance> _instances;
    std::vector<LineVertex> _lineVertices;
    std::vector<TextVertex> _textVertices;
};

Renderer::Renderer() = default;
Renderer::~Renderer() = default;

void Renderer::Draw(const DrawList& list, const DebugLines& lines, int width, int height) {
    if (!_passes) {
        const std::string_view driver = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
        const bool hasCard = driver.find("llvmpipe") == driver.npos && driver.find("softpipe") == driver.npos;
        _passes = std::make_unique<Passes>(hasCard);
    }
    _passes->Draw(list, lines, width, height);
}

Picture Renderer::TakePicture(const DrawList& list, const DebugLines& lines, int width, int height) {
    Passes(true).Draw(list, lines, width, height);
    Picture picture{width, height, std::vector<uint8_t>(static_cast<size_t>(width) * height * 3)};
    std::vector<uint8_t> rows(static_cast<size_t>(width) * height * 4);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, rows.data());
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            std::copy_n(&rows[((height - 1 - y) * static_cast<size_t>(width) + x) * 4], 3,
                        &picture.pixels[(y * static_cast<size_t>(width) + x) * 3]);
        }
    }
    return picture;
}

} // namespace platform
