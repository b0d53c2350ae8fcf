#include "platform/drawing/WorldPass.h"

#include "core/text/Format.h"
#include "platform/drawing/Clouds.h"
#include "platform/drawing/PatternSettings.h"
#include "platform/drawing/WorldShaders.h"

#include <algorithm>
#include <array>
#include <cstddef>

namespace platform {

namespace {

/// In quick mode, the draw calls so far are flushed after this many vertices. Software renderers otherwise wait for the
/// end of the frame before they draw any triangles, and most cores are idle until then. The first part is small, so
/// that they start early. The others are as large as their memory allows, because all cores wait at the end of each
/// part.
constexpr size_t FirstCorners = 4000;
constexpr size_t MaxCorners = 40000;
constexpr GLsizei PatternRows = sizeof Patterns / (4 * sizeof(float)); // rows of four floats

constexpr auto SurfaceVertex = {shaders::WorldTransform, shaders::SkinVertex, shaders::SceneVertex, shaders::Facing,
                                shaders::SurfaceVertex};
constexpr auto SurfaceFragment = {shaders::Sky, shaders::Light, shaders::Skin, shaders::Facing,
                                  shaders::SurfaceFragment};

/// Sets the depth of the farthest objects. OpenGL 3.3 and OpenGL ES have different functions for it.
void SetMaxDepth(float depth) {
    epoxy_is_desktop_gl() ? glDepthRange(0, depth) : glDepthRangef(0, depth);
}

} // namespace

WorldPass::WorldPass(int shadowSize, bool isQuick)
    : _isQuick(isQuick),
      _shadows(shadowSize),
      _depthShaders({shaders::WorldTransform, shaders::SkinVertex, shaders::DepthVertex},
                    {shaders::Skin, shaders::DepthFragment}),
      _surfaceShaders(SurfaceVertex, SurfaceFragment, isQuick ? shaders::Quick : ""),
      _silhouetteProgram({shaders::WorldTransform, shaders::SilhouetteVertex}, {shaders::SilhouetteFragment}),
      _waterProgram(SurfaceVertex, {shaders::Sky, shaders::Light, shaders::WaterFragment}),
      _skyProgram({shaders::SceneVertex, shaders::SkyVertex}, {shaders::Sky, shaders::SkyFragment}),
      _lineProgram({shaders::LineVertex}, {shaders::LineFragment}) {
    const std::string patterned =
        core::Format("{0}#define PATTERNED {1}\n", isQuick ? shaders::Quick : "", PatternRows);
    _surfaceShaders.patterned.emplace(SurfaceVertex, SurfaceFragment, patterned);
    _surfaceShaders.farAway.emplace(SurfaceVertex, SurfaceFragment, patterned + shaders::FarAway);

    const std::vector<uint8_t> clouds = MakeClouds();
    gl::MakeTexture(_clouds, GL_RG8, CloudsSize, CloudsSize, gl::Filter::Linear, clouds.data());
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_REPEAT);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_REPEAT);

    glBindVertexArray(_lineArray);
    glBindBuffer(GL_ARRAY_BUFFER, _lineBuffer);
    gl::PointAt(0, 3, sizeof(LineVertex), offsetof(LineVertex, position));
    gl::PointAt(1, 4, sizeof(LineVertex), offsetof(LineVertex, color));
}

void WorldPass::Draw(const DrawList& list, const DebugLines& lines, TextureStore& textures,
                     const Projection& projection, GLuint frame) {
    // Puts overlays in front of everything that is more than about 17 cm away from the camera.
    constexpr float OverlayDepth = 0.4f;
    const CameraView& camera = projection.camera;
    if (!camera.isOverlay) {
        _shadows.Aim(list.sun, camera);
    }
    _visible.Choose(list, projection, _meshes, _shadows);
    _meshes.SetInstances(_visible.instances);
    if (!camera.isOverlay) {
        _shadows.Draw(_visible.staticHash, [&](bool isStatic) {
            DrawDepths(isStatic ? _visible.staticCasters : _visible.casters, _shadows.Matrix(), textures);
        });
    }

    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    glViewport(0, 0, static_cast<GLsizei>(projection.size.x), static_cast<GLsizei>(projection.size.y));
    glEnable(GL_DEPTH_TEST);
    glFrontFace(camera.target ? GL_CCW : GL_CW); // textures are drawn upside down
    SetMaxDepth(camera.isOverlay ? OverlayDepth : 1);
    if (!camera.isOverlay) {
        if (camera.target) {
            // The frame buffer may be larger than the texture.
            glEnable(GL_SCISSOR_TEST);
            glScissor(0, 0, static_cast<GLsizei>(projection.size.x), static_cast<GLsizei>(projection.size.y));
        }
        glClearColor(0, 0, 0, 0);
        // Depths and stencil share a buffer. Clearing both is faster than clearing one and keeping the other.
        constexpr GLbitfield Depths = GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT;
        glClear(camera.hasSky ? Depths : Depths | GL_COLOR_BUFFER_BIT);
        glDisable(GL_SCISSOR_TEST);
    }
    // Draws depths first, so that only visible surfaces are lit. In quick mode, lighting hidden surfaces as well costs
    // less than this extra pass.
    if (!_isQuick) {
        glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
        DrawDepths(_visible.seen, projection.viewProjection, textures);
        glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    }
    DrawRuns(_visible.seen, _surfaceShaders, textures,
             [&](const gl::Program& program) { UseSurface(program, list, projection, textures); });
    if (camera.hasSky && !camera.isOverlay) {
        DrawSky(list, projection);
    }

    glEnable(GL_BLEND);
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glDepthMask(GL_FALSE);
    DrawSilhouettes(list, projection);
    DrawWater(list, projection, textures);
    DrawTranslucents(_visible.translucent, list, projection, textures);
    DrawLines(lines, projection);
    if (!camera.isOverlay) {
        _particles.Draw(list.particles, textures, projection);
    }
    DrawFaded(list, projection, textures);
    glDepthMask(GL_TRUE);
    SetMaxDepth(1);
    glDisable(GL_BLEND);
    glDisable(GL_DEPTH_TEST);
}

template <class SetUp>
void WorldPass::DrawRuns(const std::vector<Run>& runs, const Shaders& shaders, TextureStore& textures,
                         const SetUp& setUp) {
    const gl::Program* patterned = shaders.patterned ? &*shaders.patterned : nullptr;
    const gl::Program* farAway = shaders.farAway ? &*shaders.farAway : nullptr;
    std::array<const gl::Program*, 4> ready{}; // whose uniforms are set
    const gl::Program* used = nullptr;
    size_t waiting = 0;
    size_t maxWaiting = FirstCorners;
    // Where surfaces coincide, the one with the later shader is visible. In quick mode, patterned and plain surfaces
    // are nevertheless drawn from near to far together, so that fewer hidden ones are lit.
    for (const gl::Program* stage : {_isQuick ? nullptr : patterned, &shaders.plain, &shaders.textured, farAway}) {
        for (const Run& run : runs) {
            const gl::Program* program = &shaders.For(*run.shape);
            const bool isMixed = _isQuick && program == patterned;
            if (stage != (isMixed ? &shaders.plain : program)) {
                continue;
            }
            if (std::exchange(used, program) != program) {
                program->Use();
                glDepthFunc(isMixed ? GL_LESS : GL_LEQUAL);
                if (std::ranges::count(ready, program) == 0) {
                    setUp(*program);
                    *std::ranges::find(ready, nullptr) = program;
                }
            }
            BindTexture(*run.shape, *program, textures);
            const Mesh& mesh = **run.mesh;
            (mesh.isOpen ? glDisable : glEnable)(GL_CULL_FACE);
            Draw(run);
            waiting += mesh.indices.size() * (run.end - run.first);
            if (_isQuick && waiting > maxWaiting) {
                waiting = 0;
                maxWaiting = MaxCorners;
                glFlush();
            }
        }
    }
    glDepthFunc(GL_LEQUAL);
    glDisable(GL_CULL_FACE);
}

void WorldPass::BindTexture(const Shape& shape, const gl::Program& program, TextureStore& textures) {
    constexpr int Unit = 1; // 0 is the shadow map
    if (shape.texture) {
        glUniform1i(program["picture"], Unit);
        glActiveTexture(GL_TEXTURE0 + Unit);
        textures.Bind(shape.texture);
    }
}

void WorldPass::DrawDepths(const std::vector<Run>& runs, const core::Matrix4& viewProjection, TextureStore& textures) {
    DrawRuns(runs, _depthShaders, textures, [&](const gl::Program& program) {
        program.Use();
        gl::Set(program["viewProjection"], viewProjection);
    });
}

/// Draws the silhouettes. For each one, first marks in the stencil buffer the pixels that it must not cover, then fills
/// the remaining ones, each only once.
void WorldPass::DrawSilhouettes(const DrawList& list, const Projection& projection) {
    if (list.silhouettes.empty()) {
        return;
    }
    _silhouetteProgram.Use();
    gl::Set(_silhouetteProgram["viewProjection"], projection.viewProjection);
    glEnable(GL_STENCIL_TEST);
    const auto mark = [&](std::initializer_list<std::pair<const std::vector<Run>*, GLenum>> parts) {
        glClear(GL_STENCIL_BUFFER_BIT);
        glStencilFunc(GL_ALWAYS, 1, 0xff);
        glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
        glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
        for (const auto& [runs, depths] : parts) {
            glDepthFunc(depths);
            DrawSilhouette(*runs, {});
        }
        glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
        glStencilFunc(GL_EQUAL, 0, 0xff);
        glStencilOp(GL_KEEP, GL_KEEP, GL_INCR);
    };
    for (size_t i = 0; i < list.silhouettes.size(); ++i) {
        const Silhouettes& looks = list.silhouettes[i];
        const auto& [targets, blockers] = _visible.marked[i];
        if (looks.hidden.a > 0 && !targets.empty()) {
            mark({{&targets, GL_LEQUAL}, {&blockers, GL_LEQUAL}});
            glDepthFunc(GL_GREATER);
            DrawSilhouette(targets, looks.hidden);
        }
        if (looks.outline.a > 0 && !targets.empty()) {
            const GLenum depths = looks.isOutlinedBehindWalls ? GL_ALWAYS : GL_LEQUAL;
            mark({{&targets, depths}, {&blockers, GL_LEQUAL}});
            glDepthFunc(depths);
            for (const Vector2 side :
                 {Vector2{1, 0}, {-1, 0}, {0, 1}, {0, -1}, {.7f, .7f}, {-.7f, .7f}, {.7f, -.7f}, {-.7f, -.7f}}) {
                const Vector2 pixels = side * (2 * looks.outlineWidth);
                DrawSilhouette(targets, looks.outline, {pixels.x / projection.size.x, pixels.y / projection.size.y});
            }
        }
    }
    glDepthFunc(GL_LEQUAL);
    glDisable(GL_STENCIL_TEST);
}

void WorldPass::DrawSilhouette(const std::vector<Run>& runs, const Color& color, Vector2 offset) {
    glUniform4f(_silhouetteProgram["color"], color.r, color.g, color.b, color.a);
    glUniform2f(_silhouetteProgram["aside"], offset.x, offset.y);
    std::ranges::for_each(runs, [this](const Run& run) { Draw(run); });
}

static core::Vector3 LightOf(const Color& color) {
    return {color.r * color.r, color.g * color.g, color.b * color.b};
}

/// Sets the uniforms of shaders::SceneVertex.
static void SetScene(const gl::Program& program, const DrawList& list, const Projection& projection) {
    constexpr float SunStrength = 1.55f;
    // Metres of additional visibility per metre of height: haze stays near the ground.
    constexpr float ClearHeight = 1.6f;
    const Atmosphere& atmosphere = list.atmosphere;
    const float from = atmosphere.from + ClearHeight * std::max(projection.camera.position.y(), 0.0f);
    gl::Set(program["sceneToSun"], -list.sun.direction.normalized());
    gl::Set(program["sceneSkyTint"], LightOf(atmosphere.sky));
    gl::Set(program["sceneSunlight"], LightOf(atmosphere.sunlight) * SunStrength);
    gl::Set(program["sceneFogColor"], LightOf(atmosphere.fogColor));
    gl::Set(program["sceneFogShape"], core::Vector3(from, 1 / std::max(atmosphere.to - atmosphere.from, 0.01f),
                                                    static_cast<float>(atmosphere.fog)));
}

void WorldPass::DrawSky(const DrawList& list, const Projection& projection) {
    const core::Quaternion& rotation = projection.camera.rotation;
    glBindVertexArray(_emptyArray);
    _skyProgram.Use();
    SetScene(_skyProgram, list, projection);
    gl::Set(_skyProgram["right"], quatRotate(rotation, btVector3(projection.x, 0, 0)));
    gl::Set(_skyProgram["up"], quatRotate(rotation, btVector3(0, projection.y, 0)));
    gl::Set(_skyProgram["forward"], quatRotate(rotation, btVector3(0, 0, 1)));
    glUniform1f(_skyProgram["drift"], static_cast<float>(std::fmod(list.time / CloudCycleSeconds, 1)));
    gl::Set(_skyProgram["clouds"], 0, _clouds);
    glDrawArrays(GL_TRIANGLES, 0, 3);
}

/// Draws faded objects last, because they are near the camera. Their depths are drawn before their colours; otherwise a
/// figure's face would be visible through the back of its head.
void WorldPass::DrawFaded(const DrawList& list, const Projection& projection, TextureStore& textures) {
    if (_visible.faded.empty()) {
        return;
    }
    glDepthMask(GL_TRUE);
    glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
    DrawDepths(_visible.faded, projection.viewProjection, textures);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glDepthMask(GL_FALSE);
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    DrawTranslucents(_visible.faded, list, projection, textures);
}

void WorldPass::DrawTranslucents(const std::vector<Run>& runs, const DrawList& list, const Projection& projection,
                                 TextureStore& textures) {
    const gl::Program* used = nullptr;
    for (const Run& run : runs) {
        const gl::Program& program = _surfaceShaders.For(*run.shape);
        if (std::exchange(used, &program) != &program) {
            UseSurface(program, list, projection, textures);
        }
        BindTexture(*run.shape, program, textures);
        Draw(run);
    }
}

/// Draws water before other translucent objects: it is wide and low, so the others are in front of it or above it.
void WorldPass::DrawWater(const DrawList& list, const Projection& projection, TextureStore& textures) {
    if (_visible.water.empty()) {
        return;
    }
    UseSurface(_waterProgram, list, projection, textures);
    glUniform1f(_waterProgram["time"], static_cast<float>(std::fmod(list.time, 3600)));
    glEnable(GL_POLYGON_OFFSET_FILL);
    glPolygonOffset(1, 2); // where water touches floors and walls, these stay visible
    std::ranges::for_each(_visible.water, [this](const Run& run) { Draw(run); });
    glDisable(GL_POLYGON_OFFSET_FILL);
}

void WorldPass::UseSurface(const gl::Program& program, const DrawList& list, const Projection& projection,
                           TextureStore& textures) {
    constexpr int Unit = 2; // 0 is the shadow map, 1 the object's texture
    static const auto openSky = std::make_shared<const Texture>(Texture{1, 1, Texture::Kind::Color, {0, 0, 0, 255}});
    program.Use();
    gl::Set(program["viewProjection"], projection.viewProjection);
    gl::Set(program["shadowMatrix"], _shadows.Matrix());
    gl::Set(program["eye"], projection.camera.position);
    SetScene(program, list, projection);
    gl::Set(program["shadowMap"], 0, _shadows.Texture());
    const LightMap& others = list.sun.others;
    glActiveTexture(GL_TEXTURE0 + Unit);
    textures.Bind(others.texture ? others.texture : openSky);
    glUniform1i(program["otherLight"], Unit);
    const core::Vector2 scale =
        others.texture ? core::Vector2{1 / others.size.x, 0.25f / others.size.y} : core::Vector2{};
    glUniform4f(program["otherLightPlace"], scale.x, scale.y, -others.from.x * scale.x, -others.from.y * scale.y);
    glUniform1f(program["upperStorey"], others.upperStorey);
    glUniform4fv(program["patterns"], PatternRows, &Patterns[0].width);
}

void WorldPass::DrawLines(const DebugLines& lines, const Projection& projection) {
    if (lines.Lines().empty()) {
        return;
    }
    _lineVertices.clear();
    for (const DebugLines::Line& line : lines.Lines()) {
        for (const core::Vector3& end : {line.from, line.to}) {
            _lineVertices.push_back({{end.x(), end.y(), end.z()}, line.color});
        }
    }
    gl::Stream(_lineBuffer, _lineVertices);
    glBindVertexArray(_lineArray);
    _lineProgram.Use();
    gl::Set(_lineProgram["viewProjection"], projection.viewProjection);
    glDrawArrays(GL_LINES, 0, static_cast<GLsizei>(_lineVertices.size()));
}

} // namespace platform
