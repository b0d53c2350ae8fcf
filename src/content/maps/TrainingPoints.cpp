#include "content/maps/GameSceneSerializer.h"
#include "content/maps/Training.h"
#include "core/math/QuaternionUtility.h"
#include "inventory/ItemsConst.h"

namespace content::Training {

namespace {

using core::Vector3;
using game::SpawnPointInfo;

const Vector3 Begin(0, 0, 34);
const Vector3 Blade(0.8f, 0, 27);   // in line with the gate, so that players walk on through it
const Vector3 Striker(0, 0, 13.5f); // enemy to fight with the blade
const Vector3 Gun(-5, 0, 10);
const Vector3 Shooter(-22, 0, 10);
const Vector3 RampFoot(-27, 0, 4.8f);
const Vector3 RampHead(-27, Quay, -8.2f);
const Vector3 Boss(-27, Quay, -21.5f);
const Vector3 Aboard(-27, Quay, -34.6f);

constexpr float GateWidth = 4;
constexpr float GateThickness = 0.3f;

/// Returns a gate that fills a doorway.
SpawnPointInfo Gate(const Vector3& foot, const Vector3& lookAt) {
    return SpawnPointInfo(foot + Vector3(0, Door / 2, 0), At(foot, lookAt).Rotation(),
                          {GateWidth, Door, GateThickness});
}

/// Returns arrows along a path through these positions.
Points Arrows(std::initializer_list<Vector3> path) {
    constexpr float Distance = 2.5f;
    Points arrows;
    for (const Vector3* from = path.begin(); from + 1 != path.end(); ++from) {
        const Vector3 to = from[1];
        const auto count = static_cast<int>(from->distance(to) / Distance);
        for (int i = 0; i < count; ++i) {
            const float share = (static_cast<float>(i) + 0.5f) / static_cast<float>(count);
            arrows.emplace_back(from->lerp(to, share), core::QuaternionUtility::LookRotation(to - *from));
        }
    }
    return arrows;
}

} // namespace

game::GameSceneConfigData Record() {
    using game::EPlayerTeam;
    // Two extra waypoints lie between tasks, where every player passes. One is behind the second gate. Without it, the
    // arrow on the screen would point players at a wall while they are next to that gate. The other is at the foot of
    // the ramp, with a view of the enemy above.
    const SpawnPointInfo range = At({-10.5f, 0.8f, 10.6f}, {-22, 0.8f, 10.6f});
    const SpawnPointInfo foot = At({-27, 0.8f, 2.6f}, {-27, 0.8f, 0});
    core::Dictionary<EPlayerTeam, Points> teams;
    // The enemies, in the order in which players meet them. They stay where they appear.
    teams.Add(EPlayerTeam::Alpha, {At(Striker, {0, 0, 23}), At(Shooter, {-8, 0, 10}), At(Boss, RampHead)});
    teams.Add(EPlayerTeam::Bravo, {At(Begin, Blade)});
    return GameSceneSerializer::Collect(
        Name, {SpawnPointsTeamView(teams), SpawnPointsPlayersView({At(Begin, Blade)}),
               PointsOfInterestView({At(Striker, Blade), At(Shooter, Gun), At(Boss, RampHead)}),
               SpawnPointsLootView({SpawnPointInfo(Blade)}, {{inventory::ItemsConst::Katana, 100}}),
               SpawnPointsLootView({SpawnPointInfo(Gun)}, {{inventory::ItemsConst::Fx200, 100}}),
               BlockingBarrierPointView({Gate({0, 0, 23}, Striker), Gate({-8.2f, 0, 10}, Shooter),
                                         Gate({-27, 0, 5}, {-27, 0, 0}), Gate({-27, Quay, -28}, Aboard)}),
               // Where each task takes place, in order
               WaypointsPointView({{false, At(Blade, Striker)},
                                   {false, At(Striker, Gun)},
                                   {false, At(Gun, Shooter)},
                                   {true, SpawnPointInfo(range.Position(), range.Rotation(), {11.0f / 3, 1, 1})},
                                   {false, At(Shooter, RampFoot)},
                                   {true, SpawnPointInfo(foot.Position(), foot.Rotation(), {5.0f / 3, 1, 1})},
                                   {false, At(Boss, Aboard)},
                                   {false, At(Aboard, {-27, Quay, -40})}})});
}

battle::TutorialSigns Signs() {
    using enum battle::EArrowGroup;
    const auto at = [](const Vector3& place) { return Points{SpawnPointInfo(place)}; };
    const auto over = [&](const Vector3& enemy) { return at(enemy + Vector3(0, 2.6f, 0)); };
    return {{{TakeFirstWeapon, at(Blade), Arrows({Begin, Blade})},
             {KillWithMeleeWeapon, over(Striker), Arrows({Blade, Striker})},
             {TakeSecondWeapon, at(Gun), Arrows({Striker, Gun})},
             {ChangeWeapon, over(Shooter), Arrows({Gun, Shooter})},
             {KillBoss, at(RampHead), Arrows({Shooter, RampFoot, RampHead, Boss})},
             {GoAway, at(Aboard), Arrows({Boss, Aboard})}}};
}

} // namespace content::Training
