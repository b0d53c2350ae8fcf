#pragma once

#include <boost/describe.hpp>

#include <iterator>

namespace platform {

/// What a surface shows besides its colour. A film is as thin as its colour says where one looks straight at it, and
/// thick where it turns away. From Painted on, each is a row of PatternLooks. Painted leaves it to the mesh, of which
/// each triangle can have another pattern, all fixed in the world.
enum class Pattern {
    Plain,
    Water,
    Film,
    Painted,
    Grid,
    Slabs,
    Panels,
    Planks,
    Ribs,
    Frame,
    Stripes,
    Blocks,
    Tiles,
    Boards,
    Sheets,
    Windows
};
BOOST_DESCRIBE_ENUM(Pattern, Plain, Water, Film, Painted, Grid, Slabs, Panels, Planks, Ribs, Frame, Stripes, Blocks,
                    Tiles, Boards, Sheets, Windows)

/// Each is drawn by a shader of its own; what needs less is quicker.
enum class Finish { Plain, Patterned, FarAway };

constexpr Finish FinishOf(Pattern pattern) {
    switch (pattern) {
    case Pattern::Plain:
    case Pattern::Water:
    case Pattern::Film:
        return Finish::Plain;
    case Pattern::Windows:
        return Finish::FarAway; // where no shadow falls, nor comes from
    default:
        return Finish::Patterned;
    }
}

/// Cells with lines between them. Lengths are metres; shades are the part of the light that is taken, or added when
/// they are negative. On ground, cells are counted along the longer side first.
struct PatternLooks {
    float width;
    float height;   // 0: the lines run on from edge to edge
    float line;     // as wide as this
    float softness; // of the lines' edges
    float lineShade;
    float toneShade; // how far the cells differ from each other
    float frame;     // along the edges of the piece, as wide as this
    float frameShade;
    float isFitted; // 1: whole cells on each piece; 0: fixed in the world, so that pieces join without a seam
    float slant;    // cells aside for each cell upwards
    float unused[2];
};

/// In the order of the enumerators.
// clang-format off
inline constexpr PatternLooks Patterns[] = {
    // width  height  line  softness  shade   tone   frame  shade   fitted slant
    {  1,     1,      0,     0,       0,      0,     0,     0,      0,     0}, // Plain
    {  1,     1,      0,     0,       0,      0,     0,     0,      0,     0}, // Water
    {  1,     1,      0,     0,       0,      0,     0,     0,      0,     0}, // Film
    {  1,     1,      0,     0,       0,      0,     0,     0,      0,     0}, // Painted
    {  1,     1,      0.03f, 0,       0.25f,  0.08f, 0,     0,      0,     0}, // Grid: a cell is a metre
    {  2,     2,      0.03f, 0.01f,   0.28f,  0.13f, 0,     0,      0,     0}, // Slabs of concrete
    {  3,     2.4f,   0.04f, 0.01f,   0.28f,  0.07f, 0.04f, -0.12f, 1,     0}, // Panels of a wall
    {  0.3f,  0,      0.02f, 0.01f,   0.45f,  0.24f, 0,     0,      1,     0}, // Planks
    {  0.3f,  0,      0.13f, 0.07f,   0.30f,  0,     0.12f, -0.15f, 1,     0}, // Ribs of corrugated steel, in a frame
    {  1.3f,  1.3f,   0.05f, 0.02f,   0.30f,  0.08f, 0.10f, -0.22f, 1,     0}, // Frame of a steel crate
    {  0.5f,  0,      0.25f, 0,       0.70f,  0,     0,     0,      0,     1}, // Stripes that warn
    {  1.5f,  0.75f,  0.03f, 0.02f,   0.16f,  0.09f, 0,     0,      0,     0}, // Blocks of stone
    {  0.5f,  0.5f,   0.025f,0.01f,   0.22f,  0.10f, 0,     0,      0,     0}, // Tiles
    {  0.25f, 0,      0.02f, 0.01f,   0.35f,  0.16f, 0,     0,      0,     0}, // Boards that stand upright
    {  0.25f, 0,      0.10f, 0.08f,   0.24f,  0,     0,     0,      0,     0}, // Sheets of corrugated steel
    {  4,     3.2f,   1.5f,  0.1f,    -0.75f, 0.20f, 0.8f,  -0.10f, 1,     0}, // Windows of a house far away
};
// clang-format on
static_assert(std::size(Patterns) == static_cast<size_t>(Pattern::Windows) + 1);

} // namespace platform
