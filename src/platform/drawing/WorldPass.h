#pragma once

#include "platform/drawing/DebugLines.h"
#include "platform/drawing/FloatingPass.h"
#include "platform/drawing/Lens.h"
#include "platform/drawing/MeshStore.h"
#include "platform/drawing/WorldShaders.h"

namespace platform {

/// The world itself: shadows, surfaces, sky, then what one can see through.
class WorldPass {
public:
    /// The quick way has coarser shadows.
    explicit WorldPass(int shadowSize, bool isQuick = false);

    void Draw(const DrawList& list, const DebugLines& lines, TextureStore& textures, const Lens& lens, GLuint frame);

private:
    using Instance = DrawList::Instance;
    using Shape = DrawList::Shape;
    /// Instances of one shape that follow each other.
    struct Run {
        const Shape* shape;
        size_t first;
        size_t end;
        float distance = 0; // from the eye to the nearest of it
    };
    /// The kinds of shaders for the same thing.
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
        std::optional<gl::Program> patterned, farAway; // where finishes are seen
    };

    core::Matrix4 ShadowMatrix(const DrawList& list, const CameraView& camera) const;
    void CollectInstances(const DrawList& list, const Lens& lens);
    void CollectTranslucents(const DrawList& list, const CameraView& camera, const Frustum& picture);
    void CollectLayers(const DrawList& list, const Lens& lens, uint32_t layers, std::vector<Run>& runs);
    void DrawShadows(const DrawList& list, TextureStore& textures);
    /// Draws the shadows of what stands still when they have changed, and tells whether they have.
    bool UpdateStillShadows(TextureStore& textures);
    /// Lets only those squares change.
    void LimitToLit() const;
    void DrawShadowDepths(const std::vector<Run>& runs, TextureStore& textures);
    /// Where a moving thing throws its shadow, the map will have to be mended.
    void TouchShadow(const Ball& ball, float reach);
    struct Squares {
        std::array<int, 2> from, to; // both are part of it
    };
    /// Of the shadow map, in which a thing stands.
    Squares SquaresOf(const Ball& ball, float reach) const;
    /// Brings back the shadows of what stands still where others were drawn over them.
    void MendShadows(bool isAll);
    /// Has the uniforms of each program set when it comes into use.
    template <class SetUp>
    void DrawRuns(const std::vector<Run>& runs, const Shaders& shaders, TextureStore& textures, const SetUp& setUp);
    void DrawDepths(const std::vector<Run>& runs, const core::Matrix4& viewProjection, TextureStore& textures);
    void BindTexture(const Shape& shape, const gl::Program& program, TextureStore& textures);
    void DrawSilhouettes(const DrawList& list, const Lens& lens);
    void DrawSilhouette(const std::vector<Run>& runs, const Color& color, Vector2 aside = {});
    void DrawSky(const DrawList& list, const Lens& lens);
    void DrawTranslucents(size_t first, size_t last, const DrawList& list, const Lens& lens, TextureStore& textures);
    void DrawFaded(size_t first, const DrawList& list, const Lens& lens, TextureStore& textures);
    void DrawLines(const DebugLines& lines, const Lens& lens);
    void UseSurface(const gl::Program& program, const DrawList& list, const Lens& lens, TextureStore& textures);

    struct LineVertex {
        float position[3];
        Color color;
    };

    const int _shadowSize;
    const bool _isQuick;
    const bool _keepsStill;
    core::Matrix4 _shadowMatrix;

    Shaders _depthShaders;
    Shaders _surfaceShaders;
    gl::Program _silhouetteProgram;
    gl::Program _waterProgram;
    gl::Program _skyProgram;
    gl::Program _lineProgram;
    gl::FrameBuffer _shadowFrame;
    gl::Texture _shadowMap;
    gl::FrameBuffer _stillFrame;
    gl::Texture _stillMap; // without what moves
    gl::Program _mendProgram;
    gl::Buffer _mendBuffer;
    gl::VertexArray _mendArray;
    gl::Texture _clouds;
    gl::Buffer _lineBuffer;
    gl::VertexArray _emptyArray, _lineArray;

    MeshStore _meshes;
    FloatingPass _floating;
    std::vector<Run> _seen;    // solids in the picture
    std::vector<Run> _shading; // solids whose shadows may be in it
    std::vector<Run> _faded;
    std::vector<Run> _still; // solids whose shadows are kept
    size_t _stillShapes = 0; // tells one set of them from another
    size_t _keptShapes = 0;
    core::Matrix4 _keptMatrix;
    Squares _lit{};                // what a picture within the picture shows stands there
    std::vector<uint8_t> _touched; // squares of the shadow map, row by row
    std::vector<core::Vector2> _mending;
    struct Marked {
        std::vector<Run> targets, blockers;
    };
    std::vector<Marked> _marked; // for each of the list's silhouettes
    std::vector<Instance> _instances;
    std::vector<int> _parts; // where each instance of a batch is seen
    size_t _firstTranslucent = 0;
    std::vector<const DrawList::Translucent*> _translucents; // the water, then the rest from far to near
    std::vector<LineVertex> _lineVertices;
};

} // namespace platform
