#pragma once

#include "platform/drawing/DebugLines.h"
#include "platform/drawing/Lens.h"
#include "platform/drawing/MeshStore.h"

namespace platform {

/// The world itself: shadows, surfaces, sky, then what one can see through.
class WorldPass {
public:
    explicit WorldPass(int shadowSize);

    void Draw(const DrawList& list, const DebugLines& lines, const Lens& lens, GLuint frame);

private:
    core::Matrix4 ShadowMatrix(const DrawList& list, const CameraView& camera) const;
    void CollectInstances(const DrawList& list, const CameraView& camera);
    void DrawShadows();
    void DrawSolids();
    void DrawDepths(const core::Matrix4& viewProjection);
    void DrawSky(const DrawList& list, const Lens& lens);
    void DrawTranslucents(const DrawList& list, const Lens& lens);
    void DrawLines(const DebugLines& lines, const Lens& lens);
    void UseSurface(const gl::Program& program, const DrawList& list, const Lens& lens);

    struct LineVertex {
        float position[3];
        Color color;
    };

    const int _shadowSize;
    core::Matrix4 _shadowMatrix;

    gl::Program _depthProgram;
    gl::Program _surfaceProgram;
    gl::Program _waterProgram;
    gl::Program _skyProgram;
    gl::Program _lineProgram;
    gl::FrameBuffer _shadowFrame;
    gl::Texture _shadowMap;
    gl::Buffer _lineBuffer;
    gl::VertexArray _emptyArray, _lineArray;

    MeshStore _meshes;
    struct Solid {
        std::shared_ptr<const Mesh> mesh;
        size_t end; // of its instances
    };
    std::vector<Solid> _solids;
    std::vector<DrawList::Instance> _instances;              // the solids, then the translucents in their order
    std::vector<const DrawList::Translucent*> _translucents; // the water, then the rest from far to near
    std::vector<LineVertex> _lineVertices;
};

} // namespace platform
