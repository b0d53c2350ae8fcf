#pragma once

#include "platform/drawing/Patterns.h"

#include <iterator>

namespace platform {

/// The fine structure of a material, visible close up: distorted waves with occasional spots. Each wave is finer than
/// the previous one, and fades with distance before it gets smaller than a pixel. Shades are fractions of the light:
/// the difference between the brightest and the darkest parts of a wave, or the light that spots remove.
struct Grain {
    float across = 1, up = 1; // waves per metre
    float bend = 0;
    float coarseShade = 0, shade = 0, fineShade = 0;
    float spotWidth = 1, spotHeight = 1; // metres, for the largest spots
    float spotShade = 0;
    float spotSharpness = 1;
};

inline constexpr Grain NoGrain{};
inline constexpr Grain PlasterGrain{1.8f, 1.8f, 1.8f, 0.14f, 0.08f, 0, 0.10f, 0.07f, 0.11f, 4}; // chipped
inline constexpr Grain GlazeGrain{4, 4, 1.3f, 0.18f, 0.10f, 0, 0.05f, 0.04f, 0.16f, 4};
inline constexpr Grain WoodGrain{6, 0.12f, 2.5f, 0.22f, 0.55f, 0.40f, 0.03f, 0.07f, 0.45f, 3}; // with knots
inline constexpr Grain SteelGrain{5, 0.1f, 1.2f, 0.16f, 0.22f, 0.24f, 0.05f, 0.05f, 0.30f, 4}; // with rust
inline constexpr Grain ClothGrain{2, 2, 0.04f, 0.2f, 0.1f, 0.9f, 1, 1, 0, 1};
inline constexpr Grain CardGrain{0.2f, 4, 0.1f, 0.12f, 0.08f, 0.20f, 0.06f, 0.03f, 0.14f, 3};

/// A pattern of cells with lines between them. Lengths are in metres. Shades are the fraction of light that is removed,
/// or added if they are negative. On the ground, the width of cells runs along the longer side of the object.
struct PatternSettings {
    float width;
    float height;   // 0: cells reach from edge to edge of the object, without lines across them
    float line;     // width of the lines
    float softness; // width of the transition at the lines' edges
    float lineShade;
    float toneShade; // variation in shade between cells
    float frame;     // width of a border around the object; only for Finish::FarAway
    float frameShade;
    float isFitted; // 1: each object has whole cells; 0: aligned to the world, so that adjacent objects match
    float slant;    // metres to the side for each metre upwards
    Grain grain;
};

/// The patterns, in the order of the enumerators.
// clang-format off
inline constexpr PatternSettings Patterns[] = {
    // width  height  line  softness  shade   tone   frame  shade   fitted slant  grain
    {  1,     1,      0,     0,       0,      0,     0,     0,      0,     0,     NoGrain}, // Plain
    {  1,     1,      0,     0,       0,      0,     0,     0,      0,     0,     NoGrain}, // Water
    {  1,     1,      0,     0,       0,      0,     0,     0,      0,     0,     NoGrain}, // Film
    {  1,     1,      0,     0,       0,      0,     0,     0,      0,     0,     NoGrain}, // Painted
    // Grid: cells are one metre wide.
    {  1,     1,      0.03f, 0,       0.25f,  0.08f, 0,     0,      0,     0,     PlasterGrain},
    {  2,     2,      0.03f, 0.01f,   0.28f,  0.13f, 0,     0,      0,     0,     PlasterGrain}, // Slabs of concrete
    {  0.5f,  0,      0.25f, 0,       0.70f,  0,     0,     0,      0,     1,     SteelGrain},   // Hazard stripes
    {  1.5f,  0.75f,  0.03f, 0.02f,   0.16f,  0.09f, 0,     0,      0,     0,     PlasterGrain}, // Blocks of stone
    {  0.5f,  0.5f,   0.025f,0.01f,   0.22f,  0.10f, 0,     0,      0,     0,     GlazeGrain},   // Tiles
    {  0.25f, 0,      0.02f, 0.01f,   0.35f,  0.16f, 0,     0,      0,     0,     WoodGrain},    // Boards, upright
    {  0.25f, 0,      0.10f, 0.08f,   0.24f,  0,     0,     0,      0,     0,     SteelGrain},   // Sheets of corrugated steel
    {  4,     3.2f,   1.5f,  0.1f,    -0.75f, 0.20f, 0.8f,  -0.10f, 1,     0,     NoGrain}, // Distant windows
    {  1,     1,      0,     0,       0,      0,     0,     0,      0,     0,     PlasterGrain}, // Seamless plaster
    {  0.5f,  0,      0,     0,       0,      0,     0,     0,      0,     0,     WoodGrain},    // Timber: a single beam
    {  1,     1,      0,     0,       0,      0,     0,     0,      0,     0,     ClothGrain},   // Cloth: sacks
    {  1,     1,      0,     0,       0,      0,     0,     0,      0,     0,     CardGrain},    // Card: cardboard boxes
    {  1,     0,      0,     0,       0,      0,     0,     0,      0,     0,     SteelGrain},   // Steel, painted
};
// clang-format on
static_assert(std::size(Patterns) == static_cast<size_t>(Pattern::Steel) + 1);

} // namespace platform
