/*
 * Places the spawns, objectives, sniper positions, loot and bot jumps of the depot. Points are
 * written for one half and turned by 180 degrees for the other. Record() collects them into the
 * map's record, while Links() returns the jumps separately. The coordinates rely on the doors,
 * sills and floors built in Depot.cpp.
 */
#include "content/maps/Depot.h"
#include "content/maps/GameSceneSerializer.h"

namespace content::Depot {

namespace {

using game::EPlayerTeam;
using game::ItemId;

// Repeats the value from Depot.cpp, where it is hidden in an unnamed namespace. Both have to
// change together, or the upper points leave the floor.
constexpr float Upper = 3;

const core::Vector3 Centre(0, 0, 0);
const core::Vector3 UpperCentre(0, Upper, 0);

// The exits of Alpha's dock.
const core::Vector3 WestDoor(-11.7f, 0, -17);
const core::Vector3 MiddleDoor(1.8f, 0, -17);
const core::Vector3 EastDoor(11.7f, 0, -17);

Points AlphaSpawns() {
    return {At({-13.5f, 0, -22.5f}, WestDoor), At({-2, 0, -22.5f}, MiddleDoor), At({13.5f, 0, -22.5f}, EastDoor),
            At({-10.5f, 0, -22.8f}, WestDoor), At({9.5f, 0, -22.8f}, EastDoor), At({-5, 0, -22.8f}, MiddleDoor),
            At({16, 0, -21.5f}, EastDoor)};
}

/// Returns spawn points all over the depot, for free-for-all modes.
Points SoloSpawns() {
    return BothHalves({At({-15.5f, 0, -21}, WestDoor), At({14, 0, -21}, EastDoor), At({6, 0, -13}, {-6, 0, -13}),
                       At({-13.5f, 0, -2.5f}, {-13.5f, 0, -12}), At({-16.5f, 0, 8.5f}, {-9, 0, 8.5f}),
                       At({-16.5f, Upper, -2}, {-9, Upper, -2}), At({-10, Upper, 14}, {-17, Upper, 14}),
                       At({5, Upper, -14.5f}, {-5, Upper, -14.5f})});
}

/// Returns the sniper positions. They are behind the sills, with a view of the hall and the catwalk.
Points AlphaPerches() {
    // Each position is about a metre behind a sill: the first two in the office behind z = -10,
    // the third on the gallery behind x = -8.
    return {At({3, Upper, -11}, UpperCentre), At({-2.8f, Upper, -11}, {-2.8f, Upper, 10}),
            At({-9.2f, Upper, -8.4f}, {8, Upper, 2})};
}

} // namespace

game::GameSceneConfigData Record() {
    // Faces a target other than Centre, because a point that looks at itself has no direction. It
    // is also kept out of BothHalves below, as its turned copy would lie on the same spot.
    const game::SpawnPointInfo centre = At(Centre, {0, 0, 10});
    // Only Alpha's side is given. SymmetricPoints turns it to (-13, 0, 8.2) and names the two A
    // and C, with the centre as B.
    const game::SpawnPointInfo store = At({13, 0, -8.2f}, {13, 0, 0});
    return GameSceneSerializer::Collect(
        Name, {SymmetricPoints(SoloSpawns(), AlphaSpawns(), centre, store),
               SniperPointsView(EPlayerTeam::Alpha, AlphaPerches()),
               SniperPointsView(EPlayerTeam::Bravo, Rotated(AlphaPerches())),
               PointsOfInterestView(BothHalves({store, At({-4.7f, 0, -12.5f}, Centre), At({-13.6f, 0, -4}, Centre),
                                                At({-5.5f, 0, -6}, Centre), At({-10, Upper, 0}, UpperCentre),
                                                At({4.6f, Upper, -12}, UpperCentre), At({-14, Upper, 13.8f}, Centre),
                                                At({2.2f, Upper, -2.2f}, UpperCentre)})),
               PointsOfInterestView({centre}),
               SpawnPointsLootView(BothHalves({At({5, 0, -14}, Centre), At({-16.8f, Upper, 5}, Centre)}),
                                   {{ItemId("Weapon.Liberator"), 60}, {ItemId("Weapon.HeavyRain"), 40}}),
               SpawnPointsLootView(BothHalves({At({-2.2f, Upper, -2}, Centre)}), {{ItemId("Weapon.Spearhead"), 100}})});
}

std::vector<bots::NavLink> Links() {
    // Passes through the gap between the gallery's sills, at z -6.6 to -4.2. The next jump uses
    // the office's gap, at x -6.4 to -4.2.
    return BothHalves({{{-8.9f, Upper, -5.4f}, {-5, 0, -5.4f}},       // off the gallery
                       {{-5.3f, Upper, -10.9f}, {-5.3f, 0, -7.2f}}}); // out of the office
}

} // namespace content::Depot
