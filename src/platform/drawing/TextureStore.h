#pragma once

#include "platform/drawing/Gl.h"
#include "platform/drawing/flat/Texture.h"

#include <memory>
#include <unordered_map>

namespace platform {

/// Textures in GPU memory.
class TextureStore {
public:
    /// Starts a frame: releases textures that no longer exist.
    void Clean();
    /// Binds a texture for drawing. Uploads it first if it has changed.
    void Bind(const std::shared_ptr<const Texture>& texture);

    /// Allocates memory for cameras that draw to textures of up to this size. Keeps it until EndReserve is called, even
    /// while no camera needs it.
    void Reserve(int width, int height);
    void EndReserve();
    /// Whether the texture has no picture from a camera yet, e.g. because it is new or has been resized. Also true
    /// while it shows moving content, which has the hash 0.
    bool IsEmpty(const std::shared_ptr<const Texture>& texture) { return Load(texture).contentHash == 0; }
    /// Returns whether a camera has to redraw the texture to show content with this hash. Remembers the hash, so the
    /// caller must then redraw it.
    bool IsOutdated(const std::shared_ptr<const Texture>& texture, uint64_t contentHash);
    /// Returns a frame buffer in which a camera can draw the texture, in the lower left corner. The texture itself
    /// isn't updated until Resolve is called.
    GLuint FrameOf(const std::shared_ptr<const Texture>& texture);
    void Resolve(const Texture& texture);
    /// Binds a texture that a camera has drawn to, to read its pixels. Throws if no camera has.
    void BindForReading(const Texture& texture);

private:
    /// A frame buffer with several samples per pixel, which cameras use one after the other. It is large enough for the
    /// largest texture.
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
        std::vector<size_t> rows;               // hash of each row, to upload only those that change
        uint64_t contentHash = 0;               // hash of the picture that a camera has drawn here
        std::unique_ptr<gl::FrameBuffer> frame; // only for textures that cameras draw to
    };

    /// If the frame buffer for cameras is too small, enlarges and binds it, and returns true.
    bool MakeSamples(int width, int height);
    Loaded& Load(const std::shared_ptr<const Texture>& texture);
    static void UploadAll(Loaded& loaded, const Texture& texture);

    std::unordered_map<const Texture*, Loaded> _textures;
    Samples _samples;
    bool _keepsSamples = false;
    int _idleFrames = 0; // since a camera last drew to a texture
};

} // namespace platform
