#pragma once

#include "platform/drawing/DebugLines.h"
#include "platform/drawing/ParticlePass.h"
#include "platform/drawing/Visible.h"
#include "platform/drawing/WorldShaders.h"

namespace platform {

/// Draws the world: shadows, surfaces and sky, then everything translucent.
class WorldPass {
public:
    /// With `isQuick`, details that only refine the lighting are left out.
    explicit WorldPass(int shadowSize, bool isQuick = false);

    void Draw(const DrawList& list, const DebugLines& lines, TextureStore& textures, const Projection& projection,
              GLuint frame);

private:
    using Shape = DrawList::Shape;
    using Run = Visible::Run;
    /// The variants of a shader for different shapes.
    struct Shaders {
        Shaders(std::initializer_list<const char*> vertex, std::initializer_list<const char*> fragment,
                const std::string& options = "")
            : plain(vertex, fragment, options), textured(vertex, fragment, options + shaders::Textured) {}
        const gl::Program& For(const Shape& shape) const {
            return shape.texture                                    ? textured
                   : shape.finish == Finish::Patterned && patterned ? *patterned
                   : shape.finish == Finish::FarAway && farAway     ? *farAway
                                                                    : plain;
        }

        gl::Program plain;
        gl::Program textured;
        std::optional<gl::Program> patterned, farAway; // not set in _depthShaders
    };

    /// Draws the runs. Calls `setUp` whenever the shader program changes, to set its uniforms.
    template <class SetUp>
    void DrawRuns(const std::vector<Run>& runs, const Shaders& shaders, TextureStore& textures, const SetUp& setUp);
    void Draw(const Run& run) { _meshes.Draw(*run.mesh, run.first, run.end - run.first); }
    void DrawDepths(const std::vector<Run>& runs, const core::Matrix4& viewProjection, TextureStore& textures);
    void BindTexture(const Shape& shape, const gl::Program& program, TextureStore& textures);
    void DrawSilhouettes(const DrawList& list, const Projection& projection);
    void DrawSilhouette(const std::vector<Run>& runs, const Color& color, Vector2 offset = {});
    void DrawSky(const DrawList& list, const Projection& projection);
    void DrawWater(const DrawList& list, const Projection& projection, TextureStore& textures);
    void DrawTranslucents(const std::vector<Run>& runs, const DrawList& list, const Projection& projection,
                          TextureStore& textures);
    void DrawFaded(const DrawList& list, const Projection& projection, TextureStore& textures);
    void DrawLines(const DebugLines& lines, const Projection& projection);
    void UseSurface(const gl::Program& program, const DrawList& list, const Projection& projection,
                    TextureStore& textures);

    struct LineVertex {
        float position[3];
        Color color;
    };

    const bool _isQuick;
    ShadowMap _shadows;
    Visible _visible;

    Shaders _depthShaders;
    Shaders _surfaceShaders;
    gl::Program _silhouetteProgram;
    gl::Program _waterProgram;
    gl::Program _skyProgram;
    gl::Program _lineProgram;
    gl::Texture _clouds;
    gl::Buffer _lineBuffer;
    gl::VertexArray _emptyArray, _lineArray;

    MeshStore _meshes;
    ParticlePass _particles;
    std::vector<LineVertex> _lineVertices;
};

} // namespace platform
