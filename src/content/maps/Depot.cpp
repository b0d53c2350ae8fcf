/*
 * Lays out the depot as boxes for one half and gets the other by turning the finished list by 180
 * degrees around the map's centre. The builders add the shell, both floors, the catwalk and the
 * lamps to one shared list, and Pieces() joins that list with its turned copy. A piece at (x, z)
 * therefore also appears at (-x, -z), and some ramps, rails and edges only meet their counterpart
 * once both halves are in place.
 */
#include "content/maps/Depot.h"

#include <cmath>

// Two floors under one roof, seen from above with Alpha's dock at the bottom (-z). Each half is a copy of the other,
// rotated by 180 degrees.
//
//   x -18        -8                      8         18
//     +-----------------------------------------------+ 24
//     |                 Bravo's dock                  |
//     +---   ----+-----   --------   ----+---   ------+ 16
//     | store    |      workshop         | stairs     |    The upper floor is above the stores and workshops.
//     |   (C)    +----   ------   -------+   |        | 10
//     |               |ramp|             |            |    It overlooks the hall,
//     |--  --  --|    |    |   hall      |--  --  --  | 0
//     |          |         (B)  |ramp|   |            |    and a catwalk connects both sides.
//     |    |     +------   -----    -----+    (A)     | -10
//     | stairs   |      workshop         |  store     |
//     +------   -+---   --------   ------+---   ------+ -16
//     |                 Alpha's dock                  |
//     +-----------------------------------------------+ -24

namespace content::Depot {

namespace {

constexpr float Ground = 0;
constexpr float Upper = 3;
constexpr float Ceiling = Upper - 0.3f; // of the ground floor
// HighestHeight in Depot.h is 5.8, which is 0.6 below this. If the roof came down to that height,
// the search for a place to stand would no longer start inside the building.
constexpr float Roof = 6.4f;
constexpr float Sill = 1; // as high as a parapet: players can shoot over it, but not walk over it

void BuildShell(PieceList& half) {
    half.Add(Surface::Floor, "Ground", {-18, -1, -24}, {18, Ground, 0});
    // Runs through both halves, but only on the west side. Its turned copy is the east wall at x
    // 18 to 19, so adding that wall here would double it.
    half.Add(Surface::Wall, "Side Wall", {-19, -1, -25}, {-18, Roof, 25});
    half.Add(Surface::Wall, "Back Wall", {-18, -1, -25}, {18, Roof, -24});

    const float top = Roof + 0.4f;
    half.Add(Surface::Beam, "Dock Roof", {-19, Roof, -25}, {19, top, -20});
    half.Add(Surface::Beam, "Dock Roof West", {-19, Roof, -20}, {-14, top, -17.5f});
    half.Add(Surface::Glass, "Dock Skylight", {-14, Roof, -20}, {-1, top, -17.5f});
    half.Add(Surface::Beam, "Dock Roof East", {-1, Roof, -20}, {19, top, -17.5f});
    half.Add(Surface::Beam, "Workshop Roof", {-19, Roof, -17.5f}, {19, top, -10});
    half.Add(Surface::Beam, "Gallery Roof", {-19, Roof, -10}, {-8, top, 10});
    half.Add(Surface::Beam, "Hall Beam South", {-8, Roof, -10}, {8, top, -8});
    half.Add(Surface::Glass, "Hall Skylight", {-8, Roof, -8}, {8, top, -4});
    half.Add(Surface::Beam, "Hall Beam", {-8, Roof, -4}, {8, top, -2});
    half.Add(Surface::Glass, "Middle Skylight", {-8, Roof, -2}, {8, top, 0});
}

void BuildGroundFloor(PieceList& half) {
    // Axis 0 means a wall along x at the given z, and axis 2 a wall along z at the given x. The
    // last list holds the openings as ranges along the wall. This wall reaches the roof because
    // the upper floor ends at z = -15.8, which leaves the dock open to the top.
    half.Wall("Dock Wall", 0, -16, {-18, 18}, {Ground, Roof}, {{-13, -10.4f}, {0.4f, 3.2f}, {10.4f, 13}});
    half.Wall("Aisle Wall", 2, -8, {-15.8f, 15.8f}, {Ground, Ceiling},
              {{-14.4f, -11.8f}, {-7.4f, -4.8f}, {4.6f, 7.2f}, {11.6f, 14.2f}});
    half.Wall("Workshop Wall", 0, -10, {-7.8f, 7.8f}, {Ground, Ceiling}, {{-6, -3.4f}, {3, 6.2f}});
    half.Wall("Store Wall", 0, 0, {-18, -8.2f}, {Ground, Ceiling}, {{-17, -14.4f}, {-11.4f, -8.8f}});

    half.Stairs("Stairs", {-18, Ground, -14}, {-15.4f, Upper, -6});
    // Ends at z = -1.5 between x 3.4 and 5.6, where this half has no floor. It leads onto the
    // turned copy of the catwalk, which covers x 3.2 to 7.8 and z -1.5 to 1.5.
    half.Ramp("Ramp", {3.4f, Ground, -9}, {5.6f, Upper, -1.5f});

    half.Add(Surface::Cover, "Dock Crates", {-7.5f, Ground, -19.5f}, {-5, 1.2f, -18.3f});
    half.Add(Surface::Cover, "Dock Container", {2, Ground, -20.4f}, {7, 2.4f, -18.6f});
    half.Add(Surface::Cover, "Workshop Bench", {-2.4f, Ground, -13.4f}, {-0.6f, 1.1f, -12.2f});
    half.Add(Surface::Cover, "Hall Crate", {-2.6f, Ground, -7.6f}, {-0.8f, 1.2f, -6.4f});
    half.Add(Surface::Cover, "Hall Locker", {0.6f, Ground, -5.6f}, {1.8f, 2.2f, -4.4f});
    half.Add(Surface::Cover, "Stair Rack", {-12.4f, Ground, -9.8f}, {-11, 2.2f, -6.2f});
    half.Add(Surface::Cover, "Store Crates", {-16, Ground, 4}, {-13.8f, 1.2f, 5.2f});
    half.Add(Surface::Cover, "Store Rack", {-11.4f, Ground, 10.6f}, {-10.2f, 2.2f, 13});
    half.Add(Surface::Cover, "Store Low Crate", {-17, Ground, 11.4f}, {-15, 1.2f, 12.6f});
}

void BuildUpperFloor(PieceList& half) {
    half.Add(Surface::Floor, "Gallery", {-15.4f, Ceiling, -15.8f}, {-7.8f, Upper, 15.8f});
    // Starts at z = -6, where the stairs end. If it were as long as the gallery, it would close
    // the stairwell at x -18 to -15.4.
    half.Add(Surface::Floor, "Gallery West", {-18, Ceiling, -6}, {-15.4f, Upper, 15.8f});
    half.Add(Surface::Floor, "Office", {-7.8f, Ceiling, -15.8f}, {7.8f, Upper, -9.8f});

    half.Wall("Office Wall West", 2, -8, {-15.8f, -9.8f}, {Upper, Roof}, {{-14, -11.4f}});
    half.Wall("Office Wall East", 2, 8, {-15.8f, -9.8f}, {Upper, Roof}, {{-13.6f, -11}});
    half.Wall("Gallery Wall", 0, 8, {-18, -8.2f}, {Upper, Roof}, {{-16.8f, -14.2f}, {-11.6f, -9}});

    half.Add(Surface::Cover, "Stair Rail", {-15.4f, Upper, -15.8f}, {-15.2f, Upper + Sill, -6.6f});
    half.Add(Surface::Cover, "Office Sill West", {-7.8f, Upper, -10}, {-6.4f, Upper + Sill, -9.8f});
    half.Add(Surface::Cover, "Office Sill", {-4.2f, Upper, -10}, {-1.2f, Upper + Sill, -9.8f});
    half.Add(Surface::Wall, "Office Pier", {-1.2f, Upper, -10.2f}, {1.6f, Roof, -9.8f});
    half.Add(Surface::Cover, "Office Sill East", {1.6f, Upper, -10}, {7.8f, Upper + Sill, -9.8f});
    // The gaps between these sills are ways out: bots jump down between z -6.6 and -4.2, and the
    // catwalk joins between -1.5 and 1.5. The jumps in DepotPoints.cpp have fixed coordinates, so
    // they must move along with the gap.
    half.Add(Surface::Cover, "Gallery Sill South", {-8, Upper, -9.8f}, {-7.8f, Upper + Sill, -6.6f});
    half.Add(Surface::Cover, "Gallery Sill Middle", {-8, Upper, -4.2f}, {-7.8f, Upper + Sill, -1.5f});
    half.Add(Surface::Cover, "Gallery Sill North", {-8, Upper, 1.5f}, {-7.8f, Upper + Sill, 5});
    half.Add(Surface::Wall, "Gallery Pier", {-8.2f, Upper, 5}, {-7.8f, Roof, 9.8f});

    half.Add(Surface::Cover, "Office Desk", {-1.6f, Upper, -13.6f}, {0.8f, Upper + 1.1f, -12.6f});
    half.Add(Surface::Cover, "Gallery Crates", {-13, Upper, -4.6f}, {-11.2f, Upper + 1.2f, -3.2f});
    half.Add(Surface::Cover, "Gallery Rack", {-16.6f, Upper, 1}, {-13.6f, Upper + 2.2f, 2.2f});
    half.Add(Surface::Cover, "Gallery Boxes", {-13.4f, Upper, 11.4f}, {-11.6f, Upper + 1.2f, 12.8f});
}

/// Builds the catwalk over the hall, around a shaft with a view of the centre below.
void BuildCatwalk(PieceList& half) {
    constexpr float Edge = 3.2f;
    constexpr float Shaft = 1.2f;
    const float below = Upper - 0.2f;
    half.Add(Surface::Bridge, "Catwalk", {-7.8f, below, -1.5f}, {-Edge, Upper, 1.5f});
    // Together with the next piece and their turned copies, this forms a ring 6.4 wide around an
    // open shaft of 2.4 by 2.4.
    half.Add(Surface::Bridge, "Platform", {-Edge, below, -Edge}, {Edge, Upper, -Shaft});
    half.Add(Surface::Bridge, "Platform Side", {-Edge, below, -Shaft}, {-Shaft, Upper, Shaft});
    half.Add(Surface::Wall, "Pillar West", {-Edge, Ground, -Edge}, {-Edge + 0.5f, below, -Edge + 0.5f});
    half.Add(Surface::Wall, "Pillar East", {Edge - 0.5f, Ground, -Edge}, {Edge, below, -Edge + 0.5f});
    half.Add(Surface::Cover, "Platform Rail", {-Edge, Upper, -Edge}, {0.6f, Upper + Sill, -Edge + 0.2f});
    // Guards only the edge at z = -1.5, because the other half's ramp arrives at the opposite
    // edge, between x -5.6 and -3.4.
    half.Add(Surface::Cover, "Catwalk Rail", {-6.8f, Upper, -1.5f}, {-4, Upper + Sill, -1.3f});
}

/// Hangs rows of lamps below every ceiling.
void HangLamps(PieceList& half) {
    constexpr float Spacing = 6;
    // x takes the values -15, -9, -3, 3, 9 and 15, and z takes -21, -15, -9 and -3. The rows stop
    // before z = 0 because the turned copy supplies the rest; going on would hang two lamps in the
    // same place.
    for (float x = -2.5f * Spacing; x < 18; x += Spacing) {
        for (float z = -3.5f * Spacing; z < 0; z += Spacing) {
            const auto hang = [&](float ceiling) {
                half.Add(Surface::Lamp, "Lamp", {x - 0.12f, ceiling - 0.06f, z - 0.7f}, {x + 0.12f, ceiling, z + 0.7f});
            };
            hang(Roof);
            // The upper floor spans the full width above the workshop, but only the galleries
            // beside the hall. So (-9, -9) gets a lamp at the roof and one at 2.7, while (-3, -9)
            // in the hall and the dock's row at z = -21 get only the one at the roof.
            const bool isBelowFloor = z > -20 && (std::abs(x) > 8 || z < -10);
            // The stairwell has no ceiling, so a lower lamp at (-15, -9) would float above the
            // steps.
            const bool isOverStairs = x < -14 && z < -6;
            if (isBelowFloor && !isOverStairs) {
                hang(Ceiling);
            }
        }
    }
}

} // namespace

std::vector<Piece> Pieces() {
    PieceList half;
    BuildShell(half);
    BuildGroundFloor(half);
    BuildUpperFloor(half);
    BuildCatwalk(half);
    HangLamps(half);

    PieceList map;
    map.Append("Alpha", half.Pieces());
    map.Append("Bravo", half.Rotated());
    return map.Pieces();
}

} // namespace content::Depot
