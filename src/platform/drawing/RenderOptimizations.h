#pragma once

namespace platform {

/// Optimisations that nobody should notice.
struct RenderOptimizations {
    bool cells = true;         // skips parts of the world that are outside the view or behind walls
    bool simplerMeshes = true; // replace the full meshes of distant objects
    float simplerFrom = 1;     // multiplies the usual distance
};

} // namespace platform
