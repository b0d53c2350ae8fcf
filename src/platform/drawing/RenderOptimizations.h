#pragma once

namespace platform {

/// Optimisations that players shouldn't notice.
struct RenderOptimizations {
    bool culling = true;       // skips parts of the world that are outside the view or behind walls
    bool simplerMeshes = true; // uses simpler meshes for distant objects
    float simplerFrom = 1;     // multiplies the distance from which simpler meshes are used
};

} // namespace platform
