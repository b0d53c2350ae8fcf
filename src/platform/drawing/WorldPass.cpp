#include "platform/drawing/WorldPass.h"

#include "core/math/QuaternionUtility.h"
#include "platform/drawing/ScreenShaders.h"
#include "platform/drawing/WorldShaders.h"

#include <algorithm>
#include <cstddef>

namespace platform {

namespace {

core::Quaternion LookAlong(const btVector3& forward) {
    const bool isUpright = std::abs(forward.y()) > 0.99f;
    return core::QuaternionUtility::LookRotation(forward, isUpright ? core::Vector3(0, 0, 1) : core::Vector3(0, 1, 0));
}

bool IsWater(const DrawList::Instance& instance) {
    return instance.pattern == static_cast<float>(Pattern::Water);
}

} // namespace

WorldPass::WorldPass(int shadowSize)
    : _shadowSize(shadowSize),
      _depthProgram({shaders::Place, shaders::DepthVertex}, {shaders::DepthFragment}),
      _surfaceProgram({shaders::Place, shaders::SurfaceVertex},
                      {shaders::Sky, shaders::Light, shaders::SurfaceFragment}),
      _waterProgram({shaders::Place, shaders::SurfaceVertex}, {shaders::Sky, shaders::Light, shaders::WaterFragment}),
      _skyProgram({shaders::FullVertex}, {shaders::Sky, shaders::SkyFragment}),
      _lineProgram({shaders::LineVertex}, {shaders::LineFragment}) {
    glBindFramebuffer(GL_FRAMEBUFFER, _shadowFrame);
    gl::AttachTexture(_shadowMap, GL_DEPTH_COMPONENT24, shadowSize, shadowSize, gl::Filter::Linear);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL);
    const GLenum none = GL_NONE;
    glDrawBuffers(1, &none);
    glReadBuffer(GL_NONE);
    gl::CheckFrameBuffer();

    glBindVertexArray(_lineArray);
    glBindBuffer(GL_ARRAY_BUFFER, _lineBuffer);
    gl::PointAt(0, 3, sizeof(LineVertex), offsetof(LineVertex, position));
    gl::PointAt(1, 4, sizeof(LineVertex), offsetof(LineVertex, color));
}

void WorldPass::Draw(const DrawList& list, const DebugLines& lines, const Lens& lens, GLuint frame) {
    _shadowMatrix = ShadowMatrix(list, lens.camera);
    CollectInstances(list, lens.camera);
    DrawShadows();

    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    glViewport(0, 0, static_cast<GLsizei>(lens.size.x), static_cast<GLsizei>(lens.size.y));
    glClearColor(0, 0, 0, 0);
    glClear(lens.camera.hasSky ? GL_DEPTH_BUFFER_BIT : GL_DEPTH_BUFFER_BIT | GL_COLOR_BUFFER_BIT);
    // With the depths known, only what is seen is lit.
    glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
    DrawDepths(lens.viewProjection);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    UseSurface(_surfaceProgram, list, lens);
    DrawSolids();
    if (lens.camera.hasSky) {
        DrawSky(list, lens);
    }

    glEnable(GL_BLEND);
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glDepthMask(GL_FALSE);
    DrawTranslucents(list, lens);
    DrawLines(lines, lens);
    glDepthMask(GL_TRUE);
    glDisable(GL_BLEND);
    glDisable(GL_DEPTH_TEST);
}

/// Looks along the sunlight at the surroundings of the point looked at. Moves in whole texels, so edges stay calm.
core::Matrix4 WorldPass::ShadowMatrix(const DrawList& list, const CameraView& camera) const {
    const float reach = list.sun.shadowReach;
    const core::Quaternion rotation = LookAlong(list.sun.direction.normalized());
    const btVector3 center = camera.position + quatRotate(camera.rotation, btVector3(0, 0, 1)) * reach * 0.75f;
    btVector3 local = quatRotate(rotation.inverse(), center);
    const float texel = 2 * reach / static_cast<float>(_shadowSize);
    local.setX(std::floor(local.x() / texel) * texel);
    local.setY(std::floor(local.y() / texel) * texel);
    core::Matrix4 scale;
    scale.m[0][0] = scale.m[1][1] = 1 / reach;
    scale.m[2][2] = 1 / (3 * reach);
    return ViewMatrix(quatRotate(rotation, local), rotation) * scale;
}

void WorldPass::CollectInstances(const DrawList& list, const CameraView& camera) {
    const auto isSeen = [&](const DrawList::Instance& instance) { return camera.layers >> instance.layer & 1; };
    _instances.clear();
    _solids.clear();
    for (const auto& [mesh, batch] : list.solid) {
        std::ranges::copy_if(batch.instances, std::back_inserter(_instances), isSeen);
        _solids.push_back({batch.mesh, _instances.size()});
    }
    _translucents.clear();
    for (const DrawList::Translucent& translucent : list.translucent) {
        if (isSeen(translucent.instance)) {
            _translucents.push_back(&translucent);
        }
    }
    // Water is wide and low: the place of its middle says nothing, and all else stands before it or above.
    const auto order = [&](const DrawList::Translucent* translucent) {
        const DrawList::Instance& it = translucent->instance;
        const core::Vector3 place(it.rows[0][3], it.rows[1][3], it.rows[2][3]);
        return std::tuple(!IsWater(it), -place.distance2(camera.position), translucent);
    };
    std::ranges::sort(_translucents, {}, order);
    for (const DrawList::Translucent* translucent : _translucents) {
        _instances.push_back(translucent->instance);
    }
    _meshes.SetInstances(_instances);
}

void WorldPass::DrawShadows() {
    glBindFramebuffer(GL_FRAMEBUFFER, _shadowFrame);
    glViewport(0, 0, _shadowSize, _shadowSize);
    glEnable(GL_DEPTH_TEST);
    glDepthFunc(GL_LEQUAL);
    glDepthMask(GL_TRUE);
    glDisable(GL_BLEND);
    glClear(GL_DEPTH_BUFFER_BIT);
    glEnable(GL_POLYGON_OFFSET_FILL);
    glPolygonOffset(1.5f, 2.0f);
    DrawDepths(_shadowMatrix);
    glDisable(GL_POLYGON_OFFSET_FILL);
}

void WorldPass::DrawDepths(const core::Matrix4& viewProjection) {
    _depthProgram.Use();
    gl::Set(_depthProgram["viewProjection"], viewProjection);
    DrawSolids();
}

void WorldPass::DrawSolids() {
    size_t first = 0;
    for (const Solid& solid : _solids) {
        _meshes.Draw(solid.mesh, first, solid.end - first);
        first = solid.end;
    }
}

void WorldPass::DrawSky(const DrawList& list, const Lens& lens) {
    const core::Quaternion& rotation = lens.camera.rotation;
    glBindVertexArray(_emptyArray);
    _skyProgram.Use();
    gl::Set(_skyProgram["toSun"], -list.sun.direction.normalized());
    gl::Set(_skyProgram["right"], quatRotate(rotation, btVector3(lens.x, 0, 0)));
    gl::Set(_skyProgram["up"], quatRotate(rotation, btVector3(0, lens.y, 0)));
    gl::Set(_skyProgram["forward"], quatRotate(rotation, btVector3(0, 0, 1)));
    glUniform1f(_skyProgram["depth"], 1);
    glDrawArrays(GL_TRIANGLES, 0, 3);
}

void WorldPass::DrawTranslucents(const DrawList& list, const Lens& lens) {
    const size_t solids = _instances.size() - _translucents.size();
    for (size_t first = 0, end = 0; first < _translucents.size(); first = end) {
        const DrawList::Translucent& start = *_translucents[first];
        const bool isWater = IsWater(start.instance);
        while (end < _translucents.size() && _translucents[end]->mesh == start.mesh &&
               IsWater(_translucents[end]->instance) == isWater) {
            ++end;
        }
        const gl::Program& program = isWater ? _waterProgram : _surfaceProgram;
        UseSurface(program, list, lens);
        if (isWater) {
            glUniform1f(program["time"], static_cast<float>(std::fmod(list.time, 3600)));
            glEnable(GL_POLYGON_OFFSET_FILL);
            glPolygonOffset(1, 2); // where water touches the floor and the walls, these win
        }
        _meshes.Draw(start.mesh, solids + first, end - first);
        glDisable(GL_POLYGON_OFFSET_FILL);
    }
}

void WorldPass::UseSurface(const gl::Program& program, const DrawList& list, const Lens& lens) {
    program.Use();
    gl::Set(program["viewProjection"], lens.viewProjection);
    gl::Set(program["shadowMatrix"], _shadowMatrix);
    gl::Set(program["eye"], lens.camera.position);
    gl::Set(program["toSun"], -list.sun.direction.normalized());
    gl::Set(program["shadowMap"], 0, _shadowMap);
}

void WorldPass::DrawLines(const DebugLines& lines, const Lens& lens) {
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
    gl::Set(_lineProgram["viewProjection"], lens.viewProjection);
    glDrawArrays(GL_LINES, 0, static_cast<GLsizei>(_lineVertices.size()));
}

} // namespace platform
