#pragma once

#include "platform/drawing/DebugLines.h"
#include "platform/drawing/DrawList.h"
#include "platform/drawing/Picture.h"

namespace platform {

/// Draws frames into the window whose OpenGL context is current.
class Renderer {
public:
    Renderer();
    ~Renderer();

    void Draw(const DrawList& list, const DebugLines& lines, int width, int height);
    /// Draws with smooth edges, whatever that costs.
    Picture TakePicture(const DrawList& list, const DebugLines& lines, int width, int height);

private:
    class Passes;
    std::unique_ptr<Passes> _passes;
    bool _isSmooth; // edges; too slow without a graphics card
};

} // namespace platform
