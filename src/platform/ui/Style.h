#pragma once

#include "platform/drawing/flat/TextLayout.h"

/// The colours, sizes and times of the game's interface. Views use these instead of numbers of their own.
namespace platform::Style {

// Surfaces, edges and shadows
inline constexpr Color Backdrop{0.035f, 0.050f, 0.075f, 1};
inline constexpr Color Panel{0.070f, 0.095f, 0.135f, 1};
inline constexpr Color Raised{0.125f, 0.160f, 0.215f, 1};
inline constexpr Color Sunken{0.020f, 0.030f, 0.048f, 0.50f};
inline constexpr Color Track{0.60f, 0.72f, 0.90f, 0.17f}; // background of bars and sliders
inline constexpr Color Edge{0.55f, 0.68f, 0.85f, 0.16f};
inline constexpr Color Shadow{0, 0, 0, 0.45f};
inline constexpr Color TextShadow{0, 0.01f, 0.03f, 0.75f}; // behind text on top of the world
inline constexpr Color Dimmer{0.01f, 0.02f, 0.04f, 0.62f}; // over everything behind a window

// Text
inline constexpr Color TextColor{0.93f, 0.955f, 0.985f, 1};
inline constexpr Color FaintTextColor{0.58f, 0.66f, 0.76f, 1};
inline constexpr Color DarkTextColor{0.05f, 0.065f, 0.09f, 1}; // on bright colours

// Colours with a meaning
inline constexpr Color Accent{1.00f, 0.71f, 0.16f, 1};
inline constexpr Color Good{0.36f, 0.84f, 0.50f, 1};
inline constexpr Color Bad{0.96f, 0.32f, 0.30f, 1};
inline constexpr Color Armour{0.32f, 0.66f, 1.00f, 1};
inline constexpr Color Premium{1.00f, 0.86f, 0.42f, 1}; // gold
inline constexpr Color Energy{0.72f, 0.50f, 1.00f, 1};

// Sizes, in units of the canvas
inline constexpr float Small = 17;
inline constexpr float Body = 21;
inline constexpr float Heading = 30;
inline constexpr float Title = 46;
inline constexpr float Display = 82; // for the name of the game
inline constexpr float Corner = 7;
inline constexpr float Gap = 12;
inline constexpr float ControlHeight = 52; // the width of a finger on a phone

inline constexpr float ShadowReach = 4;

inline constexpr float FadeSeconds = 0.09f;
inline constexpr float WindowSeconds = 0.18f; // until a window is fully visible

inline Color Faded(Color color, float alpha) {
    color.a *= alpha;
    return color;
}
inline Color Solid(Color color) {
    color.a = 1;
    return color;
}
/// Moves a colour towards white, or towards black if the share is negative.
inline Color Lighter(Color color, float share) {
    const float goal = share > 0 ? 1.0f : 0.0f;
    for (float* part : {&color.r, &color.g, &color.b}) {
        *part += (goal - *part) * std::abs(share);
    }
    return color;
}

} // namespace platform::Style
