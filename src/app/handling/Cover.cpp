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

Vector3 DirectionTo(const Vector3& from, const Vector3& to) {
    return Vector3(to.x() - from.x(), 0, to.z() - from.z()).normalized();
}

/// A player and an enemy in a match on a server, on two sides of the map's cover. All others are out of the way.
class Ambush {
public:
    Ambush(game::EScene scene, int32_t framesPerSecond, double pingSeconds)
        : match(game::EGameMode::SoloDeathmatch, {{.delaySeconds = pingSeconds / 2, .jitterSeconds = 0.002}}, true,
                1.003 / framesPerSecond, scene),
          player(*match.players.front()),
          judge(match.Server().Container()) {
        judge.Get<bots::IAiController>().SetLocalIsEnabled(false);
        match::DebugCommandHandler(judge).Do(match::SetTimerStateCommand{false});
        for (core::Container* each : {&judge, &player.Match()}) {
            each->Get<weapons::WeaponsSettings>().AccuracyEnabled = false; // otherwise, chance would decide
        }
        enemy = match.Server().Players().back();
        match.onStep = [this] {
            for (const core::EntityId id : match.Server().Players()) {
                judge.Get<players::ICharacterController>().SetHealth(id, 1000);
                if (id != player.self && id != enemy) {
                    Place(id, {0, 60, 0}, 0);
                }
            }
            for (core::Container* each : {&judge, &player.Match()}) {
                const auto& gun = each->Get<core::EntitiesContext>().Get<weapons::Weapon>(player.self)->WeaponInstance;
                if (gun) {
                    gun->MagazineAmount = gun->MagazineMax;
                }
            }
        };
        player.game.Host().Input().CaptureMouse(true);
        match.Play(1);
    }

    /// Places both so that neither sees any part of the other. The player is this far from a place where they would
    /// see each other. Returns the direction to that place.
    Vector3 Hide(float metres) {
        constexpr float Farthest = 2; // metres from the player to the end of the cover
        constexpr float Step = 0.05f;
        const bots::NavMesh& ground = *judge.Get<bots::MapNavMesh>().Find();
        for (;;) {
            const Vector3 start = ground.RandomPointNear({0, 0, 0}, 60, random);
            const Vector3 target = ground.RandomPointNear(start, 25, random);
            if (start.distance(target) < 5 || !AreHidden(start, target)) {
                continue;
            }
            const Vector3 side = DirectionTo(start, target).cross({0, random.Next(2) == 0 ? 1.0f : -1.0f, 0});
            float free = Step;
            while (free < Farthest && AreHidden(start + side * free, target)) {
                free += Step;
            }
            const Vector3 stand = start + side * (free - metres);
            const Vector3 end = start + side * (free + 1);
            if (free < Farthest && ground.Walk(stand, end).distance(end) < 2 * Step && AreHidden(stand, target)) {
                const Vector3 ahead = DirectionTo(stand, target);
                const float yaw = std::atan2(ahead.x(), ahead.z()) * core::DegreesPerRadian;
                Place(player.self, stand, yaw);
                Place(enemy, target, yaw + 180);
                player.onFrame = [this] { Aim(); };
                match.Play(1);
                return side;
            }
        }
    }

    /// Turns the player's view to the enemy.
    void Aim() {
        const auto& aiming = player.Match().Get<weapons::IPlayerAimingController>();
        const players::Body& body = *player.Match().Get<core::EntitiesContext>().Get<players::Body>(player.self);
        const Vector3 eyes = aiming.GetCameraLookRay(player.self, body).Origin;
        TurnView(player.game, TurnTo(Feet(enemy) + ChestHeight - eyes, body.Look));
    }

    const Vector3& Feet(core::EntityId id) { return match.There<physics::PhysTransform>(id).Position(); }
    bool IsFree(const Vector3& from, const Vector3& to) const {
        return !judge.Get<physics::IPhysAPI>().Linecast(from, to, physics::LayerMasks::Map());
    }
    /// Returns a part of a player that can be seen from this point.
    std::optional<Vector3> FindVisible(const Vector3& from, const Vector3& feet) const {
        const Vector3 side = DirectionTo(from, feet).cross({0, 1, 0});
        for (const float height : {1.1f, 1.4f, 1.7f, 1.9f, 0.7f, 0.3f, 0.05f}) {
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

    OnlineMatchup match;
    OnlinePlayer& player;
    core::EntityId enemy;
    core::Container& judge; // the server's match
    core::RandomProvider random{1};

private:
    void Place(core::EntityId id, const Vector3& feet, float yaw) {
        judge.Get<players::IPlayersSpawner>().PlacePlayerToPosition(
            id, feet + Vector3(0, 0.05f, 0), core::QuaternionUtility::RotationAxisDeg({0, 1, 0}, yaw));
    }
    bool AreHidden(const Vector3& one, const Vector3& other) const {
        const players::BodySettings body;
        const auto sees = [&](const Vector3& from, const Vector3& to) {
            const core::Quaternion turn = LookRotation(DirectionTo(from, to));
            return FindVisible(from + Rotate(turn, body.CameraOffset), to) ||
                   FindVisible(from + Rotate(turn, body.PlayerMuzzlePosition), to);
        };
        return !sees(one, other) && !sees(other, one);
    }
};

/// Returns the nearest place beside the player's eyes from which the enemy is visible, as the offset of a third-person
/// view.
std::optional<core::Vector2> FindFalseView(Ambush& ambush, const Vector3& eyes, const core::Quaternion& look) {
    constexpr float Farthest = 1.27f; // metres that a client can send
    constexpr int Steps = 12;
    std::optional<core::Vector2> best;
    for (int x = -Steps; x <= Steps; ++x) {
        for (int y = -Steps; y <= Steps; ++y) {
            const core::Vector2 offset =
                core::Vector2{static_cast<float>(x), static_cast<float>(y)} * (Farthest / Steps);
            const Vector3 view = eyes + Rotate(look, {offset.x, offset.y, 0});
            if ((!best || offset.Length() < best->Length()) && ambush.IsFree(eyes, view) &&
                ambush.FindVisible(view, ambush.Feet(ambush.enemy))) {
                best = offset;
            }
        }
    }
    return best;
}

/// Lets a modified client shoot from behind cover for two seconds. Its shots start next to the player, where the enemy
/// is visible. Returns whether the enemy would have died, or nullopt if the client can't reach them.
std::optional<bool> Cheat(Ambush& ambush, bool claimsThirdPerson) {
    constexpr float Health = 100;
    constexpr double Seconds = 2;
    const core::EntityId self = ambush.player.self;
    core::Container& client = ambush.player.Match();
    const Vector3 target = ambush.Feet(ambush.enemy);
    const Vector3 ahead = DirectionTo(ambush.Feet(self), target);
    const Vector3 eyes = ambush.Feet(self) + Rotate(LookRotation(ahead), players::BodySettings().CameraOffset);
    const core::Quaternion look = LookRotation((target + ChestHeight - eyes).normalized());
    const auto offset = FindFalseView(ambush, eyes, look);
    if (!offset) {
        return {};
    }
    const Vector3 start = eyes + Rotate(look, {offset->x, offset->y, 0});
    const core::Ray ray{start, (*ambush.FindVisible(start, target) - start).normalized()};
    client.Get<players::IPlayerInputHandler>().SetInputCommand(
        self, players::EInputCommand::SetViewOffset, claimsThirdPerson ? players::PackViewOffset(*offset) : 0);
    ambush.match.Play(0.2);
    float damage = 0;
    core::Lifetime lifetime;
    ambush.judge.Get<players::IPlayerBusSubscriber>().Subscribe<players::PlayerDamageSignal>(
        lifetime, [&](const players::PlayerDamageSignal& signal) {
            damage += signal.Damage.Dealer == self && signal.TargetId == ambush.enemy ? signal.Damage.Amount : 0;
        });
    ambush.player.onFrame = [&] {
        const int32_t attacks = ambush.match.There<weapons::Weapon>(self).AttackCount.value_or(0);
        const net::PlayerInputDto attack{.InputCommand = static_cast<int32_t>(players::EInputCommand::Attack),
                                         .InputCommandArg = attacks + 1};
        client.Get<net::IGameNetworkService>().SendPlayerInput(
            client.Get<core::ITimeStampProvider>().TimeStamp(), self, attack,
            net::PlayerClientDataDto{.Aim = net::ProtocolExtensions::ToDto(ray),
                                     .SeenTime = ambush.judge.Get<core::ITimeStampProvider>().TimeStamp()});
    };
    ambush.match.Play(Seconds);
    ambush.player.onFrame = [] {};
    ambush.match.Play(0.3); // until the last shots have arrived
    return damage >= Health;
}

/// Steps out of cover several times and back behind it, and shoots as long as the enemy is in the crosshair.
void Peek(Ambush& ambush, const Vector3& side, bool usesSights) {
    constexpr int Peeks = 3;
    platform::Input& input = ambush.player.game.Host().Input();
    core::Container& client = ambush.player.Match();
    const players::Body& body = *client.Get<core::EntitiesContext>().Get<players::Body>(ambush.player.self);
    const bool isRight = side.dot(Rotate(players::GetLookRotation(body), {1, 0, 0})) > 0;
    for (int peek = 0; peek < Peeks; ++peek) {
        const double out = 0.3 + 0.35 * ambush.random.Value();
        const bool jumps = ambush.random.Next(4) == 0;
        double passed = 0;
        double secondsToShoot = 0;
        ambush.player.onFrame = [&] {
            ambush.Aim();
            input.SetKey(isRight ? Key::D : Key::A, passed < out);
            input.SetKey(isRight ? Key::A : Key::D, passed >= out && passed < 2 * out);
            input.SetKey(Key::Space, jumps && passed == 0);
            input.SetKey(Key::MouseRight, usesSights);
            physics::RaycastHitResult hit;
            const bool isOnTarget =
                client.Get<physics::IPhysAPI>().Raycast(body.Aim.Origin, body.Aim.Direction, hit, 60,
                                                        physics::LayerMasks::Aimable(), false, body.HitColliders) &&
                hit.collider->GetId() == ambush.enemy;
            secondsToShoot = isOnTarget ? 0.3 : secondsToShoot - ambush.player.frameSeconds;
            input.SetKey(Key::MouseLeft, secondsToShoot > 0);
            passed += ambush.player.frameSeconds;
        };
        ambush.match.Play(2 * out + 0.3);
    }
    ambush.player.onFrame = [] {};
    input.ReleaseAll();
    ambush.match.Play(0.5); // until the last shots have arrived
}

void PrintCheats(game::EScene scene, int32_t count) {
    // Metres from the end of the cover. A player who is closer to it could be there a moment later.
    constexpr float Nearest = 0.25f;
    Ambush ambush(scene, 60, 0.05);
    int tries[2] = {};
    int kills[2] = {};
    while (tries[0] < count) {
        ambush.Hide(Nearest + ambush.random.Value());
        for (const bool claimsThirdPerson : {false, true}) {
            const auto isDead = Cheat(ambush, claimsThirdPerson);
            tries[claimsThirdPerson] += isDead.has_value();
            kills[claimsThirdPerson] += isDead.value_or(false);
        }
    }
    std::printf("  a modified client kills %d of %d from behind cover, and %d of %d with a false third-person view\n",
                kills[0], tries[0], kills[1], tries[1]);
}

void PrintPeeks(game::EScene scene, int32_t count, int32_t framesPerSecond, double pingSeconds) {
    for (const bool isThirdPerson : {false, true}) {
        Ambush ambush(scene, framesPerSecond, pingSeconds);
        const HitLog here(ambush.player.Match(), ambush.player.self);
        const HitLog there(ambush.judge, ambush.player.self);
        std::vector<inventory::ItemId> guns;
        for (const inventory::WeaponItem& weapon : ambush.judge.Get<inventory::InventoryDatabase>().Weapons) {
            if (weapon.Type != inventory::EWeaponType::Melee && weapon.Type != inventory::EWeaponType::Fists) {
                guns.push_back(weapon.ParentId);
            }
        }
        if (isThirdPerson) {
            ambush.player.game.Host().Input().SetKey(Key::V, true);
            ambush.match.Play(0.1);
            ambush.player.game.Host().Input().SetKey(Key::V, false);
        }
        for (int32_t place = 0; place < count; ++place) {
            match::DebugCommandHandler(ambush.judge)
                .Do(match::ChangeWeaponCommand{ambush.player.self, guns[static_cast<size_t>(place) % guns.size()]});
            const Vector3 side = ambush.Hide(0.1f + 0.3f * ambush.random.Value());
            Peek(ambush, side, place % 3 == 0);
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
        std::fflush(stdout);
    }
}

} // namespace app
