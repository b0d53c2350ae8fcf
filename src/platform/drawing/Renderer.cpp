#include "platform/drawing/Renderer.h"

#include "platform/drawing/DrawingTimes.h"
#include "platform/drawing/PostPass.h"
#include "platform/drawing/ScreenPass.h"
#include "platform/drawing/UpscalePass.h"
#include "platform/drawing/WorldPass.h"
#include "platform/drawing/flat/FlatPass.h"
#include "platform/host/Graphics.h"

#include <algorithm>
#include <chrono>
#include <cmath>

namespace platform {

namespace {

DrawingTimes lastTimes;

struct Level {
    int shadowSize;
    bool isSmooth;   // has anti-aliasing and ambient occlusion
    int blurSamples; // samples for blurs; 0 disables all post effects
    bool hasFocus = true;
    bool isQuick = false; // skips details that only refine the lighting
};

constexpr Level Levels[Graphics::QualityLevels] = {
    {1024, false, 0, true, true}, {2048, false, 5}, {4096, true, 12}, {8192, true, 20}};

/// The highest level without a GPU. It has no depth of field, which would cost a third of the frame rate. Most shadows
/// are cached, so a larger shadow map costs memory but no time.
constexpr Level Highest{2816, false, 5, false, true};

Level LevelOf(int quality, bool hasCard) {
    const Level& level = Levels[std::clamp(quality, 0, Graphics::QualityLevels - 1)];
    return hasCard ? level
                   : Level{std::min(level.shadowSize, Highest.shadowSize), false,
                           std::min(level.blurSamples, Highest.blurSamples), Highest.hasFocus, Highest.isQuick};
}

/// Adds the time since the previous call to a counter.
class Stopwatch {
public:
    void AddTo(float& milliseconds) {
        const auto now = Clock::now();
        milliseconds += std::chrono::duration<float, std::milli>(now - std::exchange(_last, now)).count();
    }

private:
    using Clock = std::chrono::steady_clock;
    Clock::time_point _last = Clock::now();
};

/// Returns the pixels of the bound frame buffer, with four bytes each, in the buffer's own row order.
std::vector<uint8_t> ReadFrame(int width, int height) {
    std::vector<uint8_t> bytes(static_cast<size_t>(width) * height * 4);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, bytes.data());
    return bytes;
}

/// Returns a list with a sample of everything that a frame may contain, in front of the camera.
DrawList Samples() {
    const auto plain = std::make_shared<const Texture>(Texture{1, 1, Texture::Kind::Color, {255, 255, 255, 255}});
    const auto cover = std::make_shared<const Texture>(Texture{1, 1, Texture::Kind::Coverage, {255}});
    DrawList list;
    DrawList::Instance instance{.rows = {{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 3}}};
    for (const DrawList::Shape& shape : {DrawList::Shape{Meshes::Box(), nullptr, Finish::Plain},
                                         {Meshes::Box(), nullptr, Finish::Patterned},
                                         {Meshes::Box(), nullptr, Finish::FarAway},
                                         {Meshes::Box(), plain}}) {
        list.solid[{shape.mesh.get(), shape.texture.get(), shape.finish}] = {shape, {instance}};
        list.translucent.push_back({shape, instance});
    }
    instance.pattern = static_cast<float>(Pattern::Water);
    list.translucent.push_back({{Meshes::Box(), nullptr}, instance});
    list.silhouettes.push_back({.layers = 1, .hidden = {}, .outline = {}});
    list.particles.texture = cover;
    list.particles.billboards.push_back({{0, 0, 1}, {1, 0, 0}, {0, 1, 0}, {}, ~0u, 0, false});
    for (const auto& texture : {cover, plain}) {
        list.flat.AddQuad(texture, {{{0, 0}, {}, ~0u}, {{9, 0}, {}, ~0u}, {{9, 9}, {}, ~0u}, {{0, 9}, {}, ~0u}});
    }
    list.flat.AddQuad(cover, {{{0, 0}, {}, ~0u}, {{999, 0}, {}, ~0u}, {{999, 999}, {}, ~0u}, {{0, 999}, {}, ~0u}});
    // Camera textures rarely have sizes that are powers of two. Drivers treat such sizes differently, so this sample
    // doesn't use one either.
    list.textureCameras.push_back(
        {.hasSky = false, .target = std::make_shared<const Texture>(Texture{60, 40, Texture::Kind::Camera})});
    list.flat.AddQuad(list.textureCameras.front().target,
                      {{{0, 0}, {}, ~0u}, {{9, 0}, {}, ~0u}, {{9, 9}, {}, ~0u}, {{0, 9}, {}, ~0u}});
    return list;
}

} // namespace

/// Runs the render passes in order. Each pass has its own file.
class Renderer::Passes {
public:
    Passes(const Level& level, TextureStore& textures)
        : _textures(textures),
          _hasPostEffects(level.blurSamples > 0),
          _hasFocus(level.hasFocus),
          _isQuick(level.isQuick),
          _world(level.shadowSize, level.isQuick),
          _post(std::max(level.blurSamples, 1)) {
        if (level.isSmooth) {
            _screen.emplace();
        }
    }

    /// Draws with all shaders once. Drivers only finish compiling a shader when it is first used, which might otherwise
    /// happen during a fight.
    void WarmUp(int width, int height, float worldScale) {
        DrawList samples = Samples();
        Draw(samples, {}, width, height, worldScale);
        for (int effects = 0; _hasPostEffects && effects < 8; ++effects) {
            const auto part = [=](int bit) { return static_cast<float>(effects >> bit & 1); };
            samples.post = {.blur = part(0), .motionBlur = part(1), .distortion = 0.1f, .fringes = part(2)};
            Draw(samples, {}, width, height, worldScale);
        }
    }

    void Draw(const DrawList& list, const DebugLines& lines, int width, int height, float worldScale) {
        lastTimes = {};
        Stopwatch watch;
        _textures.Clean();
        // Uploads new glyphs before any draw call: an upload would have to wait for earlier draw calls to finish.
        for (const FlatList::Batch& batch : list.flat.Batches()) {
            _textures.Bind(batch.texture);
        }
        bool hasNew = false;
        for (const CameraView& camera : list.textureCameras) {
            // A hash of 0 means that the content changes constantly, or that the picture is only for this frame.
            const bool isMoving = camera.contentHash == 0;
            const bool isNew = !isMoving && _textures.IsEmpty(camera.target);
            // Several new pictures in one frame would cause a stutter.
            const bool mustWait = _isQuick && isNew && hasNew;
            if (mustWait || !_textures.IsOutdated(camera.target, camera.contentHash)) {
                continue;
            }
            hasNew |= isNew;
            const GLuint frame = _textures.FrameOf(camera.target);
            _world.Draw(list, {}, _textures, Projection(camera, camera.target->Size()), frame);
            _textures.Resolve(*camera.target);
        }
        watch.AddTo(lastTimes.world);
        if (list.isWorldHidden) {
            glBindFramebuffer(GL_FRAMEBUFFER, 0);
            glViewport(0, 0, width, height);
        } else if (worldScale == 1) {
            DrawWorld(list, lines, width, height, 0, watch);
        } else {
            const auto scaled = [=](int pixels) {
                return std::max(1, static_cast<int>(std::lround(worldScale * pixels)));
            };
            DrawWorld(list, lines, scaled(width), scaled(height), _scaled.Frame(scaled(width), scaled(height)), watch);
            _scaled.Show(width, height);
            watch.AddTo(lastTimes.screen);
        }
        _flat.Draw(list.flat, _textures, width, height);
        watch.AddTo(lastTimes.flat);
    }

private:
    void DrawWorld(const DrawList& list, const DebugLines& lines, int width, int height, GLuint goal,
                   Stopwatch& watch) {
        const Vector2 size{static_cast<float>(width), static_cast<float>(height)};
        const Projection projection(list.camera, size);
        PostEffects effects = list.post;
        if (!_hasFocus) {
            effects.blur = 0;
            effects.sharpUntil = PostEffects().sharpUntil;
            effects.blurredFrom = PostEffects().blurredFrom;
        }
        const bool isChanged = _hasPostEffects && effects != PostEffects{};
        const GLuint finished = isChanged ? _post.Frame(width, height) : goal;
        const GLuint frame = _screen ? _screen->WorldFrame(width, height) : finished;
        _world.Draw(list, lines, _textures, projection, frame);
        for (const CameraView& camera : list.overlays) {
            _world.Draw(list, {}, _textures, Projection(camera, size), frame);
        }
        watch.AddTo(lastTimes.world);
        if (_screen) {
            _screen->Show(projection, finished);
            watch.AddTo(lastTimes.screen);
        }
        if (isChanged) {
            _post.Show(effects, list.lastCamera, projection, goal,
                       _screen ? std::optional(_screen->Depths()) : std::nullopt);
            watch.AddTo(lastTimes.postEffects);
        }
    }

    TextureStore& _textures;
    bool _hasPostEffects;
    bool _hasFocus;
    bool _isQuick;
    WorldPass _world;
    std::optional<ScreenPass> _screen; // only at quality levels with anti-aliasing and ambient occlusion
    PostPass _post;
    UpscalePass _scaled;
    FlatPass _flat;
};

const DrawingTimes& DrawingTimes::Last() {
    return lastTimes;
}

Renderer::Renderer() : _textures(std::make_unique<TextureStore>()) {}
Renderer::~Renderer() = default;

bool Renderer::HasCard() {
    const std::string_view driver = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    return driver.find("llvmpipe") == driver.npos && driver.find("softpipe") == driver.npos;
}

void Renderer::SetQuality(int level) {
    if (std::exchange(_quality, level) != level) {
        _passes.reset();
        _picturePasses.reset();
    }
}

void Renderer::SetWorldScale(float scale) {
    constexpr float MinScale = 0.25f;
    _worldScale = std::clamp(scale, MinScale, 1.0f);
}

void Renderer::Draw(const DrawList& list, const DebugLines& lines, int width, int height) {
    if (!_passes) {
        const bool hasCard = HasCard();
        _passes = std::make_unique<Passes>(LevelOf(_quality, hasCard), *_textures);
        _passes->WarmUp(width, height, _worldScale);
        // Draws the first frame twice, because drivers still allocate memory during the second one, which would delay
        // it.
        _passes->Draw(list, lines, width, height, _worldScale);
        _isMemorySlow = !hasCard; // without a GPU, allocating a texture takes longer than a frame
    }
    if (_isMemorySlow && _expectsTextureCameras) {
        _textures->Reserve(width, height);
    } else {
        _textures->EndReserve();
    }
    _passes->Draw(list, lines, width, height, _worldScale);
}

Bitmap Renderer::RenderToBitmap(const DrawList& list, const DebugLines& lines, int width, int height) {
    if (!_picturePasses) {
        _picturePasses = std::make_unique<Passes>(LevelOf(_quality, true), *_textures);
    }
    _picturePasses->Draw(list, lines, width, height, _worldScale);
    Bitmap picture{width, height, std::vector<uint8_t>(static_cast<size_t>(width) * height * 3)};
    const std::vector<uint8_t> rows = ReadFrame(width, height);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            std::copy_n(&rows[((height - 1 - y) * static_cast<size_t>(width) + x) * 4], 3,
                        &picture.pixels[(y * static_cast<size_t>(width) + x) * 3]);
        }
    }
    return picture;
}

Bitmap Renderer::ReadTexture(const Texture& target) {
    _textures->BindForReading(target);
    // The top row comes first in camera textures.
    const std::vector<uint8_t> bytes = ReadFrame(target.width, target.height);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, 0);
    Bitmap photo{target.width, target.height};
    for (size_t i = 0; i < bytes.size(); i += 4) {
        const int coverage = bytes[i + 3];
        photo.coverage.push_back(bytes[i + 3]);
        // Undoes the multiplication by alpha.
        for (size_t part = 0; part < 3; ++part) {
            photo.pixels.push_back(
                static_cast<uint8_t>(coverage > 0 ? std::min(255, bytes[i + part] * 255 / coverage) : 0));
        }
    }
    return photo;
}

} // namespace platform
