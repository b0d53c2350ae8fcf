#pragma once

#include "core/runtime/Event.h"
#include "platform/drawing/RenderOptimizations.h"

#include <string>

namespace platform {

/// The graphics settings. Changes take effect in the next frame.
struct Graphics {
    static constexpr int QualityLevels = 4;

    int quality = 2;         // 0 is the fastest, with coarse shadows and no post effects
    float worldScale = 1;    // resolution of the world, from 0.25 to 1; the interface stays sharp
    int framesPerSecond = 0; // upper limit; 0 uses the refresh rate of the display
    bool isFullScreen = false;
    bool expectsTextureCameras = false; // cameras will soon draw to textures, so memory is reserved for them

    bool requestsAttention = false; // asks the window once to attract the player's attention

    std::string picture; // file for a screenshot of the next frame; empty if none is needed

    /// Raised when the player toggles full screen with a key.
    core::Event<> OnFullScreenChanged;

    /// The post effects that are enabled.
    struct {
        bool all = true;
        bool blur = true;
        bool motionBlur = true;
        bool distortion = true;
        bool fringes = true;
        bool vignette = true;
        bool colors = true;
    } postEffects;
    RenderOptimizations optimizations;
};

} // namespace platform
