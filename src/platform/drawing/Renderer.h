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
    /// What Draw left, to be taken before the window shows it.
    Picture TakePicture(int width, int height) const;

private:
    class Passes;
    std::unique_ptr<Passes> _passes;
};

} // namespace platform
