#pragma once

#include <boost/describe.hpp>

namespace platform {

/// The surface structure of a material. Film is as transparent as its colour where it faces the viewer, and more opaque
/// towards its edges. Painted surfaces take their pattern from the mesh, where each triangle can have its own; these
/// patterns are aligned to the world. PatternSettings.h defines the patterns that follow Painted.
enum class Pattern {
    Plain,
    Water,
    Film,
    Painted,
    Grid,
    Slabs,
    Stripes,
    Blocks,
    Tiles,
    Boards,
    Sheets,
    Windows,
    Plaster,
    Timber,
    Cloth,
    Card,
    Steel
};
BOOST_DESCRIBE_ENUM(Pattern, Plain, Water, Film, Painted, Grid, Slabs, Stripes, Blocks, Tiles, Boards, Sheets, Windows,
                    Plaster, Timber, Cloth, Card, Steel)

/// Each finish has its own shader. Simpler ones are faster.
enum class Finish { Plain, Patterned, FarAway };

constexpr Finish FinishOf(Pattern pattern) {
    switch (pattern) {
    case Pattern::Plain:
    case Pattern::Water:
    case Pattern::Film:
        return Finish::Plain;
    case Pattern::Windows:
        return Finish::FarAway; // neither casts nor receives shadows
    default:
        return Finish::Patterned;
    }
}

} // namespace platform
