#include "content/maps/Arena.h"

// The map from above, with Alpha's base at the bottom (-z) and Bravo's at the top. Each half is a copy of the other,
// rotated by 180 degrees, so that both teams play the same map.
//
//   x -24      -14     -8        0        8      14      24
//     +--------------------------------------------------+ 36
//     |      .     .     Bravo's base     .     .        |
//     |   ======      ========   ======      ======      | 27
//     |                                                  |
//     |       stairs        ~pool~     (C)      ramp     |
//     |         |          ~~~~~~~               | perch | 15
//     +---------+                               +--------+ 12
//     | west    |     +---------------+         | east   |
//     | gallery |=====|  pit    (B)   |=bridge=| gallery| 0
//     |         |     +---------------+         |        |
//     +--------++                               +--------+ -12
//     | perch | |               ~~~~~~~           |      |
//     |       ramp      (A)     ~pool~         stairs    |
//     |                                                  |
//     |      ======      ======   ========      ======   | -27
//     |        .     .     Alpha's base     .     .      |
//     +--------------------------------------------------+ -36

namespace content::Arena {

namespace {

constexpr float Ground = 0;
constexpr float Bottom = -4;
constexpr float PitFloor = -1.2f;
constexpr float PoolFloor = -3;
constexpr float Gallery = 3; // height of the upper level, in metres
constexpr float Perch = 5;

void BuildGround(PieceList& half) {
    half.Add(Surface::Floor, "Yard", {-24, Bottom, -36}, {24, Ground, -22});
    half.Add(Surface::Floor, "Point Bank", {-24, Bottom, -22}, {2, Ground, -15});
    half.Add(Surface::Floor, "Stairs Bank", {10, Bottom, -22}, {24, Ground, -15});
    half.Add(Surface::Floor, "Approach", {-24, Bottom, -15}, {24, Ground, -7});
    half.Add(Surface::Floor, "Lane", {-24, Bottom, -7}, {-8, Ground, 7});

    half.Add(Surface::Floor, "Pool Floor", {2, Bottom, -22}, {10, PoolFloor, -15});
    half.Add(Surface::Water, "Pool", {2, PoolFloor, -22}, {10, WaterLevel, -15});
    half.Add(Surface::Bridge, "Pool Plank", {5.2f, -0.3f, -22}, {6.8f, Ground, -15});
}

void BuildBase(PieceList& half) {
    half.Add(Surface::Wall, "Side Wall", {-25, Bottom, -37}, {-24, 8, 37});
    half.Add(Surface::Wall, "Back Wall", {-24, Bottom, -37}, {24, 8, -36});
    half.Add(Surface::Barrier, "Side Barrier", {-25, 8, -37}, {-24, 16, 37});
    half.Add(Surface::Barrier, "Back Barrier", {-24, 8, -37}, {24, 16, -36});

    half.Add(Surface::Wall, "Base Wall West", {-19, Ground, -27.3f}, {-10, 4, -26.7f});
    half.Add(Surface::Wall, "Base Wall Middle", {-5, Ground, -27.3f}, {5, 4, -26.7f});
    half.Add(Surface::Wall, "Base Wall East", {10, Ground, -27.3f}, {19, 4, -26.7f});
    half.Add(Surface::Cover, "Yard Crates", {-2, Ground, -24.6f}, {0, 1.2f, -23.4f});
}

void BuildLanes(PieceList& half) {
    half.Add(Surface::Cover, "Point Fence East", {-4.5f, Ground, -20}, {-4, 1.1f, -17});
    half.Add(Surface::Cover, "Point Fence North", {-8.5f, Ground, -15}, {-5.5f, 1.1f, -14.5f});
    half.Add(Surface::Cover, "Point Container", {-13, Ground, -24.5f}, {-9, 2.6f, -22});
    half.Add(Surface::Cover, "West Container", {-12.4f, Ground, -12}, {-9.8f, 2.6f, -7});
    half.Add(Surface::Wall, "Monolith", {-4.5f, Ground, -12.5f}, {1.5f, 3, -11.5f});
    half.Add(Surface::Wall, "Pool Screen", {3.4f, Ground, -12.5f}, {9, 2.6f, -11.9f});
    half.Add(Surface::Cover, "East Crate", {9.5f, Ground, -11}, {11.9f, 2.4f, -9});
    half.Add(Surface::Cover, "East Low Crate", {11.9f, Ground, -11}, {13.1f, 1.2f, -9.8f});
    half.Add(Surface::Cover, "Stairs Container", {19.5f, Ground, -21}, {22, 2.6f, -17});
}

void BuildPit(PieceList& half) {
    half.Ramp("Pit Ramp", {-8, PitFloor, -1.5f}, {-4.5f, Ground, -7});
    half.Stairs("Pit Stairs", {4.5f, PitFloor, -3.8f}, {8, Ground, -7});
    half.Add(Surface::Cover, "Pit Crate", {-0.5f, PitFloor, -4.6f}, {2, 0.1f, -3.4f});
    half.Add(Surface::Cover, "Pit Rim", {-3, Ground, -8.3f}, {3, 1, -7.8f});
}

void BuildGallery(PieceList& half) {
    half.Add(Surface::Floor, "Gallery", {-24, Gallery - 0.3f, -12}, {-14, Gallery, 12});
    half.Ramp("Gallery Ramp", {-18, Ground, -20}, {-14, Gallery, -12});
    half.Stairs("Gallery Stairs", {-18, Ground, 20}, {-14, Gallery, 12});

    for (const float z : {-8.0f, 0.0f, 8.0f}) {
        half.Add(Surface::Wall, "Gallery Pillar", {-15, Ground, z - 0.5f}, {-14, Gallery - 0.3f, z + 0.5f});
    }
    half.Add(Surface::Cover, "Parapet South", {-14.3f, Gallery, -12}, {-14, Gallery + 1, -8});
    half.Add(Surface::Cover, "Parapet Bridge South", {-14.3f, Gallery, -5.5f}, {-14, Gallery + 1, -1.5f});
    half.Add(Surface::Cover, "Parapet Bridge North", {-14.3f, Gallery, 1.5f}, {-14, Gallery + 1, 5.5f});
    half.Add(Surface::Cover, "Parapet North", {-14.3f, Gallery, 8}, {-14, Gallery + 1, 12});
    half.Add(Surface::Cover, "Gallery Crates", {-20.5f, Gallery, 1}, {-18, Gallery + 1.2f, 2.5f});
    half.Add(Surface::Cover, "Gallery Container", {-21, Gallery, 7}, {-18, Gallery + 2.4f, 8.5f});
    half.Add(Surface::Cover, "Underpass Crates", {-20.5f, Ground, -3}, {-18, 1.2f, -1.5f});
    half.Add(Surface::Cover, "Underpass Container", {-21, Ground, 5}, {-18.5f, 2.4f, 7});
}

void BuildPerch(PieceList& half) {
    half.Add(Surface::Floor, "Perch", {-24, Ground, -18}, {-18, Perch, -12});
    half.Stairs("Perch Stairs", {-24, Gallery, -6.4f}, {-21, Perch, -12});
    half.Add(Surface::Cover, "Perch Parapet North", {-21, Perch, -12.3f}, {-18, Perch + 0.9f, -12});
    half.Add(Surface::Cover, "Perch Parapet East", {-18.3f, Perch, -18}, {-18, Perch + 0.9f, -12.3f});
}

void BuildBridge(PieceList& half) {
    half.Add(Surface::Bridge, "Bridge", {-14, Gallery - 0.3f, -1.5f}, {0, Gallery, 1.5f});
    half.Add(Surface::Wall, "Bridge Pillar", {-9.2f, Ground, -0.5f}, {-8.2f, Gallery - 0.3f, 0.5f});
    half.Add(Surface::Cover, "Bridge Rail West", {-11, Gallery, -1.5f}, {-5, Gallery + 1, -1.3f});
    half.Add(Surface::Cover, "Bridge Rail East", {5, Gallery, -1.5f}, {11, Gallery + 1, -1.3f});
    half.Add(Surface::Cover, "Bridge Shield", {-2.6f, Gallery, -1.5f}, {-1.8f, Gallery + 1.3f, 0});
}

} // namespace

std::vector<Piece> Pieces() {
    PieceList half;
    BuildGround(half);
    BuildBase(half);
    BuildLanes(half);
    BuildPit(half);
    BuildGallery(half);
    BuildPerch(half);
    BuildBridge(half);

    PieceList map;
    map.Add(Surface::Floor, "Pit Floor", {-8, Bottom, -7}, {8, PitFloor, 7});
    map.Add(Surface::Barrier, "Lid", {-25, 16, -37}, {25, 17, 37});
    map.Append("Alpha", half.Pieces());
    map.Append("Bravo", half.Rotated());
    return map.Pieces();
}

} // namespace content::Arena
