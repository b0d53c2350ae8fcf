#pragma once

namespace platform {

/// Optimisations that nobody should notice.
struct RenderOptimizations {
    bool cells = true;         // skips parts of the world that are outside the view or behind walls
    bool simplerMeshes = true; // uses simpler meshes for distant objects
    float simplerFrom = 1;     // multiplies the distance from which they are used
};

} // namespace platform
