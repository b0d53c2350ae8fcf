#pragma once

#include "platform/drawing/Gl.h"
#include "platform/drawing/flat/Texture.h"

#include <memory>
#include <unordered_map>

namespace platform {

/// Textures in the memory of the graphics card.
class TextureStore {
public:
    /// Begins a frame: lets go what nobody else holds any more.
    void Clean();
    /// Binds a texture for drawing, brought up to date.
    void Bind(const std::shared_ptr<const Texture>& texture);

    /// Keeps memory for a camera's texture of that size, even while there is none.
    void Reserve(int width, int height);
    void EndReserve();
    /// Whether no camera has drawn there yet what stays as it is.
    bool IsEmpty(const std::shared_ptr<const Texture>& texture) { return Load(texture).looks == 0; }
    /// Whether a camera must draw it, for it to show what looks so.
    bool IsOutdated(const std::shared_ptr<const Texture>& texture, uint64_t looks);
    /// A frame buffer for a camera's texture, which fills its lower left corner; what is drawn there is seen after
    /// Resolve.
    GLuint FrameOf(const std::shared_ptr<const Texture>& texture);
    void Resolve(const Texture& texture);
    /// What is read next, is read of what a camera has drawn there.
    void BindForReading(const Texture& texture);

private:
    /// What cameras draw into with smooth edges, one after the other. As large as the largest texture needs it.
    struct Samples {
        int width = 0;
        int height = 0;
        gl::FrameBuffer frame;
        gl::RenderBuffer colors, depths;
    };
    struct Loaded {
        std::weak_ptr<const Texture> source;
        gl::Texture name;
        int width = 0;
        int height = 0;
        int revision = -1;
        std::vector<size_t> rows;               // sums of what was filled anew, to fill only what changes
        uint64_t looks = 0;                     // of what a camera has drawn there
        std::unique_ptr<gl::FrameBuffer> frame; // of what cameras see
    };

    /// Makes room for several samples a pixel, and binds it. False when there was enough.
    bool MakeSamples(int width, int height);
    Loaded& Load(const std::shared_ptr<const Texture>& texture);
    static void FillAnew(Loaded& loaded, const Texture& texture);

    std::unordered_map<const Texture*, Loaded> _textures;
    Samples _samples;
    bool _keepsSamples = false;
    int _restedFrames = 0; // since the last camera has drawn
};

} // namespace platform
