#include "platform/drawing/WorldPass.h"

#include "platform/drawing/Clouds.h"
#include "platform/drawing/ScreenShaders.h"
#include "platform/drawing/WorldShaders.h"

#include <algorithm>
#include <cstddef>

namespace platform {

namespace {

constexpr int ShadowSquare = 32;  // texels of the shadow map that are mended together
constexpr int LargestKept = 4096; // two larger shadow maps would take much of a card's memory
constexpr uint8_t Touched = 1, Worn = 2;
constexpr GLsizei PatternRows = sizeof Patterns / (4 * sizeof(float)); // of four numbers

bool IsWater(const DrawList::Instance& instance) {
    return instance.pattern == static_cast<float>(Pattern::Water);
}

/// Around an instance in the world.
Ball Place(const Ball& ball, const DrawList::Instance& instance) {
    const auto& rows = instance.rows;
    core::Vector3 center;
    btVector3 squares(0, 0, 0);
    for (int i = 0; i < 3; ++i) {
        const btVector3 row(rows[i][0], rows[i][1], rows[i][2]);
        center[i] = row.dot(ball.center) + rows[i][3];
        squares += row * row;
    }
    return {center, ball.radius * std::sqrt(squares[squares.maxAxis()])};
}

} // namespace

WorldPass::WorldPass(int shadowSize, bool isQuick)
    : _shadowSize(shadowSize),
      _isQuick(isQuick),
      _keepsStill(shadowSize <= LargestKept),
      _depthShaders({shaders::Place, shaders::SkinVertex, shaders::DepthVertex},
                    {shaders::Skin, shaders::DepthFragment}),
      _surfaceShaders({shaders::Place, shaders::SkinVertex, shaders::SurfaceVertex},
                      {shaders::Sky, shaders::Light, shaders::Skin, shaders::SurfaceFragment},
                      isQuick ? shaders::Quick : ""),
      _silhouetteProgram({shaders::Place, shaders::SilhouetteVertex}, {shaders::SilhouetteFragment}),
      _waterProgram({shaders::Place, shaders::SkinVertex, shaders::SurfaceVertex},
                    {shaders::Sky, shaders::Light, shaders::WaterFragment}),
      _skyProgram({shaders::FullVertex}, {shaders::Sky, shaders::SkyFragment}),
      _lineProgram({shaders::LineVertex}, {shaders::LineFragment}),
      _mendProgram({shaders::MendVertex}, {shaders::MendFragment}),
      _touched(static_cast<size_t>(shadowSize / ShadowSquare) * (shadowSize / ShadowSquare)) {
    const std::string patterned =
        (isQuick ? shaders::Quick : "") + ("#define PATTERNED " + std::to_string(PatternRows) + "\n");
    const auto addFinish = [](std::optional<gl::Program>& program, const std::string& options) {
        program.emplace(
            std::initializer_list<const char*>{shaders::Place, shaders::SkinVertex, shaders::SurfaceVertex},
            std::initializer_list<const char*>{shaders::Sky, shaders::Light, shaders::Skin, shaders::SurfaceFragment},
            options);
    };
    addFinish(_surfaceShaders.patterned, patterned);
    addFinish(_surfaceShaders.farAway, patterned + shaders::FarAway);

    const std::vector<uint8_t> clouds = MakeClouds();
    gl::MakeTexture(_clouds, GL_RG8, CloudsSize, CloudsSize, gl::Filter::Linear, clouds.data());
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_REPEAT);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_REPEAT);

    const auto addMap = [&](GLuint frame, GLuint map, gl::Filter filter) {
        glBindFramebuffer(GL_FRAMEBUFFER, frame);
        gl::AttachTexture(map, GL_DEPTH_COMPONENT16, shadowSize, shadowSize, filter);
        const GLenum none = GL_NONE;
        glDrawBuffers(1, &none);
        glReadBuffer(GL_NONE);
        gl::CheckFrameBuffer();
    };
    if (_keepsStill) {
        addMap(_stillFrame, _stillMap, gl::Filter::Nearest);
    }
    addMap(_shadowFrame, _shadowMap, gl::Filter::Linear);
    glClear(GL_DEPTH_BUFFER_BIT);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL);
    glBindVertexArray(_mendArray);
    glBindBuffer(GL_ARRAY_BUFFER, _mendBuffer);
    gl::PointAt(0, 2, sizeof(core::Vector2), 0);

    glBindVertexArray(_lineArray);
    glBindBuffer(GL_ARRAY_BUFFER, _lineBuffer);
    gl::PointAt(0, 3, sizeof(LineVertex), offsetof(LineVertex, position));
    gl::PointAt(1, 4, sizeof(LineVertex), offsetof(LineVertex, color));
}

void WorldPass::Draw(const DrawList& list, const DebugLines& lines, TextureStore& textures, const Lens& lens,
                     GLuint frame) {
    constexpr double OverlayDepth = 0.4; // nearer than all that a camera sees a hand's breadth away
    const CameraView& camera = lens.camera;
    if (!camera.isOverlay) {
        _shadowMatrix = ShadowMatrix(list, camera);
    }
    CollectInstances(list, lens);
    if (!camera.isOverlay) {
        DrawShadows(list, textures);
    }

    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    glViewport(0, 0, static_cast<GLsizei>(lens.size.x), static_cast<GLsizei>(lens.size.y));
    glEnable(GL_DEPTH_TEST);
    glFrontFace(camera.target ? GL_CCW : GL_CW); // textures are drawn upside down
    glDepthRange(0, camera.isOverlay ? OverlayDepth : 1);
    if (!camera.isOverlay) {
        if (camera.target) { // others may be larger
            glEnable(GL_SCISSOR_TEST);
            glScissor(0, 0, static_cast<GLsizei>(lens.size.x), static_cast<GLsizei>(lens.size.y));
        }
        glClearColor(0, 0, 0, 0);
        glClear(camera.hasSky ? GL_DEPTH_BUFFER_BIT : GL_DEPTH_BUFFER_BIT | GL_COLOR_BUFFER_BIT);
        glDisable(GL_SCISSOR_TEST);
    }
    if (!_isQuick) { // with the depths known, only what is seen is lit; the quick light costs less than that
        glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
        DrawDepths(_seen, lens.viewProjection, textures);
        glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    }
    DrawRuns(_seen, _surfaceShaders, textures,
             [&](const gl::Program& program) { UseSurface(program, list, lens, textures); });
    if (camera.hasSky && !camera.isOverlay) {
        DrawSky(list, lens);
    }

    glEnable(GL_BLEND);
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glDepthMask(GL_FALSE);
    DrawSilhouettes(list, lens);
    const auto faded = std::ranges::find_if(
        _translucents, [](const DrawList::Translucent* translucent) { return translucent->instance.isFaded; });
    const size_t firstFaded = faded - _translucents.begin();
    DrawTranslucents(0, firstFaded, list, lens, textures);
    DrawLines(lines, lens);
    if (!camera.isOverlay) {
        _floating.Draw(list.floating, textures, lens);
    }
    DrawFaded(firstFaded, list, lens, textures);
    glDepthMask(GL_TRUE);
    glDepthRange(0, 1);
    glDisable(GL_BLEND);
    glDisable(GL_DEPTH_TEST);
}

/// Looks along the sunlight at the surroundings of the point looked at. Moves in whole texels, so edges stay calm.
core::Matrix4 WorldPass::ShadowMatrix(const DrawList& list, const CameraView& camera) const {
    const float reach = list.sun.shadowReach;
    const core::Quaternion rotation = LookAlong(list.sun.direction.normalized());
    const btVector3 ahead = camera.position + quatRotate(camera.rotation, btVector3(0, 0, 1)) * reach * 0.75f;
    const btVector3 center = list.sun.center ? *list.sun.center : ahead;
    btVector3 local = quatRotate(rotation.inverse(), center);
    const float texel = 2 * reach / static_cast<float>(_shadowSize);
    local.setX(std::floor(local.x() / texel) * texel);
    local.setY(std::floor(local.y() / texel) * texel);
    core::Matrix4 scale;
    scale.m[0][0] = scale.m[1][1] = 1 / reach;
    scale.m[2][2] = 1 / (3 * reach);
    return ViewMatrix(quatRotate(rotation, local), rotation) * scale;
}

void WorldPass::CollectInstances(const DrawList& list, const Lens& lens) {
    const Frustum picture(lens.viewProjection);
    const Frustum light(_shadowMatrix);
    const bool hasStill = _keepsStill && list.sun.center;
    _instances.clear();
    _seen.clear();
    _shading.clear();
    _still.clear();
    _stillShapes = 0;
    const int squares = _shadowSize / ShadowSquare;
    const bool isWithin = lens.camera.target != nullptr; // only there it is worth to know which shadows are seen
    _lit = isWithin ? Squares{{squares, squares}, {0, 0}} : Squares{{0, 0}, {squares - 1, squares - 1}};
    const auto addLit = [&](const Ball& ball) {
        const Squares added = SquaresOf(ball, list.sun.shadowReach);
        for (size_t axis = 0; axis < 2; ++axis) {
            _lit.from[axis] = std::min(_lit.from[axis], added.from[axis]);
            _lit.to[axis] = std::max(_lit.to[axis], added.to[axis]);
        }
    };
    for (const auto& [key, batch] : list.solid) {
        const Ball& ball = _meshes.BallOf(batch.shape.mesh);
        const size_t first = _instances.size();
        // What is in the picture only, then what also throws shadows, then what only does that.
        enum Part { PictureOnly, Both, LightOnly, None };
        size_t ends[None];
        _parts.clear();
        size_t stillCount = 0;
        float nearest = INFINITY;
        for (const Instance& instance : batch.instances) {
            if (!(lens.camera.layers >> instance.layer & 1)) {
                _parts.push_back(None);
                continue;
            }
            const auto [center, radius] = Place(ball, instance);
            const bool isSeen = picture.Sees(center, radius);
            const bool isStill = hasStill && instance.isStill;
            const bool isShading = !isStill && batch.shape.finish != Finish::FarAway && light.Sees(center, radius);
            stillCount += isStill;
            if (isSeen) {
                nearest = std::min(nearest, center.distance(lens.camera.position) - radius);
                if (isWithin) {
                    addLit({center, radius});
                }
            }
            if (isShading && hasStill && !lens.camera.isOverlay) {
                TouchShadow({center, radius}, list.sun.shadowReach);
            }
            _parts.push_back(isSeen ? isShading ? Both : PictureOnly : isShading ? LightOnly : None);
        }
        for (const Part part : {PictureOnly, Both, LightOnly}) {
            for (size_t i = 0; i < _parts.size(); ++i) {
                if (_parts[i] == part) {
                    _instances.push_back(batch.instances[i]);
                }
            }
            ends[part] = _instances.size();
        }
        _seen.push_back({&batch.shape, first, ends[Both], nearest});
        _shading.push_back({&batch.shape, ends[PictureOnly], ends[LightOnly]});
        if (stillCount > 0) {
            _stillShapes += std::hash<const void*>()(batch.shape.mesh.get()) * stillCount;
            const size_t start = _instances.size();
            std::ranges::copy_if(batch.instances, std::back_inserter(_instances), [&](const Instance& instance) {
                return instance.isStill && lens.camera.layers >> instance.layer & 1;
            });
            _still.push_back({&batch.shape, start, _instances.size()});
        }
    }
    std::ranges::sort(_seen, {}, &Run::distance); // what hides others comes first, and these cost nothing
    CollectTranslucents(list, lens.camera, picture);
    if (isWithin) {
        for (const DrawList::Translucent* translucent : _translucents) {
            addLit(Place(_meshes.BallOf(translucent->shape.mesh), translucent->instance));
        }
    }
    _marked.resize(std::max(_marked.size(), list.silhouettes.size()));
    for (size_t i = 0; i < list.silhouettes.size(); ++i) {
        CollectLayers(list, lens, list.silhouettes[i].layers, _marked[i].targets);
        CollectLayers(list, lens, list.silhouettes[i].blockers, _marked[i].blockers);
    }
    _meshes.SetInstances(_instances);
}

void WorldPass::CollectTranslucents(const DrawList& list, const CameraView& camera, const Frustum& picture) {
    _translucents.clear();
    for (const DrawList::Translucent& translucent : list.translucent) {
        if (!(camera.layers >> translucent.instance.layer & 1)) {
            continue;
        }
        const Ball ball = Place(_meshes.BallOf(translucent.shape.mesh), translucent.instance);
        if (picture.Sees(ball.center, ball.radius)) {
            _translucents.push_back(&translucent);
        }
    }
    // Water is wide and low: the place of its middle says nothing, and all else stands before it or above.
    const auto order = [&](const DrawList::Translucent* translucent) {
        const Instance& it = translucent->instance;
        const core::Vector3 place(it.rows[0][3], it.rows[1][3], it.rows[2][3]);
        return std::tuple(it.isFaded, !IsWater(it), -place.distance2(camera.position), translucent);
    };
    std::ranges::sort(_translucents, {}, order);
    _firstTranslucent = _instances.size();
    for (const DrawList::Translucent* translucent : _translucents) {
        _instances.push_back(translucent->instance);
    }
}

void WorldPass::CollectLayers(const DrawList& list, const Lens& lens, uint32_t layers, std::vector<Run>& runs) {
    runs.clear();
    for (const auto& [key, batch] : list.solid) {
        const size_t first = _instances.size();
        std::ranges::copy_if(batch.instances, std::back_inserter(_instances), [&](const Instance& instance) {
            return layers & lens.camera.layers & 1u << instance.layer;
        });
        if (_instances.size() > first) {
            runs.push_back({&batch.shape, first, _instances.size()});
        }
    }
}

void WorldPass::DrawShadows(const DrawList& list, TextureStore& textures) {
    glViewport(0, 0, _shadowSize, _shadowSize);
    glEnable(GL_DEPTH_TEST);
    glDepthMask(GL_TRUE);
    glDisable(GL_BLEND);
    glFrontFace(GL_CW);
    if (_keepsStill && list.sun.center) {
        const bool isAll = UpdateStillShadows(textures);
        glBindFramebuffer(GL_FRAMEBUFFER, _shadowFrame);
        MendShadows(isAll);
    } else {
        _keptShapes = 0;
        glBindFramebuffer(GL_FRAMEBUFFER, _shadowFrame);
        LimitToLit();
        glClear(GL_DEPTH_BUFFER_BIT);
    }
    DrawShadowDepths(_shading, textures);
}

bool WorldPass::UpdateStillShadows(TextureStore& textures) {
    if (_keptShapes == _stillShapes &&
        std::ranges::equal(std::span(&_keptMatrix.m[0][0], 16), std::span(&_shadowMatrix.m[0][0], 16))) {
        return false;
    }
    _keptShapes = _stillShapes;
    _keptMatrix = _shadowMatrix;
    _lit = {{0, 0}, {_shadowSize / ShadowSquare - 1, _shadowSize / ShadowSquare - 1}};
    glBindFramebuffer(GL_FRAMEBUFFER, _stillFrame);
    glClear(GL_DEPTH_BUFFER_BIT);
    DrawShadowDepths(_still, textures);
    return true;
}

void WorldPass::LimitToLit() const {
    constexpr GLint Edge = 3; // stays empty, so that all beyond lies in the sun
    const auto start = [&](size_t axis) { return std::max(_lit.from[axis] * ShadowSquare, Edge); };
    const auto length = [&](size_t axis) {
        return std::max(std::min((_lit.to[axis] + 1) * ShadowSquare, _shadowSize - Edge) - start(axis), 0);
    };
    glEnable(GL_SCISSOR_TEST);
    glScissor(start(0), start(1), length(0), length(1));
}

void WorldPass::DrawShadowDepths(const std::vector<Run>& runs, TextureStore& textures) {
    glDepthFunc(GL_LEQUAL);
    glEnable(GL_POLYGON_OFFSET_FILL);
    glPolygonOffset(1.5f, 2.0f);
    LimitToLit();
    DrawDepths(runs, _shadowMatrix, textures);
    glDisable(GL_SCISSOR_TEST);
    glDisable(GL_POLYGON_OFFSET_FILL);
}

WorldPass::Squares WorldPass::SquaresOf(const Ball& ball, float reach) const {
    const int squares = _shadowSize / ShadowSquare;
    Squares found{};
    for (size_t axis = 0; axis < 2; ++axis) {
        const auto& m = _shadowMatrix.m;
        const float place =
            ball.center.x() * m[0][axis] + ball.center.y() * m[1][axis] + ball.center.z() * m[2][axis] + m[3][axis];
        const auto square = [&](float at) {
            return std::clamp(static_cast<int>((at * 0.5f + 0.5f) * static_cast<float>(squares)), 0, squares - 1);
        };
        found.from[axis] = square(place - ball.radius / reach);
        found.to[axis] = square(place + ball.radius / reach);
    }
    return found;
}

void WorldPass::TouchShadow(const Ball& ball, float reach) {
    const int squares = _shadowSize / ShadowSquare;
    const auto [from, to] = SquaresOf(ball, reach);
    for (int y = from[1]; y <= to[1]; ++y) {
        for (int x = from[0]; x <= to[0]; ++x) {
            _touched[static_cast<size_t>(y) * squares + x] |= Touched;
        }
    }
}

void WorldPass::MendShadows(bool isAll) {
    const int squares = _shadowSize / ShadowSquare;
    const auto at = [&](int square) { return 2 * static_cast<float>(square) / static_cast<float>(squares) - 1; };
    _mending.clear();
    for (int y = 0; y < squares; ++y) {
        for (int x = 0, end = 0; x < squares; x = end + 1) {
            uint8_t* row = &_touched[static_cast<size_t>(y) * squares];
            const auto isWorn = [&](int square) { return isAll || row[square] & Worn; };
            for (end = x; end < squares && isWorn(end); ++end) {
            }
            if (end > x) {
                const core::Vector2 a{at(x), at(y)}, b{at(end), at(y)}, c{at(end), at(y + 1)}, d{at(x), at(y + 1)};
                _mending.insert(_mending.end(), {a, b, c, a, c, d});
            }
        }
    }
    for (uint8_t& square : _touched) { // what is touched now is worn in the next frame
        square = square & Touched ? Worn : 0;
    }
    if (_mending.empty()) {
        return;
    }
    gl::Stream(_mendBuffer, _mending);
    glBindVertexArray(_mendArray);
    glDepthFunc(GL_ALWAYS);
    _mendProgram.Use();
    gl::Set(_mendProgram["still"], 0, _stillMap);
    glDrawArrays(GL_TRIANGLES, 0, static_cast<GLsizei>(_mending.size()));
}

template <class SetUp>
void WorldPass::DrawRuns(const std::vector<Run>& runs, const Shaders& shaders, TextureStore& textures,
                         const SetUp& setUp) {
    const gl::Program* used = nullptr;
    const auto find = [](const auto& program) { return program ? &*program : nullptr; };
    // Walls and floors first: they hide most of what is behind them, and that costs less then.
    for (const gl::Program* program :
         {find(shaders.patterned), &shaders.plain, &shaders.textured, find(shaders.farAway)}) {
        for (const Run& run : runs) {
            if (run.first == run.end || program != &shaders.For(*run.shape)) {
                continue;
            }
            if (std::exchange(used, program) != program) {
                setUp(*program);
            }
            BindTexture(*run.shape, *program, textures);
            (run.shape->mesh->isOpen ? glDisable : glEnable)(GL_CULL_FACE);
            _meshes.Draw(run.shape->mesh, run.first, run.end - run.first);
        }
    }
    glDisable(GL_CULL_FACE);
}

void WorldPass::BindTexture(const Shape& shape, const gl::Program& program, TextureStore& textures) {
    constexpr int Unit = 1; // the shadows have the first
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

/// Marks in the stencil where a silhouette may not be, then fills what is left of it, each pixel once.
void WorldPass::DrawSilhouettes(const DrawList& list, const Lens& lens) {
    if (list.silhouettes.empty()) {
        return;
    }
    _silhouetteProgram.Use();
    gl::Set(_silhouetteProgram["viewProjection"], lens.viewProjection);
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
        const auto& [targets, blockers] = _marked[i];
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
                DrawSilhouette(targets, looks.outline, {pixels.x / lens.size.x, pixels.y / lens.size.y});
            }
        }
    }
    glDepthFunc(GL_LEQUAL);
    glDisable(GL_STENCIL_TEST);
}

void WorldPass::DrawSilhouette(const std::vector<Run>& runs, const Color& color, Vector2 aside) {
    glUniform4f(_silhouetteProgram["color"], color.r, color.g, color.b, color.a);
    glUniform2f(_silhouetteProgram["aside"], aside.x, aside.y);
    for (const Run& run : runs) {
        _meshes.Draw(run.shape->mesh, run.first, run.end - run.first);
    }
}

static core::Vector3 LightOf(const Color& color) {
    return {color.r * color.r, color.g * color.g, color.b * color.b};
}

void WorldPass::DrawSky(const DrawList& list, const Lens& lens) {
    const core::Quaternion& rotation = lens.camera.rotation;
    glBindVertexArray(_emptyArray);
    _skyProgram.Use();
    gl::Set(_skyProgram["toSun"], -list.sun.direction.normalized());
    gl::Set(_skyProgram["skyTint"], LightOf(list.air.sky));
    gl::Set(_skyProgram["right"], quatRotate(rotation, btVector3(lens.x, 0, 0)));
    gl::Set(_skyProgram["up"], quatRotate(rotation, btVector3(0, lens.y, 0)));
    gl::Set(_skyProgram["forward"], quatRotate(rotation, btVector3(0, 0, 1)));
    glUniform1f(_skyProgram["depth"], 1);
    glUniform1f(_skyProgram["drift"], static_cast<float>(std::fmod(list.time / CloudsReturnAfter, 1)));
    gl::Set(_skyProgram["clouds"], 0, _clouds);
    glDrawArrays(GL_TRIANGLES, 0, 3);
}

/// Last, since they stand near the eye. Their depths go first, or a face would be seen through the back of its head.
void WorldPass::DrawFaded(size_t first, const DrawList& list, const Lens& lens, TextureStore& textures) {
    if (first == _translucents.size()) {
        return;
    }
    _faded.clear();
    for (size_t i = first; i < _translucents.size(); ++i) {
        _faded.push_back({&_translucents[i]->shape, _firstTranslucent + i, _firstTranslucent + i + 1});
    }
    glDepthMask(GL_TRUE);
    glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
    DrawDepths(_faded, lens.viewProjection, textures);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glDepthMask(GL_FALSE);
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    DrawTranslucents(first, _translucents.size(), list, lens, textures);
}

void WorldPass::DrawTranslucents(size_t first, size_t last, const DrawList& list, const Lens& lens,
                                 TextureStore& textures) {
    const gl::Program* used = nullptr;
    for (size_t end = first; first < last; first = end) {
        const DrawList::Translucent& start = *_translucents[first];
        const bool isWater = IsWater(start.instance);
        while (end < last && _translucents[end]->shape == start.shape &&
               IsWater(_translucents[end]->instance) == isWater) {
            ++end;
        }
        const gl::Program& program = isWater ? _waterProgram : _surfaceShaders.For(start.shape);
        if (std::exchange(used, &program) != &program) {
            UseSurface(program, list, lens, textures);
        }
        if (isWater) {
            glUniform1f(program["time"], static_cast<float>(std::fmod(list.time, 3600)));
            glEnable(GL_POLYGON_OFFSET_FILL);
            glPolygonOffset(1, 2); // where water touches the floor and the walls, these win
        }
        BindTexture(start.shape, program, textures);
        _meshes.Draw(start.shape.mesh, _firstTranslucent + first, end - first);
        glDisable(GL_POLYGON_OFFSET_FILL);
    }
}

void WorldPass::UseSurface(const gl::Program& program, const DrawList& list, const Lens& lens, TextureStore& textures) {
    constexpr int Unit = 2; // after the shadows and the skins
    static const auto openSky = std::make_shared<const Texture>(Texture{1, 1, Texture::Kind::Color, {0, 0, 0, 255}});
    program.Use();
    gl::Set(program["viewProjection"], lens.viewProjection);
    gl::Set(program["shadowMatrix"], _shadowMatrix);
    gl::Set(program["eye"], lens.camera.position);
    gl::Set(program["toSun"], -list.sun.direction.normalized());
    const Air& air = list.air;
    gl::Set(program["skyTint"], LightOf(air.sky));
    gl::Set(program["sunlight"], LightOf(air.sunlight));
    gl::Set(program["fogColor"], LightOf(air.fogColor));
    gl::Set(program["fogShape"],
            core::Vector3(air.from, 1 / std::max(air.to - air.from, 0.01f), static_cast<float>(air.fog)));
    gl::Set(program["shadowMap"], 0, _shadowMap);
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
