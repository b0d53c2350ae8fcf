/*
 * Tests how a server judges shots around cover. A Standoff runs a match and searches the map at
 * random for places where a player and an enemy can't see each other. PrintCheats then sends
 * attacks from a displaced point straight to the server and adds up the damage, while PrintPeeks
 * plays with keys and mouse and compares the hits seen on the player's screen with those on the
 * server. Both rely on the Standoff to keep everyone alive, the magazines full and the other
 * players away. PrintCover runs the two tests on two maps.
 */
#include "app/handling/HitLog.h"
#include "app/handling/Range.h"
#include "app/handling/Trials.h"
#include "bots/AiController.h"
#include "bots/navigation/MapNavMesh.h"
#include "core/math/Angles.h"
#include "core/random/RandomProvider.h"
#include "inventory/items/ItemDatabases.h"
#include "match/DebugCommandHandler.h"
#include "physics/queries/IPhysAPI.h"
#include "physics/queries/LayerMasks.h"
#include "players/signals/PlayerSignalBus.h"
#include "weapons/Aiming.h"
#include "weapons/WeaponsSettings.h"

#include <cmath>
#include <cstdio>

namespace app {

namespace {

using core::Vector3;
using core::QuaternionUtility::LookRotation;
using core::QuaternionUtility::Rotate;
using platform::Key;

const Vector3 ChestHeight(0, 1.25f, 0);

// Leaves out the height, so the result is level and has a length of 1. The two points must differ
// horizontally, or there is no direction to return.
Vector3 DirectionTo(const Vector3& from, const Vector3& to) {
    return Vector3(to.x() - from.x(), 0, to.z() - from.z()).normalized();
}

/// Returns the line from a player's eyes to another player's chest.
core::Ray LineTo(const Vector3& feet, const Vector3& other) {
    // The camera's offset belongs to a body that faces its target, so it has to be turned before
    // it's added. The line then starts at the eyes and may slope, unlike the turn.
    const core::Quaternion turn = LookRotation(DirectionTo(feet, other));
    const Vector3 eyes = feet + Rotate(turn, players::BodySettings().CameraOffset);
    return {eyes, (other + ChestHeight - eyes).normalized()};
}

/// A player and an enemy in a match on a server, on two sides of the map's cover. All others are out of the way.
class Standoff : public OnlineMatchup {
public:
    Standoff(game::EScene scene, int32_t framesPerSecond, double pingSeconds)
        : OnlineMatchup(game::EGameMode::SoloDeathmatch, {{.delaySeconds = pingSeconds / 2, .jitterSeconds = 0.002}},
                        true, 1.003 / framesPerSecond, scene) {
        // With the bots' control and the timer switched off, the enemy is meant to stay where it's
        // placed, and a long series of tests isn't cut short by the clock.
        judge.Get<bots::IAiController>().SetLocalIsEnabled(false);
        match::DebugCommandHandler(judge).Do(match::SetTimerStateCommand{false});
        // The player's match and the server's each have their own settings. Changing one alone
        // would leave them with different rules for the same shot.
        for (core::Container* each : {&judge, &player.Match()}) {
            each->Get<weapons::WeaponsSettings>().AccuracyEnabled = false; // otherwise, chance would decide
        }
        // Repeated in each step, because damage, gravity and shots would undo it. The others are
        // lifted to a height of 60 again and again, as they would otherwise fall back into the
        // match.
        onStep = [this] {
            for (const core::EntityId id : Server().Players()) {
                judge.Get<players::ICharacterController>().SetHealth(id, 1000);
                if (id != player.self && id != enemy) {
                    Place(id, {0, 60, 0}, 0);
                }
            }
            for (core::Container* each : {&judge, &player.Match()}) {
                const auto& gun = each->Get<core::EntitiesContext>().Get<weapons::Weapon>(player.self)->WeaponInstance;
                // The player may have no weapon instance on one of the sides for a moment, for
                // example before the match has settled.
                if (gun) {
                    gun->MagazineAmount = gun->MagazineMax;
                }
            }
        };
        player.game.Host().Input().CaptureMouse(true);
        Play(1);
    }

    /// Hides the player and the enemy from each other. The player is this far from a place where they would see each
    /// other. Returns the direction to that place.
    Vector3 HideAtCorner(float metres) {
        constexpr float Farthest = 2; // metres from the player to the end of the cover
        constexpr float Step = 0.05f;
        const bots::NavMesh& ground = *judge.Get<bots::MapNavMesh>().Find();
        for (;;) {
            const auto [start, target] = FindHidden();
            // The cross product with a vector that points up or down gives a level direction to
            // one side or the other. Looking along (0, 0, 1), up leads to (-1, 0, 0) and down to
            // (1, 0, 0).
            const Vector3 side = DirectionTo(start, target).cross({0, random.Next(2) == 0 ? 1.0f : -1.0f, 0});
            float free = Step;
            // Moves sideways in steps of 5 cm until the two would see each other. Reaching two
            // metres means that there's no corner nearby, and the search starts again with new
            // places.
            while (free < Farthest && AreHidden(start + side * free, target)) {
                free += Step;
            }
            // If the enemy comes into view after 1.2 metres and the player should be 0.3 metres
            // away, they stand at 0.9. The end lies at 2.2, a metre beyond the corner, to leave
            // room for stepping out.
            const Vector3 stand = start + side * (free - metres);
            const Vector3 end = start + side * (free + 1);
            // The ground must lead to within 10 cm of the end. The place to stand is checked again
            // because it can lie on the far side of the start, where the loop never looked: 0.05 -
            // 0.4 is negative.
            if (free < Farthest && ground.Walk(stand, end).distance(end) < 2 * Step && AreHidden(stand, target)) {
                PlaceBoth(stand, target);
                return side;
            }
        }
    }

    /// Hides the player and the enemy from each other, behind cover of any kind. Returns the smallest offset from the
    /// player's eyes at which a third-person camera would see the enemy.
    core::Vector2 HideFromView() {
        // Metres. From closer to the end of their cover, a player could be there a moment later.
        constexpr float Nearest = 0.3f;
        // Keeps searching until it finds a suitable place, so it wouldn't return on a map that has
        // none.
        for (;;) {
            const auto [stand, target] = FindHidden();
            const auto offset = FindView(stand, target);
            if (offset && offset->Length() > Nearest) {
                PlaceBoth(stand, target);
                return *offset;
            }
        }
    }

    /// Turns the player's view to the enemy.
    void Aim() {
        // The view is turned from the real position of the camera, which differs from the eyes in
        // third person. TurnView works through the game's input, as a mouse would.
        const auto& aiming = player.Match().Get<weapons::IPlayerAimingController>();
        const players::Body& body = *player.Match().Get<core::EntitiesContext>().Get<players::Body>(player.self);
        const Vector3 eyes = aiming.GetCameraLookRay(player.self, body).Origin;
        TurnView(player.game, TurnTo(Feet(enemy) + ChestHeight - eyes, body.Look));
    }

    const Vector3& Feet(core::EntityId id) { return There<physics::PhysTransform>(id).Position(); }
    bool IsFree(const Vector3& from, const Vector3& to) const {
        // Asks for the map's layers alone, so other players don't block the line.
        return !judge.Get<physics::IPhysAPI>().Linecast(from, to, physics::LayerMasks::Map());
    }
    /// Returns a part of a player that can be seen from this point.
    std::optional<Vector3> FindVisible(const Vector3& from, const Vector3& feet) const {
        const Vector3 side = DirectionTo(from, feet).cross({0, 1, 0});
        // Tries up to 49 points: seven heights, the chest first, and seven places across the body,
        // from the middle outwards. A player counts as hidden if the lines to all of them are
        // blocked.
        for (const float height : {1.1f, 1.4f, 1.7f, 1.9f, 0.7f, 0.3f, 0.05f}) {
            // The body is narrower at the head. At a height of 1.7, a share of 0.8 is 0.2 metres
            // to the side.
            const float radius = height > 1.5f ? 0.25f : 0.34f;
            for (const float share : {0.0f, -0.5f, 0.5f, -0.8f, 0.8f, -1.0f, 1.0f}) {
                const Vector3 part = feet + Vector3(0, height, 0) + side * (share * radius);
                if (IsFree(from, part)) {
                    return part;
                }
            }
        }
        return {};
    }

    OnlinePlayer& player = *players.front();
    core::Container& judge = Server().Container(); // the server's match
    // The constructor gives a link to one player, who is the first in players. The enemy is the
    // last on the server's list.
    const core::EntityId enemy = Server().Players().back();
    // A fixed seed gives the same sequence of random numbers in each run, which keeps results
    // comparable.
    core::RandomProvider random{1};

private:
    void Place(core::EntityId id, const Vector3& feet, float yaw) {
        // Starts slightly above the ground, so the body settles onto it instead of beginning
        // inside it. The yaw is in degrees.
        judge.Get<players::IPlayersSpawner>().PlacePlayerToPosition(
            id, feet + Vector3(0, 0.05f, 0), core::QuaternionUtility::RotationAxisDeg({0, 1, 0}, yaw));
    }
    void PlaceBoth(const Vector3& stand, const Vector3& target) {
        const Vector3 ahead = DirectionTo(stand, target);
        // A yaw of 0 looks along the z axis, so x comes first: a direction of (1, 0, 0) gives 90
        // degrees. The enemy gets the opposite yaw and faces the player.
        const float yaw = std::atan2(ahead.x(), ahead.z()) * core::DegreesPerRadian;
        Place(player.self, stand, yaw);
        Place(enemy, target, yaw + 180);
        // The second of play lets the new places arrive and the view turn to the enemy. The hook
        // stays in place afterwards, until a caller sets its own.
        player.onFrame = [this] { Aim(); };
        Play(1);
    }

    bool AreHidden(const Vector3& one, const Vector3& other) const {
        const players::BodySettings body;
        // Checks the muzzle as well as the camera, since the two are at different places and one
        // may look past an edge that blocks the other. Both players are checked, because a line
        // that is blocked one way can have a free counterpart from the other's eyes.
        const auto sees = [&](const Vector3& from, const Vector3& to) {
            const core::Quaternion turn = LookRotation(DirectionTo(from, to));
            return FindVisible(from + Rotate(turn, body.CameraOffset), to) ||
                   FindVisible(from + Rotate(turn, body.PlayerMuzzlePosition), to);
        };
        return !sees(one, other) && !sees(other, one);
    }
    /// Returns two places on the ground. Players there can't see any part of each other.
    std::pair<Vector3, Vector3> FindHidden() {
        const bots::NavMesh& ground = *judge.Get<bots::MapNavMesh>().Find();
        for (;;) {
            const Vector3 one = ground.RandomPointNear({0, 0, 0}, 60, random);
            const Vector3 other = ground.RandomPointNear(one, 25, random);
            // More than five metres apart, so that a direction exists and the offsets stay small
            // compared to the distance.
            if (one.distance(other) > 5 && AreHidden(one, other)) {
                return {one, other};
            }
        }
    }
    std::optional<core::Vector2> FindView(const Vector3& stand, const Vector3& target) const {
        constexpr float Farthest = 1.27f; // metres that a client can send
        constexpr int Steps = 12;
        const core::Ray line = LineTo(stand, target);
        std::optional<core::Vector2> best;
        // Tries a grid of 25 by 25 offsets, about 0.106 metres apart, across the line of sight.
        // The limit applies to each axis, so a corner of the grid is about 1.8 metres away.
        for (int x = -Steps; x <= Steps; ++x) {
            for (int y = -Steps; y <= Steps; ++y) {
                const core::Vector2 offset =
                    core::Vector2{static_cast<float>(x), static_cast<float>(y)} * (Farthest / Steps);
                const Vector3 view = line.Origin + Rotate(LookRotation(line.Direction), {offset.x, offset.y, 0});
                // Compares the lengths first, which saves the line casts for offsets that couldn't
                // win. The way from the eyes to the view must be free too, as a camera can't pass
                // through a wall.
                if ((!best || offset.Length() < best->Length()) && IsFree(line.Origin, view) &&
                    FindVisible(view, target)) {
                    best = offset;
                }
            }
        }
        return best;
    }
};

/// Fires from this offset to the player's eyes for two seconds, as a modified client can. Returns whether the enemy
/// would have died.
bool Cheat(Standoff& standoff, core::Vector2 offset, bool claimsThirdPerson) {
    // The Standoff resets the enemy's health to 1000 in each step, so nobody actually dies. The
    // damage is added up and compared to this value instead.
    constexpr float Health = 100;
    constexpr double Seconds = 2;
    const core::EntityId self = standoff.player.self;
    core::Container& client = standoff.player.Match();
    const Vector3 target = standoff.Feet(standoff.enemy);
    const core::Ray line = LineTo(standoff.Feet(self), target);
    const Vector3 start = line.Origin + Rotate(LookRotation(line.Direction), {offset.x, offset.y, 0});
    // Needs an offset from HideFromView for the present places, as the result of FindVisible is
    // used without a check.
    const core::Ray ray{start, (*standoff.FindVisible(start, target) - start).normalized()};
    // Either states the offset that the shots will really have, or 0, which leaves them without an
    // explanation. The 0.2 seconds that follow let the command arrive before the first attack.
    client.Get<players::IPlayerInputHandler>().SetInputCommand(self, players::EInputCommand::SetViewOffset,
                                                               claimsThirdPerson ? players::PackViewOffset(offset) : 0);
    standoff.Play(0.2);
    float damage = 0;
    // Declared after damage, and so destroyed before it, because the subscription's callback
    // writes to damage.
    core::Lifetime lifetime;
    standoff.judge.Get<players::IPlayerBusSubscriber>().Subscribe<players::PlayerDamageSignal>(
        lifetime, [&](const players::PlayerDamageSignal& signal) {
            damage += signal.Damage.Dealer == self && signal.TargetId == standoff.enemy ? signal.Damage.Amount : 0;
        });
    standoff.player.onFrame = [&] {
        // Asks for the attack after the last one that was counted. While the count is 4, each
        // frame sends 5 again; a missing count is taken as 0.
        const int32_t attacks = standoff.There<weapons::Weapon>(self).AttackCount.value_or(0);
        const net::PlayerInputDto attack{.InputCommand = static_cast<int32_t>(players::EInputCommand::Attack),
                                         .InputCommandArg = attacks + 1};
        // Goes past the player's own weapon logic, straight to the network service, with a made-up
        // aim and the server's present time as the time seen.
        client.Get<net::IGameNetworkService>().SendPlayerInput(
            client.Get<core::ITimeStampProvider>().TimeStamp(), self, attack,
            net::PlayerClientDataDto{.Aim = net::ProtocolExtensions::ToDto(ray),
                                     .SeenTime = standoff.judge.Get<core::ITimeStampProvider>().TimeStamp()});
    };
    standoff.Play(Seconds);
    // The hook refers to local variables, so it must be replaced before the function returns.
    standoff.player.onFrame = [] {};
    standoff.Play(0.3); // until the last shots have arrived
    return damage >= Health;
}

/// Steps out of cover several times and back behind it, and shoots as long as the enemy is in the crosshair.
void Peek(Standoff& standoff, const Vector3& side, bool usesSights) {
    constexpr int Peeks = 3;
    platform::Input& input = standoff.player.game.Host().Input();
    core::Container& client = standoff.player.Match();
    const players::Body& body = *client.Get<core::EntitiesContext>().Get<players::Body>(standoff.player.self);
    // A positive product with the body's right-hand direction means that the corner is on the
    // right. The key D then leads out and A back, otherwise the other way round.
    const bool isRight = side.dot(Rotate(players::GetLookRotation(body), {1, 0, 0})) > 0;
    for (int peek = 0; peek < Peeks; ++peek) {
        const double out = 0.3 + 0.35 * standoff.random.Value();
        const bool jumps = standoff.random.Next(4) == 0;
        double passed = 0;
        double secondsToShoot = 0;
        standoff.player.onFrame = [&] {
            standoff.Aim();
            // With out at 0.5, the player walks out until 0.5 seconds, back until 1.0, and then
            // stands still for the remaining 0.3. A jump is pressed in the first frame only.
            input.SetKey(isRight ? Key::D : Key::A, passed < out);
            input.SetKey(isRight ? Key::A : Key::D, passed >= out && passed < 2 * out);
            input.SetKey(Key::Space, jumps && passed == 0);
            input.SetKey(Key::MouseRight, usesSights);
            physics::RaycastHitResult hit;
            // The ray leaves out the player's own colliders, which it might otherwise hit first,
            // and ends after 60 metres.
            const bool isOnTarget =
                client.Get<physics::IPhysAPI>().Raycast(body.Aim.Origin, body.Aim.Direction, hit, 60,
                                                        physics::LayerMasks::Aimable(), false, body.HitColliders) &&
                hit.collider->GetId() == standoff.enemy;
            // Holds the trigger for another 0.3 seconds after the enemy was last in the crosshair,
            // so some shots are fired just as cover returns.
            secondsToShoot = isOnTarget ? 0.3 : secondsToShoot - standoff.player.frameSeconds;
            input.SetKey(Key::MouseLeft, secondsToShoot > 0);
            passed += standoff.player.frameSeconds;
        };
        standoff.Play(2 * out + 0.3);
    }
    standoff.player.onFrame = [] {};
    input.ReleaseAll();
    standoff.Play(0.5); // until the last shots have arrived
}

void PrintCheats(game::EScene scene, int32_t count) {
    Standoff standoff(scene, 60, 0.05);
    int kills[2] = {};
    for (int32_t place = 0; place < count; ++place) {
        const core::Vector2 offset = standoff.HideFromView();
        for (const bool claimsThirdPerson : {false, true}) {
            // Uses the flag as an index: kills[0] counts shots without a claimed view, kills[1]
            // those with one. Both are fired from the same place.
            kills[claimsThirdPerson] += Cheat(standoff, offset, claimsThirdPerson);
        }
    }
    std::printf("  a modified client kills %d of %d from behind cover, and %d with a false third-person view\n",
                kills[0], count, kills[1]);
}

void PrintPeeks(game::EScene scene, int32_t count, int32_t framesPerSecond, double pingSeconds) {
    for (const bool isThirdPerson : {false, true}) {
        Standoff standoff(scene, framesPerSecond, pingSeconds);
        // Both logs follow the same player, one in the player's own match and one in the server's.
        // They exist before the first shot, so neither misses any.
        const HitLog here(standoff.player.Match(), standoff.player.self);
        const HitLog there(standoff.judge, standoff.player.self);
        std::vector<inventory::ItemId> guns;
        for (const inventory::WeaponItem& weapon : standoff.judge.Get<inventory::InventoryDatabase>().Weapons) {
            if (weapon.Type != inventory::EWeaponType::Melee && weapon.Type != inventory::EWeaponType::Fists) {
                guns.push_back(weapon.ParentId);
            }
        }
        if (isThirdPerson) {
            // Holds the key for 0.1 seconds and lets go, as in a tap, to change the camera once
            // for the whole series.
            standoff.player.game.Host().Input().SetKey(Key::V, true);
            standoff.Play(0.1);
            standoff.player.game.Host().Input().SetKey(Key::V, false);
        }
        for (int32_t place = 0; place < count; ++place) {
            // Goes through the guns in turn: with five of them, place 7 gets the one at index 2.
            // The server gives the order to change.
            match::DebugCommandHandler(standoff.judge)
                .Do(match::ChangeWeaponCommand{standoff.player.self, guns[static_cast<size_t>(place) % guns.size()]});
            const Vector3 side = standoff.HideAtCorner(0.1f + 0.3f * standoff.random.Value());
            // The sights are used at places 0, 3, 6 and so on.
            Peek(standoff, side, place % 3 == 0);
        }
        std::printf("  %d of %d hits count for people who shoot round corners in %s person\n", here.CountIn(there),
                    here.CountIn(here), isThirdPerson ? "third" : "first");
    }
}

} // namespace

void PrintCover(int32_t count, int32_t framesPerSecond, double pingSeconds) {
    for (const auto& [map, scene] :
         {std::pair{"Arena", game::EScene::DeathmatchDay}, {"Depot", game::EScene::DeathmatchGF01}}) {
        std::printf("%s\n", map);
        PrintCheats(scene, count);
        PrintPeeks(scene, count, framesPerSecond, pingSeconds);
        // Shows the results of a map as soon as they're complete, even if the output is buffered.
        std::fflush(stdout);
    }
}

} // namespace app
