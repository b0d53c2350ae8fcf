#include "content/maps/Arena.h"
#include "content/maps/GameSceneSerializer.h"

namespace content::Arena {

namespace {

using game::EPlayerTeam;
using game::ItemId;
using game::SpawnPointInfo;

constexpr float Pit = -1.2f;

// The exits of Alpha's base, between its walls.
const core::Vector3 WestExit(-21.5f, 0, -25);
const core::Vector3 MiddleWestExit(-7.5f, 0, -25);
const core::Vector3 MiddleEastExit(7.5f, 0, -25);
const core::Vector3 Centre(0, 0, 0);

/// Returns points deep inside the base. Players face an exit, and enemies can't see them through it.
Points AlphaSpawns() {
    return {At({-7.5f, 0, -33.5f}, MiddleWestExit), At({9.5f, 0, -33}, MiddleEastExit),
            At({-5.5f, 0, -31.5f}, MiddleWestExit), At({11.5f, 0, -31.5f}, MiddleEastExit),
            At({-3.5f, 0, -33.5f}, MiddleWestExit), At({13.5f, 0, -33.5f}, MiddleEastExit),
            At({-1.5f, 0, -34.5f}, MiddleWestExit)};
}

/// Returns spawn points all over the map, for free-for-all modes.
Points SoloSpawns() {
    return BothHalves({At({-16, 0, -31}, WestExit), At({13, 0, -24}, Centre), At({-22, 3, -3}, {0, 3, 0}),
                       At({-22, 0, 1}, Centre), At({22, 0, -14}, {20, 0, 0}), At({-11, 0, -4}, {-11, 0, 20})});
}

Points AlphaPerches() {
    return {At({-19.5f, 5, -13.2f}, {0, 0, 14}), At({-19.2f, 5, -16}, {6, 0, 0}), At({-15.2f, 3, 10}, {4, 0, 18})};
}

} // namespace

game::GameSceneConfigData Record() {
    const SpawnPointInfo centre = At({0, Pit, 0}, {0, Pit, 10});
    const SpawnPointInfo capture = At({-7, 0, -18}, {-7, 0, 0}); // not rotated, like the paint around it
    return GameSceneSerializer::Collect(
        Name, {SymmetricPoints(SoloSpawns(), AlphaSpawns(), centre, capture),
               SniperPointsView(EPlayerTeam::None, BothHalves({At({-4, 3, 0.8f}, {-10, 0, 20})})),
               SniperPointsView(EPlayerTeam::Alpha, AlphaPerches()),
               SniperPointsView(EPlayerTeam::Bravo, Rotated(AlphaPerches())),
               PointsOfInterestView(
                   BothHalves({At({-7, 0, -18}, Centre), At({6, 0, -18.5f}, Centre), At({-16, 3, 0}, Centre),
                               At({-22, 0, 0}, Centre), At({-20, 5, -15}, Centre), At({3, Pit, -2.5f}, Centre),
                               At({7, 0, -9.5f}, Centre), At({-10, 3, 0}, {0, 3, 0})})),
               PointsOfInterestView({centre}),
               SpawnPointsLootView(BothHalves({At({-16, 3, -6.5f}, Centre), At({6, 0, -18.5f}, Centre)}),
                                   {{ItemId("Weapon.Liberator"), 60}, {ItemId("Weapon.HeavyRain"), 40}}),
               SpawnPointsLootView(BothHalves({At({-22, 5, -16}, Centre)}), {{ItemId("Weapon.Spearhead"), 100}})});
}

std::vector<bots::NavLink> Links() {
    return BothHalves({{{0.2f, 0, -18.5f}, {5.9f, 0, -18.5f}},  // over the pool, onto the plank
                       {{11.8f, 0, -18.5f}, {6.1f, 0, -18.5f}}, // onto the plank from the other side
                       {{-15, 3, -6.2f}, {-11, 0, -6.2f}},      // off the gallery
                       {{-15, 3, 6.7f}, {-11, 0, 6.7f}}});
}

match::AirplaneSettings Flight() {
    return {.ApproachTime = 4.5f,
            .DropTime = 9,
            .Center = {0, 0, 2},
            .Height = 46,
            .Approach = 18,
            .DropZone = 22,
            .SelectionRadius = 22,
            .LateDrop = 11, // metres that late jumpers are moved back, because they glide this far without steering
            .Room = {23, 13, 35}, // slightly smaller than the space between the walls and below the ceiling
            .Airport = At({-3, 49, 64}, {-3, 0, 0})};
}

} // namespace content::Arena
