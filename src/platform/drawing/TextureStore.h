#pragma once

#include "platform/drawing/Gl.h"
#include "platform/drawing/flat/Texture.h"

#include <map>
#include <memory>
#include <unordered_map>

namespace platform {

/// Textures in the memory of the graphics card.
class TextureStore {
public:
    /// Begins a frame: lets go what nobody else holds any more.
    void Clean();
    /// Binds it for drawing, brought up to date.
    void Bind(const std::shared_ptr<const Texture>& texture);

    /// Whether a camera must draw it, for it to show what looks so.
    bool IsOutdated(const std::shared_ptr<const Texture>& texture, uint64_t looks);
    /// Makes a frame buffer for a camera's texture; what is drawn there is seen after Resolve.
    GLuint FrameOf(const std::shared_ptr<const Texture>& texture);
    void Resolve(const Texture& texture);

private:
    /// What a camera draws into, with smooth edges.
    struct Samples {
        gl::FrameBuffer frame;
        gl::RenderBuffer colors, depths;
        int restedFrames = 0;
    };
    struct Stored {
        gl::Texture name;
        int width = 0;
        int height = 0;
    };
    struct Loaded {
        std::weak_ptr<const Texture> source;
        Stored shown;
        Stored last; // may still be seen in the last frame, so the next change goes into the one before
        int revision = -1;
        uint64_t looks = 0;                     // of what a camera has drawn there
        std::unique_ptr<gl::FrameBuffer> frame; // of what cameras see
    };

    Loaded& Load(const std::shared_ptr<const Texture>& texture);

    std::unordered_map<const Texture*, Loaded> _textures;
    std::map<std::pair<int, int>, Samples> _samples; // textures of one size share them, one after the other
};

} // namespace platform
