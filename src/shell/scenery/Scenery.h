#pragma once

#include "core/collections/Dictionary.h"
#include "core/config/JsonRange.h"

#include <boost/describe.hpp>

#include <array>
#include <string>
#include <vector>

// The appearance of a map, as written by hand in data/Configs/Scenery/*.json. Units are metres and degrees. Paints and
// stencils are named in props/, patterns in platform::Pattern.

namespace shell {

using Triple = std::array<float, 3>;

/// A room or an outdoor area. All surfaces that face it share its paints. If areas overlap, the first one applies.
struct SceneryArea {
    static constexpr core::JsonRange Ranges[] = {{"From", -10'000, 10'000}, {"To", -10'000, 10'000}, {"Lamps", 0, 100}};

    std::string Name;
    Triple From{-1000, -1000, -1000}; // y is the floor's height
    Triple To{1000, 1000, 1000};
    std::string Wall = "Cream";
    std::string Dado; // lower part of the walls, up to waist height; empty: painted like the rest
    std::string Floor = "Stone";
    std::string Ceiling = "Slate";
    std::string Accent = "Ochre"; // for caps, steps and edges
    std::string Goods = "Teal";   // paint for props
    std::string WallPattern = "Blocks";
    std::string FloorPattern = "Slabs";
    std::string Ground;            // the floor's material, for footsteps and hits; empty: derived from FloorPattern
    Triple Lamps{1, 0.84f, 0.62f}; // colour of the light from the map's own lamps
};
BOOST_DESCRIBE_STRUCT(SceneryArea, (),
                      (Name, From, To, Wall, Dado, Floor, Ceiling, Accent, Goods, WallPattern, FloorPattern, Ground,
                       Lamps))

/// A prop, or a row of identical props.
struct PropPlacement {
    static constexpr core::JsonRange Ranges[] = {
        {"At", -10'000, 10'000}, {"Size", 0, 1000}, {"Count", 1, 1000}, {"Step", -1000, 1000}};

    std::string Kind;
    Triple At{};
    float Turn = 0;    // degrees, clockwise as seen from above
    Triple Size{};     // 0: the default size of its kind
    std::string Paint; // empty: the colour in the area's `Goods`
    std::string Accent;
    std::string Text;
    int Count = 1;
    Triple Step{};
};
BOOST_DESCRIBE_STRUCT(PropPlacement, (), (Kind, At, Turn, Size, Paint, Accent, Text, Count, Step))

struct Scenery {
    static constexpr const char* ConfigKindFolder = "Scenery";
    static constexpr core::JsonRange Ranges[] = {{"Sun", -360, 360}, {"Sea", -1000, 1000}};

    std::array<float, 2> Sun{42, 40}; // pitch and yaw of the sunlight, in degrees
    std::string ViewFilter = "Day";   // colours of light, sky and haze
    float Sea = 0;                    // height of the sea around the map; 0: no sea
    std::vector<SceneryArea> Areas;
    // Props to display instead of the map's solid pieces, by the names of those pieces.
    core::Dictionary<std::string, PropPlacement> Solids;
    std::vector<PropPlacement> Things;
};
BOOST_DESCRIBE_STRUCT(Scenery, (), (Sun, ViewFilter, Sea, Areas, Solids, Things))

} // namespace shell
