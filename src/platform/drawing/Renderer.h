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

    /// Chooses one of the levels of Graphics.
    void SetQuality(int level);
    /// The part of the picture's width and height in which the world is drawn.
    void SetWorldScale(float scale);
    /// Whether cameras will soon draw pictures within the picture.
    void ExpectPictures(bool isExpected) { _expectsPictures = isExpected; }

    /// Draws a frame. Without a graphics card it leaves out smooth edges and fine shadows, to be quick enough.
    void Draw(const DrawList& list, const DebugLines& lines, int width, int height);
    /// Leaves out nothing of the level, whatever that costs.
    Bitmap RenderToBitmap(const DrawList& list, const DebugLines& lines, int width, int height);
    /// What a camera has drawn there, as clear as it saw it.
    Bitmap ReadTexture(const Texture& target);

private:
    class Passes;
    std::unique_ptr<TextureStore> _textures; // with all that cameras have drawn
    int _quality = 2;
    float _worldScale = 1;
    bool _expectsPictures = false;
    bool _isMemorySlow = false;
    std::unique_ptr<Passes> _passes;
    std::unique_ptr<Passes> _picturePasses; // as good as a card would draw
};

} // namespace platform
