#pragma once

#include "core/collections/Dictionary.h"
#include "core/config/JsonRange.h"

#include <boost/describe.hpp>

#include <array>
#include <string>
#include <vector>

// How a map looks, as a person writes it down: data/Configs/Scenery/*.json. Metres and degrees. Paints and stencils go
// by their names in the kit (props/), patterns by those of platform::Pattern.

namespace shell {

using Triple = std::array<float, 3>;

/// A room or a part of the open: all that looks into it is painted alike. The first that holds a place counts.
struct SceneryArea {
    static constexpr core::JsonRange Ranges[] = {{"From", -10'000, 10'000}, {"To", -10'000, 10'000}, {"Lamps", 0, 100}};

    std::string Name;
    Triple From{-1000, -1000, -1000}; // its y is the height of the floor
    Triple To{1000, 1000, 1000};
    std::string Wall = "Cream";
    std::string Dado; // below, as high as a table; empty: as the wall
    std::string Floor = "Stone";
    std::string Ceiling = "Slate";
    std::string Accent = "Ochre"; // of caps, steps and edges
    std::string Goods = "Teal";   // of what stands about
    std::string WallPattern = "Blocks";
    std::string FloorPattern = "Slabs";
    std::string Ground;            // what the floor is made of; empty: what its pattern looks like
    Triple Lamps{1, 0.84f, 0.62f}; // the light of the map's own lamps
};
BOOST_DESCRIBE_STRUCT(SceneryArea, (),
                      (Name, From, To, Wall, Dado, Floor, Ceiling, Accent, Goods, WallPattern, FloorPattern, Ground,
                       Lamps))

/// A thing of the kit, or several in a row.
struct PropPlacement {
    static constexpr core::JsonRange Ranges[] = {
        {"At", -10'000, 10'000}, {"Size", 0, 1000}, {"Count", 1, 1000}, {"Step", -1000, 1000}};

    std::string Kind;
    Triple At{};
    float Turn = 0;    // to the right
    Triple Size{};     // 0: as large as its kind
    std::string Paint; // empty: as its area's goods
    std::string Accent;
    std::string Text;
    int Count = 1;
    Triple Step{};
};
BOOST_DESCRIBE_STRUCT(PropPlacement, (), (Kind, At, Turn, Size, Paint, Accent, Text, Count, Step))

struct Scenery {
    static constexpr const char* ConfigKindFolder = "Scenery";
    static constexpr core::JsonRange Ranges[] = {{"Sun", -360, 360}, {"Sea", -1000, 1000}};

    std::array<float, 2> Sun{42, 40}; // how high it stands, and where its light goes
    std::string ViewFilter = "Day";   // the colours of its light, of the sky and of what lies in the air
    float Sea = 0;                    // how high it lies around all that stands; 0: there is none
    std::vector<SceneryArea> Areas;
    core::Dictionary<std::string, PropPlacement> Solids; // what pieces of the map look like, by their names
    std::vector<PropPlacement> Things;
};
BOOST_DESCRIBE_STRUCT(Scenery, (), (Sun, ViewFilter, Sea, Areas, Solids, Things))

} // namespace shell
