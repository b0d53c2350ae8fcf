#pragma once

#include "platform/drawing/Patterns.h"

#include <iterator>

namespace platform {

/// What is seen of a material from close by: waves that bend each other, and a spot here and there. Each wave is finer
/// than the last one, and fades with the distance before it is finer than a pixel. Shades are the part of the light
/// that is taken.
struct Grain {
    float across = 1, up = 1; // waves on a metre
    float bend = 0;
    float coarseShade = 0, shade = 0, fineShade = 0;
    float spotWidth = 1, spotHeight = 1; // metres, of the largest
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

/// Cells with lines between them. Lengths are metres; shades are the part of the light that is taken, or added when
/// they are negative. On ground, cells are counted along the longer side first.
struct PatternLooks {
    float width;
    float height;   // 0: the lines run on from edge to edge
    float line;     // as wide as this
    float softness; // of the lines' edges
    float lineShade;
    float toneShade; // how far the cells differ from each other
    float frame;     // along the edges of the piece, as wide as this; only of what is far away
    float frameShade;
    float isFitted; // 1: whole cells on each piece; 0: fixed in the world, so that pieces join without a seam
    float slant;    // cells aside for each cell upwards
    Grain grain;
};

/// The patterns in the order of the enumerators.
// clang-format off
inline constexpr PatternLooks Patterns[] = {
    // width  height  line  softness  shade   tone   frame  shade   fitted slant  grain
    {  1,     1,      0,     0,       0,      0,     0,     0,      0,     0,     NoGrain}, // Plain
    {  1,     1,      0,     0,       0,      0,     0,     0,      0,     0,     NoGrain}, // Water
    {  1,     1,      0,     0,       0,      0,     0,     0,      0,     0,     NoGrain}, // Film
    {  1,     1,      0,     0,       0,      0,     0,     0,      0,     0,     NoGrain}, // Painted
    {  1,     1,      0.03f, 0,       0.25f,  0.08f, 0,     0,      0,     0,     PlasterGrain}, // Grid: a cell is a metre
    {  2,     2,      0.03f, 0.01f,   0.28f,  0.13f, 0,     0,      0,     0,     PlasterGrain}, // Slabs of concrete
    {  0.5f,  0,      0.25f, 0,       0.70f,  0,     0,     0,      0,     1,     SteelGrain},   // Stripes that warn
    {  1.5f,  0.75f,  0.03f, 0.02f,   0.16f,  0.09f, 0,     0,      0,     0,     PlasterGrain}, // Blocks of stone
    {  0.5f,  0.5f,   0.025f,0.01f,   0.22f,  0.10f, 0,     0,      0,     0,     GlazeGrain},   // Tiles
    {  0.25f, 0,      0.02f, 0.01f,   0.35f,  0.16f, 0,     0,      0,     0,     WoodGrain},    // Boards that stand upright
    {  0.25f, 0,      0.10f, 0.08f,   0.24f,  0,     0,     0,      0,     0,     SteelGrain},   // Sheets of corrugated steel
    {  4,     3.2f,   1.5f,  0.1f,    -0.75f, 0.20f, 0.8f,  -0.10f, 1,     0,     NoGrain}, // Windows of a house far away
    {  1,     1,      0,     0,       0,      0,     0,     0,      0,     0,     PlasterGrain}, // Plaster in one piece
    {  0.5f,  0,      0,     0,       0,      0,     0,     0,      0,     0,     WoodGrain},    // Timber: a single beam
    {  1,     1,      0,     0,       0,      0,     0,     0,      0,     0,     ClothGrain},   // Cloth of sacks
    {  1,     1,      0,     0,       0,      0,     0,     0,      0,     0,     CardGrain},    // Card of boxes
    {  1,     0,      0,     0,       0,      0,     0,     0,      0,     0,     SteelGrain},   // Steel, painted
};
// clang-format on
static_assert(std::size(Patterns) == static_cast<size_t>(Pattern::Steel) + 1);

} // namespace platform
