#include "content/maps/Training.h"

#include <cmath>

// The route through a harbour, seen from above. It starts at the top, and the ship at its end is visible from the first
// step. Gates (1 to 4) block the route until a task is done.
//
//   x -33      -24           -8         8
//                             +---------+ 37
//                             |  start  |
//                             |  boat   |
//                             |  shed / |    / a blade
//     +-----------------------+----1----+ 23
//     |     range             |  yard x |    x an enemy to fight with the blade
//     |        x              2 /       |    / a gun
//     +----3----+-------------+---------+ 5
//          |ramp|
//          |    |        harbour
//     +----+    +--+ -8
//     |    quay    |    4.8 metres above the yard
//     |      x     |
//     +-----4------+ -28
//     +----| |-----+ -31
//   =======   ============= -34
//           ship

namespace content::Training {

namespace {

constexpr float Ground = 0;
constexpr float Bottom = -4;
constexpr float Rail = 1.05f; // players can see and shoot over it, but not walk over it
constexpr float Sky = 14;     // top of the invisible barriers that keep players in

/// Adds a rail that players can see over but not cross.
void AddRail(PieceList& map, const std::string& name, const core::Vector3& from, const core::Vector3& to) {
    map.Add(Surface::Cover, name, from, {to.x(), from.y() + Rail, to.z()});
    map.Add(Surface::Barrier, name + " Air", {from.x(), from.y() + Rail, from.z()}, {to.x(), Sky, to.z()});
}

void BuildShed(PieceList& map) {
    constexpr float Roof = 6;
    constexpr float Front = 2.9f; // top of the front wall; the ship is visible above it and through its windows
    constexpr float Sill = 0.9f;
    map.Add(Surface::Floor, "Shed Floor", {-8.4f, Bottom, 23}, {8.4f, Ground, 37.4f});
    map.Wall("Shed Front", 0, 23, {-2.4f, 2.4f}, {Ground, Front}, {{-2, 2}});
    for (const float x : {-5.8f, 2.4f}) {
        const std::string side = x < 0 ? "West" : "East";
        const float end = x + 3.4f;
        map.Add(Surface::Wall, "Shed Sill " + side, {x, Ground, 22.8f}, {end, Sill, 23.2f});
        map.Add(Surface::Glass, "Shed Window " + side, {x, Sill, 22.95f}, {end, Door, 23.05f});
        map.Add(Surface::Beam, "Shed Beam " + side, {x, Door, 22.8f}, {end, Front, 23.2f});
    }
    map.Add(Surface::Wall, "Shed Corner West", {-8.4f, Ground, 22.8f}, {-5.8f, Front, 23.2f});
    map.Add(Surface::Wall, "Shed Corner East", {5.8f, Ground, 22.8f}, {8.4f, Front, 23.2f});
    map.Add(Surface::Barrier, "Shed Front Air", {-6.4f, Front, 22.8f}, {6.4f, Roof, 23.2f});
    map.Wall("Shed West Wall", 2, -6.2f, {23.2f, 37}, {Ground, Roof}, {});
    map.Wall("Shed East Wall", 2, 6.2f, {23.2f, 37}, {Ground, Roof}, {});
    map.Wall("Shed Back Wall", 0, 37.2f, {-6.4f, 6.4f}, {Ground, Roof}, {});

    const float top = Roof + 0.3f;
    map.Add(Surface::Beam, "Shed Roof West", {-7, Roof, 22}, {-1.4f, top, 38});
    map.Add(Surface::Beam, "Shed Roof East", {1.4f, Roof, 22}, {7, top, 38});
    map.Add(Surface::Beam, "Shed Roof Front", {-1.4f, Roof, 22}, {1.4f, top, 29});
    map.Add(Surface::Glass, "Shed Skylight", {-1.4f, Roof, 29}, {1.4f, top, 36});
    map.Add(Surface::Beam, "Shed Roof Back", {-1.4f, Roof, 36}, {1.4f, top, 38});

    map.Add(Surface::Cover, "Shed Bench", {-6, Ground, 29}, {-4.9f, 1.1f, 33});
    map.Add(Surface::Cover, "Shed Rack", {4.9f, Ground, 29}, {6, 2.2f, 33});
}

void BuildYard(PieceList& map) {
    map.Add(Surface::Floor, "Yard Floor", {-8.4f, Bottom, 4.8f}, {8.4f, Ground, 23});
    map.Wall("Yard East Wall", 2, 8.2f, {4.8f, 22.8f}, {Ground, 4}, {});
    map.Wall("Yard West Wall", 2, -8.2f, {4.8f, 22.8f}, {Ground, 3.4f}, {{8, 12}});
    AddRail(map, "Yard Rail", {-8, Ground, 4.8f}, {8, Ground, 5.2f});

    map.Add(Surface::Cover, "Yard Container", {5.6f, Ground, 9}, {8, 2.6f, 15});
    map.Add(Surface::Cover, "Yard Sacks", {-8, Ground, 18.4f}, {-6.4f, 1.2f, 21});
    map.Add(Surface::Cover, "Yard Barrels", {6.2f, Ground, 18.4f}, {8, 1.1f, 20.4f});
}

void BuildRange(PieceList& map) {
    map.Add(Surface::Floor, "Range Floor", {-33.4f, Bottom, 4.8f}, {-8.4f, Ground, 16.4f});
    map.Wall("Range North Wall", 0, 16.2f, {-33.4f, -8.4f}, {Ground, 4.4f}, {});
    map.Wall("Range West Wall", 2, -33.2f, {5.2f, 16}, {Ground, 4.4f}, {});
    map.Wall("Range South Wall", 0, 5, {-33.4f, -20}, {Ground, 3.4f}, {{-29, -25}});
    AddRail(map, "Range Rail", {-20, Ground, 4.8f}, {-8.4f, Ground, 5.2f});

    map.Add(Surface::Cover, "Range Bench", {-14, Ground, 12.8f}, {-13, 1.1f, 16});
    map.Add(Surface::Cover, "Range Crates", {-14.2f, Ground, 5.2f}, {-13, 1.2f, 7.6f});
    map.Add(Surface::Cover, "Range Container", {-33, Ground, 13.6f}, {-27, 2.6f, 16});
}

void BuildRamp(PieceList& map) {
    constexpr float Low = 4.8f, High = -8.2f;
    constexpr int Steps = 5;
    map.Ramp("Ramp", {-29.5f, Ground, Low}, {-24.5f, Quay, High});
    map.Add(Surface::Wall, "Ramp House", {-33.4f, Bottom, High}, {-29.5f, Quay + 2.6f, Low});
    for (int i = 0; i < Steps; ++i) {
        const auto at = [](int step) { return std::lerp(Low, High, static_cast<float>(step) / Steps); };
        const float top = Quay * static_cast<float>(i + 1) / Steps + Rail;
        const std::string name = "Ramp Side " + std::to_string(i + 1);
        map.Add(Surface::Wall, name, {-24.5f, Bottom, at(i + 1)}, {-24.1f, top, at(i)});
        map.Add(Surface::Barrier, name + " Air", {-24.5f, top, at(i + 1)}, {-24.1f, Sky, at(i)});
    }
}

void BuildQuay(PieceList& map) {
    constexpr float Fence = -28, Edge = -31.4f;
    constexpr float Top = Quay + 2.6f; // top of the containers
    map.Add(Surface::Floor, "Quay", {-33.4f, Bottom, Edge}, {-20.6f, Quay, -8.2f});
    map.Wall("Quay West Wall", 2, -33.2f, {Edge, -8.2f}, {Quay, Quay + 4}, {});
    AddRail(map, "Quay Rail", {-21, Quay, Edge}, {-20.6f, Quay, -8.2f});
    map.Add(Surface::Cover, "Quay West Container", {-33, Quay, -14.2f}, {-29.5f, Top, -8.2f});
    map.Add(Surface::Cover, "Quay East Container", {-24.5f, Quay, -14.2f}, {-21, Top, -8.2f});
    map.Add(Surface::Cover, "Quay Long Container", {-23.4f, Quay, -20.4f}, {-21, Top, -14.4f});

    AddRail(map, "Quay West Fence", {-33, Quay, Fence - 0.2f}, {-29.4f, Quay, Fence + 0.2f});
    AddRail(map, "Quay East Fence", {-24.6f, Quay, Fence - 0.2f}, {-21, Quay, Fence + 0.2f});
    map.Wall("Quay Gate", 0, Fence, {-29.4f, -24.6f}, {Quay, Quay + 3}, {{-29, -25}});
    AddRail(map, "Landing West Rail", {-33, Quay, Edge}, {-29, Quay, Edge + 0.4f});
    AddRail(map, "Landing East Rail", {-25, Quay, Edge}, {-21, Quay, Edge + 0.4f});
}

void BuildShip(PieceList& map) {
    constexpr float Side = -34, House = -37.6f;
    map.Add(Surface::Bridge, "Gangway", {-29, Quay - 0.25f, Side}, {-25, Quay, -31.4f});
    AddRail(map, "Gangway West Rail", {-29, Quay, Side}, {-28.8f, Quay, -31.4f});
    AddRail(map, "Gangway East Rail", {-25.2f, Quay, Side}, {-25, Quay, -31.4f});

    map.Add(Surface::Floor, "Deck", {-36, Quay - 0.4f, House}, {-18, Quay, Side});
    AddRail(map, "Deck West Rail", {-36, Quay, Side - 0.2f}, {-29, Quay, Side});
    AddRail(map, "Deck East Rail", {-25, Quay, Side - 0.2f}, {-18, Quay, Side});
    AddRail(map, "Deck Stern Rail", {-36, Quay, House}, {-35.8f, Quay, Side - 0.2f});
    AddRail(map, "Deck Bow Rail", {-18.2f, Quay, House}, {-18, Quay, Side - 0.2f});
    map.Add(Surface::Wall, "Deck House", {-36, Quay - 0.4f, House - 0.4f}, {-18, Quay + 3.5f, House});
}

} // namespace

std::vector<Piece> Pieces() {
    PieceList map;
    BuildShed(map);
    BuildYard(map);
    BuildRange(map);
    BuildRamp(map);
    BuildQuay(map);
    BuildShip(map);
    map.Add(Surface::Water, "Harbour", {-120, Bottom, -130}, {100, WaterLevel, 90});
    return map.Pieces();
}

} // namespace content::Training
