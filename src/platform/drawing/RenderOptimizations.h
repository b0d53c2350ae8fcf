#pragma once

namespace platform {

/// What is left out of pictures because nobody would notice.
struct RenderOptimizations {
    bool cells = true;         // parts of the world beyond the picture's edges and behind walls
    bool simplerMeshes = true; // in the place of finer ones, far away
    float simplerFrom = 1;     // times the usual distance
};

} // namespace platform
