#pragma once

#include <boost/describe.hpp>

namespace platform {

/// What a surface shows besides its colour. A film is as thin as its colour says where one looks straight at it, and
/// thick where it turns away. From Painted on, each is a row of PatternLooks.h. Painted leaves it to the mesh, of which
/// each triangle can have another pattern, all fixed in the world.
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

} // namespace platform
