#pragma once

#include "core/runtime/Event.h"
#include "platform/drawing/RenderOptimizations.h"

#include <string>

namespace platform {

/// How well, how often and how large the game is drawn. What is changed holds from the next frame on.
struct Graphics {
    static constexpr int QualityLevels = 4;

    int quality = 2;         // 0 is the quickest, with coarse shadows and without post effects
    float worldScale = 1;    // of the world's picture, from a quarter up; all that lies flat on it stays sharp
    int framesPerSecond = 0; // at most; 0: as many as the display shows
    bool fillsScreen = false;
    bool expectsPictures = false; // by cameras, within the picture: memory for them is kept ready

    bool callsPlayer = false; // once: who looks elsewhere may want to come back now

    std::string picture; // the file that keeps the next frame; empty: nobody wants it

    /// Called when keys that work everywhere change whether the game fills the screen.
    core::Event<> OnFillsScreenChanged;

    /// The effects on the whole picture that are let through.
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
