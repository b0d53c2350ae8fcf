#pragma once

#include "platform/drawing/Bitmap.h"
#include "platform/drawing/DebugLines.h"
#include "platform/drawing/DrawList.h"

namespace platform {

class TextureStore;

/// Draws frames into the window whose OpenGL context is current.
class Renderer {
public:
    Renderer();
    ~Renderer();

    /// Whether there is a GPU. Without one, the processor draws. Needs an OpenGL context.
    static bool HasCard();

    /// Sets the quality to one of the levels defined in Graphics.
    void SetQuality(int level);
    /// Sets the resolution of the world, as a fraction of the picture's width and height.
    void SetWorldScale(float scale);
    /// Sets whether cameras will soon draw to textures, so that memory is reserved for them.
    void ExpectTextureCameras(bool isExpected) { _expectsTextureCameras = isExpected; }

    /// Draws a frame. Without a GPU, leaves out anti-aliasing, depth of field and fine shadows to stay fast enough.
    void Draw(const DrawList& list, const DebugLines& lines, int width, int height);
    /// Returns a picture of a frame with everything that the quality level includes, however long it takes to draw.
    Bitmap RenderToBitmap(const DrawList& list, const DebugLines& lines, int width, int height);
    /// Returns the picture that a camera has drawn to a texture, including its transparency.
    Bitmap ReadTexture(const Texture& target);

private:
    class Passes;
    std::unique_ptr<TextureStore> _textures; // including those that cameras have drawn to
    int _quality = 2;
    float _worldScale = 1;
    bool _expectsTextureCameras = false;
    bool _isMemorySlow = false;
    std::unique_ptr<Passes> _passes;
    std::unique_ptr<Passes>
        _picturePasses; // for RenderToBitmap: everything that the quality level includes, even without a GPU
};

} // namespace platform
