/*
 * Checks how players, their bodies and their weapons appear in a match: roster, movement, hit
 * boxes, animation, ragdolls, sounds, health levels and team colours. Most tests build a
 * ShownMatch, put the enemy at a fixed spot, change state through the match's services or
 * components, let time pass with Play and then read the resulting BodyView, animator or colliders.
 * The callback given to Play gathers worst cases or sequences while the match runs, and the limits
 * are checked there or afterwards. A few tests drive bare arms on a platform::Host or a single
 * provider instead. State is local to each test, but within a test the order of steps matters,
 * because effects show only after enough time has been played.
 */
#include "battle/ShownMatch.h"

#include "battle/players/HealthLevels.h"
#include "battle/players/LocalPlayerServices.h"
#include "battle/players/TeamStyles.h"
#include "battle/players/animation/AnimatorViews.h"
#include "battle/players/ragdolls/LastHits.h"
#include "battle/weapons/WeaponModels.h"
#include "bots/AiModelDatabase.h"
#include "core/math/Angles.h"
#include "core/math/LayerMaskApi.h"
#include "core/math/QuaternionUtility.h"
#include "inventory/ItemsConst.h"
#include "match/DebugCommandHandler.h"
#include "match/MatchRules.h"
#include "match/Timers.h"
#include "physics/PhysTransform.h"
#include "physics/queries/IPhysAPI.h"
#include "platform/animation/Soldier.h"
#include "players/movement/CharacterContext.h"
#include "shell/audio/Sounds.h"
#include "weapons/Consumables.h"
#include "weapons/Weapons.h"

#include <gmock/gmock.h>
#include <set>

namespace battle {

using game::EPlayerTeam;
using players::EPlayerType;

TEST(Roster, ListsTheLocalPlayerThenAlliesThenEnemies) {
    ShownMatch shown;
    const auto infos = shown.Get<players::IPlayersInfoDatabase>().Values();
    const size_t size = shown.Get<match::ICommonSettingsHelper>().TeamSize();
    ASSERT_EQ(infos.size(), 2 * size);
    std::set<std::string> names, skins;
    // Ids start at 1 in list order, so entry 0 has id 1. The first TeamSize entries are Bravo and
    // the rest Alpha. Names must differ across the whole list, while skins are compared only for
    // entries 1 to 4, the first four bots.
    for (size_t i = 0; i < infos.size(); ++i) {
        EXPECT_EQ(infos[i].Id, static_cast<int32_t>(i) + 1);
        EXPECT_EQ(infos[i].Type, i == 0 ? EPlayerType::Local : EPlayerType::Bot);
        EXPECT_EQ(infos[i].Team, i < size ? EPlayerTeam::Bravo : EPlayerTeam::Alpha);
        names.insert(infos[i].Name);
        if (i > 0 && i < 5) {
            skins.insert(infos[i].Skin);
        }
    }
    EXPECT_EQ(infos[0].Name, shown.Get<shell::ILocalPlayerProfileStorage>().PlayerNickname());
    EXPECT_EQ(names.size(), infos.size());
    EXPECT_EQ(skins.size(), 4u) << "skins must not repeat until all are used";
    EXPECT_FALSE(skins.contains(infos[0].Skin));

    auto& models = shown.Get<bots::AiModelDatabaseAssets>().Models;
    auto& factory = shown.Get<players::ILocalPlayerInfoFactory>();
    // Each call creates a new list, so a change to the models shows up in the next call. The set
    // also sorts the ids, which makes begin() a repeatable choice.
    const auto kinds = [&](EPlayerTeam team) {
        std::set<std::string> found;
        for (const players::PlayerInfo& info : factory.CreatePlayersList()) {
            if (info.Team == team && info.Type == EPlayerType::Bot) {
                found.insert(info.AiModel);
            }
        }
        return found;
    };
    // There must be at least two enemy models. With one, taking the others away from the allies
    // would change nothing and the checks below would prove little.
    const std::set<std::string> enemies = kinds(EPlayerTeam::Alpha);
    ASSERT_GT(enemies.size(), 1u);
    // Only the ally availability is cleared, and only for models other than the first enemy one.
    // The allies must shrink to that single model while the set of enemy models stays as it was,
    // so the two sides have to be filtered independently.
    for (bots::AiModel& model : models) {
        if (model.Id.TextId::ToText() != *enemies.begin()) {
            model.Availability.Ally = {};
        }
    }
    EXPECT_THAT(kinds(EPlayerTeam::Bravo), testing::ElementsAre(*enemies.begin()))
        << "the only model that may be an ally";
    EXPECT_EQ(kinds(EPlayerTeam::Alpha), enemies);

    models.clear();
    // FAIL is reached only if the call returns normally. An exception of another type isn't caught
    // here and fails the test as well.
    try {
        factory.CreatePlayersList();
        FAIL() << "expected an error without any AI models";
    } catch (const core::InvalidOperationError& error) {
        EXPECT_STREQ(error.what(), "No bot of the mode \"Deathmatch\" can be an ally after 0 wins!");
    }
}

TEST(Bodies, AreVisibleWhileThePlayerIsEnabledAndAfterTheMatch) {
    ShownMatch shown;
    auto& players = shown.Get<players::IPlayersManager>();
    const auto& body = *shown.Of<BodyView>(shown.enemy).BodyObject;
    players.Disable(shown.enemy);
    EXPECT_FALSE(body.IsActive());
    players.Enable(shown.enemy);
    // The round lasts 0.1 s and 0.5 s are played, so the round is over before the second Disable.
    // Without that wait this would repeat the first case, in which a disabled body is hidden.
    shown.Get<match::IRoundTimeController>().Start(0.1f);
    shown.Play(0.5);
    players.Disable(shown.enemy);
    EXPECT_TRUE(body.IsActive());
}

TEST(Bodies, MoveEvenlyAtAnyFrameRate) {
    for (const double framesPerSecond : {30, 60, 144, 240}) {
        // The same seed for each frame rate keeps the runs comparable, so that a difference comes
        // from the rate.
        core::SeedProcess(1);
        ShownMatch shown(framesPerSecond);
        shown.Place(shown.enemy, {22, 0, -35}); // away from other players
        const auto run = [&] {
            shown.Get<players::IPlayerInputHandler>().SetMoveInput(shown.enemy, {0, 1},
                                                                   static_cast<float>(shown.frameSeconds));
        };
        // The run-up keeps the start from a standstill out of the samples, since a player who is
        // still speeding up would break the limit of 2 % between frames.
        shown.Play(0.8, run);
        const auto& body = *shown.Of<BodyView>(shown.enemy).BodyObject;
        const auto& hand = *body.FindInChildren("Head");
        core::Vector3 last = body.Position();
        std::vector<float> speeds;
        shown.Play(0.5, [&] {
            run();
            // Distance per frame times frames per second gives a speed that can be compared
            // between rates: 0.1 in one frame at 60 frames per second is a speed of 6.
            speeds.push_back(body.Position().distance(last) * static_cast<float>(framesPerSecond));
            last = body.Position();
        });
        // The first sample starts from a position read outside the callback, so it need not span
        // the same time as the others.
        speeds.erase(speeds.begin());
        // This also guards the divisions below: a body that stands still would give 0 / 0.
        EXPECT_GT(speeds.front(), 5);
        // Neighbouring frames are compared rather than each frame with an average, which exposes
        // stutter. A step from 6.0 to 6.3 is a ratio of 1.05 and fails, although the average would
        // hardly change.
        for (size_t i = 1; i < speeds.size(); ++i) {
            EXPECT_NEAR(speeds[i] / speeds[i - 1], 1, 0.02) << framesPerSecond << " frames per second";
        }
        // A body that glides along while lying down would pass the speed checks, so the height of
        // its head is tested too.
        EXPECT_GT(hand.Position().y(), 1);
    }
}

TEST(Bodies, AreHitWhereTheyAreDrawn) {
    for (const double framesPerSecond : {30, 60, 144}) {
        ShownMatch shown(framesPerSecond);
        shown.Place(shown.enemy, {22, 0, -35});
        const auto& drawn = *shown.Of<BodyView>(shown.enemy).BodyObject;
        const auto& box = *shown.Of<players::Body>(shown.enemy).BodyHitCollider;
        float farthest = 0;
        shown.Play(1, [&] {
            const core::Vector3 offset = box.Position() - drawn.Position();
            // Only the horizontal offset counts, because the origins of the drawn body and of its
            // collider may lie at different heights. Keeping the maximum means that a single late
            // frame is enough to fail.
            farthest = std::max(farthest, std::hypot(offset.x(), offset.z()));
            shown.Get<players::IPlayerInputHandler>().SetMoveInput(shown.enemy, {0, 1},
                                                                   static_cast<float>(shown.frameSeconds));
        });
        EXPECT_LT(farthest, 0.01f) << framesPerSecond << " frames per second";
    }
}

TEST(Bodies, HaveTheirHeadHitBoxAroundTheFace) {
    ShownMatch shown;
    // Only nearby figures get their full animation.
    shown.Get<IMainCameraProvider>().Get().Object().SetPosition({22, 1.5f, -41});
    // These points are in the space of the head object, with z pointing out of the face. ToWorld
    // therefore carries them along with whatever the animation does to the head.
    const core::Vector3 face[] = {{0, 0.085f, 0.2f}, {0, 0.13f, 0.21f}}; // mouth and nose
    for (const char* skin : {"Player", "OldMaleSurvivorSkin", "Ranger", "Pilot", "Miner", "Scout", "Robot"}) {
        match::DebugCommandHandler(shown.match.Container()).Do(match::ChangeSkinCommand{shown.enemy, skin});
        for (const core::Vector2 move : {core::Vector2{}, {0, 1}, {1, 0}}) {
            SCOPED_TRACE(core::Format("{0}, moving {1} to the side and {2} ahead", skin, move.x, move.y));
            shown.Place(shown.enemy, {22, 0, -35});
            shown.Play(0.7, [&] {
                if (!players::IsEmpty(move)) {
                    shown.Get<players::IPlayerInputHandler>().SetMoveInput(shown.enemy, move,
                                                                           static_cast<float>(shown.frameSeconds));
                }
            });
            const auto& head = *shown.Of<BodyView>(shown.enemy).BodyObject->FindInChildren("Head");
            // The shots are aimed relative to the way the player stands, not to the animated head,
            // so a head that turns away from the stance is still tested from the player's front.
            const core::Quaternion stance = shown.Of<physics::PhysTransform>(shown.enemy).Rotation();
            // The ray starts one unit before the point, outside the head, and runs against the
            // player's forward axis when side is zero. The mask leaves only body hit boxes to hit.
            // The limb is compared last, because hit.collider is meaningful only after Raycast has
            // returned true. A ray that meets another limb first is no head shot.
            const auto isHeadShot = [&](const core::Vector3& point, const core::Vector2& side) {
                const core::Vector3 direction = quatRotate(
                    stance * core::QuaternionUtility::RotationYawPitchRollDeg({side.y, side.x, 0}), {0, 0, -1});
                physics::RaycastHitResult hit;
                return shown.Get<physics::IPhysAPI>().Raycast(point - direction, direction, hit, 2,
                                                              core::LayerMaskApi::GetMask({"Body Hitboxes"})) &&
                       hit.collider->GetComponent<physics::BodyLimbBehaviourPlain>()->Limb == players::EBodyLimb::Head;
            };
            // x is the yaw and y the pitch in degrees, so mouth and nose must be hit from straight
            // ahead, from 60 degrees to either side and from above.
            for (const core::Vector2 side : {core::Vector2{}, {60, 0}, {-60, 0}, {0, -40}}) { // the last is from above
                for (const core::Vector3& point : face) {
                    EXPECT_TRUE(isHeadShot(head.ToWorld(point), side)) << side.x << ", " << side.y;
                }
            }
            // This is the counterpart to the hits above: without it, a head box of any width would
            // pass. Shots from the front that go 0.42 past the middle of the head must miss it.
            for (const float side : {-0.42f, 0.42f}) {
                EXPECT_FALSE(isHeadShot(head.ToWorld({side, 0.2f, 0}), {})) << "next to the head";
            }
        }
    }
}

TEST(Bodies, KeepTheirHeadInItsHitBoxWhateverTheyDo) {
    using players::EInputCommand;
    // Each row combines a weapon with a command, a direction and optional damage. Rows leave out
    // trailing fields, so a missing move means standing still and a missing isHit means no damage.
    const struct {
        const char* weapon;
        EInputCommand command;
        core::Vector2 move = {};
        bool isHit = false;
    } cases[] = {
        {"Weapon.Spearhead", EInputCommand::Reload},          {"Weapon.Spearhead", EInputCommand::Reload, {-1, 0}},
        {"Weapon.FX200", EInputCommand::Reload, {0, 1}},      {"Weapon.FX200", EInputCommand::None, {}, true},
        {"Weapon.MeleeKatana", EInputCommand::Jump},          {"Weapon.MeleeKatana", EInputCommand::None, {0, 1}},
        {"Weapon.MeleeKatana", EInputCommand::None, {}, true}};
    for (const auto& test : cases) {
        ShownMatch shown;
        match::DebugCommandHandler commands(shown.match.Container());
        commands.Do(match::ChangeWeaponCommand{shown.enemy, inventory::ItemId(test.weapon)});
        shown.Get<IMainCameraProvider>().Get().Object().SetPosition({22, 1.5f, -41});
        shown.Place(shown.enemy, {22, 0, -35});
        // The change of weapon needs time to play out. Otherwise the next line could reach the
        // instance of the previous weapon, and the command could arrive during the switch.
        shown.Play(2);
        // One round is left so that the magazine isn't full when the Reload rows give their
        // command.
        shown.Of<weapons::Weapon>(shown.enemy).WeaponInstance->MagazineAmount = 1;
        auto& input = shown.Get<players::IPlayerInputHandler>();
        input.SetInputCommand(shown.enemy, test.command);
        const auto& head = *shown.Of<BodyView>(shown.enemy).BodyObject->FindInChildren("Head");
        const auto& box = *shown.Of<players::Body>(shown.enemy).HeadHitCollider;
        float farthest = 0;
        int frame = 0;
        shown.Play(1, [&] {
            // The point lies 0.22 above the origin of the head object, near the middle of the
            // head. Its horizontal distance from the collider shows how far the animation has
            // carried the head out of its box.
            const core::Vector3 offset = head.ToWorld({0, 0.22f, 0.02f}) - box.Position();
            farthest = std::max(farthest, std::hypot(offset.x(), offset.z()));
            if (!players::IsEmpty(test.move)) {
                input.SetMoveInput(shown.enemy, test.move, static_cast<float>(shown.frameSeconds));
            }
            // The counter advances only in rows with isHit, and every 12th frame deals 2 damage.
            // At 60 frames per second that makes five hits in the second, so each flinch is
            // followed by the next one.
            if (test.isHit && ++frame % 12 == 0) {
                commands.Do(match::SendDamageCommand{shown.enemy, 2});
            }
        });
        EXPECT_LT(farthest, 0.15f) << test.weapon << ", command " << static_cast<int>(test.command);
    }
}

TEST(Weapons, AreInTheHandOnceTheyAreDrawnAgain) {
    ShownMatch shown;
    match::DebugCommandHandler(shown.match.Container())
        .Do(match::ChangeWeaponCommand{shown.enemy, inventory::ItemId("Weapon.Spearhead")});
    shown.Play(1.5);
    auto& grenade = shown.Of<weapons::Consumable>(shown.enemy);
    grenade.ConsumableId = inventory::ItemsConst::Grenade;
    // One use is available, so the command below can throw the grenade, which makes the player put
    // the weapon away for a while.
    grenade.Quantity = grenade.MaxUsesCount = grenade.CurrentUsesCount = 1;
    shown.Get<players::IPlayerInputHandler>().SetInputCommand(shown.enemy, players::EInputCommand::UseConsumable);
    // This is a reference and not a copy, so that TpsWeapon is read afresh in each frame as it
    // disappears and comes back.
    const BodyView& view = shown.Of<BodyView>(shown.enemy);
    const auto& hand = *view.BodyObject->FindInChildren("RightHand");
    int framesWithoutWeapon = 0;
    shown.Play(2.5, [&] {
        // An empty handle adds 1. The next check then accepts either no weapon at all or one
        // within 0.03 of the hand, which catches a weapon that reappears somewhere else even for
        // one frame.
        framesWithoutWeapon += !view.TpsWeapon;
        EXPECT_TRUE(!view.TpsWeapon || view.TpsWeapon->Position().distance(hand.Position()) < 0.03f);
    });
    // A weapon that never left the hand would pass the distance check, so the absence has to be
    // proven as well.
    EXPECT_GT(framesWithoutWeapon, 10);
    EXPECT_TRUE(view.TpsWeapon);
}

TEST(Bodies, ShowThePlayersActionsAndAim) {
    ShownMatch shown;
    shown.Place(shown.enemy, {22, 0, -35});
    shown.Play(1.5);
    const auto& animator = *shown.Of<BodyView>(shown.enemy).BodyObject->FindInChildren<platform::Animator>();
    EXPECT_EQ(animator.StateOf(0).Name, "Move");
    EXPECT_NE(animator.StateOf(1).Name, "Bare") << "the player holds a weapon";

    shown.Get<players::IPlayerInputHandler>().SetInputCommand(shown.enemy, players::EInputCommand::Jump);
    std::vector<std::string> states;
    // A state is recorded only when it differs from the last one, so many frames of Move, Jump,
    // Land and Move shrink to four entries. An extra state that lasts just one frame would still
    // appear in the list.
    shown.Play(2, [&] {
        if (states.empty() || states.back() != animator.StateOf(0).Name) {
            states.push_back(animator.StateOf(0).Name);
        }
    });
    EXPECT_THAT(states, testing::ElementsAre("Move", "Jump", "Land", "Move"));

    // If the camera is close, a weapon points exactly where its player looks. Melee weapons have no muzzle to measure
    // this with, so a player who holds one switches to the other weapon.
    if (!shown.Get<IWeaponViewProvider>().GetWeaponView(shown.enemy)->Muzzle()) {
        shown.Get<players::IPlayerInputHandler>().SetInputCommand(shown.enemy, players::EInputCommand::ChangeWeapon);
        shown.Play(2);
    }
    platform::SceneObject& camera = shown.Get<IMainCameraProvider>().Get().Object();
    shown.Place(shown.enemy, {22, 0, -35});
    camera.SetPosition({22, 1.5f, -41});
    // Looking down, ahead and up covers both directions of the aim. Each pitch gets 1.5 s, because
    // the body turns towards a new aim over several frames.
    for (const float pitch : {-30.0f, 0.0f, 40.0f}) {
        shown.Of<players::Body>(shown.enemy).Look.y = pitch;
        shown.Play(1.5);
        const auto* weapon = shown.Get<IWeaponViewProvider>().GetWeaponView(shown.enemy);
        ASSERT_TRUE(weapon);
        // Both vectors have length 1, so their product is the cosine of the angle between muzzle
        // and target. The limit of 0.998 allows about 3.6 degrees.
        const btVector3 direction = shown.Of<players::Body>(shown.enemy).LookAt - weapon->Muzzle()->Position();
        // Not exactly 1, because the muzzle of a long rifle is close to the ground that it points at.
        EXPECT_GT(weapon->Muzzle()->Forward().dot(direction.normalized()), 0.998f) << pitch;
    }
}

/// The point that a player aims at is suddenly much closer whenever the crosshair crosses an edge.
TEST(Bodies, TurnSmoothlyWhenTheirAimJumps) {
    ShownMatch shown;
    match::DebugCommandHandler(shown.match.Container())
        .Do(match::ChangeWeaponCommand{shown.enemy, inventory::ItemId("Weapon.Spearhead")});
    shown.Get<IMainCameraProvider>().Get().Object().SetPosition({22, 1.5f, -41});
    shown.Place(shown.enemy, {22, 0, -35});
    shown.Play(2);
    const platform::SceneObject& muzzle = *shown.Get<IWeaponViewProvider>().GetWeaponView(shown.enemy)->Muzzle();
    const core::Vector3 start = muzzle.Forward();
    core::Vector3 previous = start;
    float fastest = 0; // degrees per frame
    // The aim changes by 40 degrees in one step, with no frames in between, so any smoothing has
    // to come from the body itself.
    shown.Of<players::Body>(shown.enemy).Look.y = 40;
    shown.Play(0.5, [&] {
        const core::Vector3 now = muzzle.Forward();
        // std::exchange stores the new direction and returns the old one, which gives the turn
        // since the last frame. After the loop, previous holds the final direction.
        fastest = std::max(fastest, std::exchange(previous, now).angle(now) * core::DegreesPerRadian);
    });
    // The two limits belong together. Snapping to the new aim in one frame would exceed 28
    // degrees, and a muzzle that hardly moves would pass that limit but miss the total of 35.
    EXPECT_LT(fastest, 28);
    EXPECT_GT(start.angle(previous) * core::DegreesPerRadian, 35);
}

TEST(Bodies, FallInTheDirectionOfTheLastHitAndStandUpAfterARespawn) {
    for (const float side : {-1.0f, 1.0f}) {
        core::SeedProcess(1);
        ShownMatch shown;
        shown.Place(shown.enemy, {22, 0, -35});
        shown.Play(1.5);
        const auto weapon = shown.Of<weapons::Weapon>(shown.self).WeaponInstance;
        BodyView& view = shown.Of<BodyView>(shown.enemy);
        const auto& hips = *view.BodyObject->FindInChildren("Hips");
        // The position is copied before the fall, as hips is a reference to an object that keeps
        // moving.
        const core::Vector3 place = hips.Position();
        const core::Vector3 chest = place + btVector3(0, 0.4f, 0);
        // With side 1 the bullet comes from 5 units on the negative x side and stops 0.2 before
        // the chest, so it flies towards positive x. With side -1 everything is mirrored. The hit
        // must be published before the health drops to 0, because the fall takes its direction
        // from the last hit.
        shown.Get<weapons::IBulletHitPublisher>().OnBulletHit(weapons::BulletHitData{
            shown.self, shown.enemy, weapon, chest - btVector3(side * 5, 0, 0), chest - btVector3(side * 0.2f, 0, 0)});
        shown.Get<players::ICharacterController>().SetHealth(shown.enemy, 0);
        shown.Of<players::Character>(shown.enemy).Health = 0;
        shown.Play(1.5);
        ASSERT_TRUE(view.RagdollEnabled);
        EXPECT_LT(hips.Position().y(), 0.5f);
        // Multiplying by side makes the fall positive in both runs: for side -1, a move from x =
        // 22 to 21.7 gives -0.3 * -1 = 0.3.
        EXPECT_GT((hips.Position().x() - place.x()) * side, 0.1f);

        // This is long enough to include the respawn. The height of the hips is then measured from
        // the body's own origin, since the player may stand somewhere else by now.
        shown.Play(7);
        EXPECT_FALSE(view.RagdollEnabled);
        EXPECT_EQ(view.BodyObject->FindInChildren<platform::Animator>()->StateOf(0).Name, "Move");
        EXPECT_GT(hips.Position().y() - view.BodyObject->Position().y(), 0.7f);
    }
}

TEST(HitImpulses, AddUpForHitsInQuickSuccession) {
    // Time moves only when the test changes now, so the pauses between hits are exact.
    struct Clock final : core::ITimeProvider {
        double Realtime() const override { return now; }
        float DeltaTime() const override { return 0; }
        double now = 5;
    } clock;
    struct Hits final : weapons::IBulletHitPublisher {
    } hits;
    // It is declared after the clock and the publisher, and so is destroyed before them.
    LastHitContactProvider last(clock, hits);
    const auto weapon = std::make_shared<inventory::WeaponInstance>();
    weapon->HitImpulse = 100;
    // The clock moves before the hit is published, so pause is the time since the previous hit.
    // The returned contact already includes the new one.
    const auto hit = [&](double pause, float at) {
        clock.now += pause;
        hits.OnBulletHit(weapons::BulletHitData{1, 2, weapon, {0, 0, 0}, {at, 0, 0}});
        return last.GetContactImpulse(2);
    };
    // A player who was never hit has no impulse.
    EXPECT_EQ(last.GetContactImpulse(2).Impulse, core::Vector3());
    // Hits 0.1 s apart add up to 100, 200 and 300. The fourth, 0.3 s after the first, doesn't
    // raise the total further, and after a pause of 0.5 s the sum starts again at 100.
    const struct {
        double pause;
        float at;
        float impulse;
    } cases[] = {{0, 3, 100}, {0.1, 4, 200}, {0.1, 5, 300}, {0.1, 6, 300}, {0.5, 7, 100}};
    for (const auto& test : cases) {
        const auto [point, impulse] = hit(test.pause, test.at);
        EXPECT_NEAR(impulse.x(), test.impulse, 0.01f);
        EXPECT_EQ(point.x(), test.at) << "the point is that of the latest hit";
    }
    // The pause of 1 s lets the earlier hits lapse. Two hits of 400 would then make 800, but the
    // total is limited to 500.
    weapon->HitImpulse = 400;
    hit(1, 1);
    EXPECT_NEAR(hit(0.1, 1).Impulse.x(), 500, 0.01f);
}

TEST(Ik, IsAppliedToMoreOfTheNearestBodiesAtHigherQuality) {
    ShownMatch shown;
    const auto players = shown.match.Players();
    // The local player at index 0 stays where it is. Player 1 stands at z = -35.5, player 2 at -34
    // and so on, so with the camera at z = -44 the distance grows with the index.
    for (size_t i = 1; i < players.size(); ++i) {
        shown.Place(players[i], {22, 0, -37 + 1.5f * static_cast<float>(i)});
    }
    shown.Get<IMainCameraProvider>().Get().Object().SetPosition({22, 1.5f, -44});
    // The pairs are a quality level and the number of bodies with IK. Levels outside the range act
    // like its ends: -1 gives 0 bodies like level 0, and 9 gives 4 like level 3.
    for (const auto& [quality, expected] : {std::pair(-1, 0), {0, 0}, {1, 2}, {2, 3}, {3, 4}, {9, 4}}) {
        shown.Get<shell::IGameSettingsProvider>().Data().QualitySettings = quality;
        shown.Play(1.5);
        std::vector<size_t> solved;
        for (size_t i = 0; i < players.size(); ++i) {
            if (shown.Of<BodyView>(players[i]).TpsCharacterIK->IsIKActive()) {
                solved.push_back(i);
            }
        }
        ASSERT_EQ(solved.size(), static_cast<size_t>(expected)) << quality;
        for (size_t i = 0; i < solved.size(); ++i) {
            // Indices were gathered in ascending order, so two solved bodies must be exactly 1 and
            // 2. This also shows that the local player's own body takes none of the places.
            EXPECT_EQ(solved[i], i + 1) << "the nearest bodies come first";
        }
    }
}

TEST(Weapons, AppearOnlyInVisibleHands) {
    ShownMatch shown;
    shown.Play(1.5);
    auto& visibility = shown.Get<IPlayerViewsVisibilityHelper>();
    BodyView& own = shown.Of<BodyView>(shown.self);
    // An empty handle or an object without a mesh counts as not seen, so the negative checks hold
    // whether a thing is hidden or absent.
    const auto isSeen = [](const platform::Handle<platform::SceneObject>& object) {
        const auto* part = object ? object->FindInChildren<platform::MeshView>() : nullptr;
        return part && part->IsRunning();
    };
    ASSERT_TRUE(own.HandsObject && own.FpsWeapon && own.TpsWeapon);
    EXPECT_TRUE(isSeen(own.HandsObject) && isSeen(own.FpsWeapon));
    EXPECT_FALSE(own.TpsWeapon->IsActive() || own.Renderers.front()->IsEnabled());
    // The local player has both sets of objects from the start, and switching the arms type only
    // swaps which one is shown. Other players have no first-person objects at all, as checked
    // below.
    visibility.UpdateVisibility(shown.self, weapons::EArmsType::Tps);
    EXPECT_FALSE(isSeen(own.HandsObject) || isSeen(own.FpsWeapon));
    EXPECT_TRUE(own.TpsWeapon->IsActive() && own.Renderers.front()->IsEnabled());

    BodyView& other = shown.Of<BodyView>(shown.enemy);
    EXPECT_TRUE(isSeen(other.TpsWeapon));
    EXPECT_FALSE(other.HandsObject || other.FpsWeapon);
    shown.Get<weapons::IWeaponController>().RemoveWeapon(shown.enemy);
    EXPECT_FALSE(other.TpsWeapon);
    EXPECT_FALSE(shown.Get<IWeaponViewProvider>().GetWeaponView(shown.enemy));
}

/// The magazine or round is visible in the hand, and disappears once it is loaded.
TEST(Weapons, ShowTheMagazineOrARoundWhileReloading) {
    platform::Host host;
    const WeaponTemplates templates(host);
    // layer is the animator layer for the kind of weapon. hasRound tells whether its model has a
    // Round object to load, or whether the magazine is followed through an animator parameter.
    struct {
        const char* weapon;
        int layer;
        bool hasRound;
    } constexpr guns[] = {{"Weapon.Spearhead", 1, false},
                          {"Weapon.A45", 2, true},
                          {"Weapon.Strip", 3, true},
                          {"Weapon.Cavalier", 1, true}};
    for (const auto& gun : guns) {
        platform::SceneObject& arms = host.Tree().Add("Arms");
        platform::BuildArms(arms, {});
        platform::SceneObject& weapon = host.Templates().Create(
            templates.NameOf(inventory::ItemId(gun.weapon), weapons::EArmsType::Fps), *arms.FindInChildren("Grip"));
        arms.Add<FPSCharacterIK>().WeaponIKInfo = weapon.Get<PlayerWeaponView>().IKInfo();
        HandsAnimatorView hands(arms);
        hands.SetCurrentWeapon(weapon, 1);
        hands.SetLayer(gun.layer);
        hands.StartReload(1);
        const platform::SceneObject* round = weapon.FindInChildren("Round");
        ASSERT_EQ(round != nullptr, gun.hasRound) << gun.weapon;
        const auto& animator = arms.Get<platform::Animator>();
        int framesInHand = 0;
        // 54 frames make 0.9 s. The count must lie between 9 and 44, so the magazine or round is
        // seen for a while but is also out of the hand for at least ten frames.
        for (int frame = 0; frame < 54; ++frame) {
            host.Advance(1.0 / 60);
            framesInHand += round ? round->IsSelfActive() : animator.Get("MagazineInHand") > 0.5f;
        }
        EXPECT_GT(framesInHand, 8) << gun.weapon;
        EXPECT_LT(framesInHand, 45) << gun.weapon;
        // Stopping the reload must hide the round by the next frame, even if the animation was cut
        // short.
        hands.StopReload(1);
        host.Advance(1.0 / 60);
        EXPECT_FALSE(round && round->IsSelfActive()) << gun.weapon;
        arms.Destroy();
    }
}

TEST(Weapons, AreHolsteredDrawnAndReloadedWithoutJumps) {
    platform::Host host;
    const WeaponTemplates templates(host);
    // The last row has no weapon and stands for bare fists on layer 0, so the name must be checked
    // for null before it is used.
    struct {
        const char* weapon;
        int layer;
    } constexpr cases[] = {{"Weapon.Strip", 3}, {"Weapon.Spearhead", 1}, {"Weapon.MeleeKatana", 4}, {nullptr, 0}};
    for (const auto& held : cases) {
        SCOPED_TRACE(held.weapon ? held.weapon : "fists");
        platform::SceneObject& arms = host.Tree().Add("Arms");
        platform::BuildArms(arms, {});
        auto& ik = arms.Add<FPSCharacterIK>();
        HandsAnimatorView hands(arms);
        if (held.weapon) {
            // The melee weapon on layer 4 hangs directly on the right hand, and the others on the
            // grip.
            platform::SceneObject& weapon =
                host.Templates().Create(templates.NameOf(inventory::ItemId(held.weapon), weapons::EArmsType::Fps),
                                        *arms.FindInChildren(held.layer == 4 ? "RightHand" : "Grip"));
            ik.WeaponIKInfo = weapon.Get<PlayerWeaponView>().IKInfo();
            hands.SetCurrentWeapon(weapon, 2);
        }
        const platform::SceneObject& hand = *arms.FindInChildren("RightHand");
        // Time passes in single frames, so each step of the hand can be measured. At 60 frames per
        // second, 0.1 per frame is a speed of 6 metres per second, and a cut between two poses
        // would exceed it.
        const auto play = [&](double seconds) {
            constexpr float MaxMetresPerFrame = 0.1f;
            for (double left = seconds; left > 0; left -= 1.0 / 60) {
                const core::Vector3 before = hand.Position();
                host.Advance(1.0 / 60);
                EXPECT_LT(hand.Position().distance(before), MaxMetresPerFrame) << left << " s before the next action";
            }
        };
        // The lower edge of the view drops by 0.577 for each unit ahead: at z = 0.5 the hand is in
        // view above a height of about -0.29.
        const auto isInView = [&] { return hand.Position().y() > -0.577f * hand.Position().z(); };
        hands.SetLayer(held.layer);
        hands.PlayDraw(held.layer);
        hands.SetUnsheath();
        // This frame is advanced outside play on purpose, because the jump to the start of the
        // draw, below the view, would break the limit on movement.
        host.Advance(1.0 / 60);
        EXPECT_FALSE(isInView());
        play(0.5);
        EXPECT_TRUE(isInView());
        // Only these two layers run and reload here. The weapon is then holstered 0.5 s after the
        // reload began, so the smoothness limit also covers leaving that action for the holster.
        if (held.layer == 1 || held.layer == 3) {
            hands.SetState(players::EHandsAnimationState::Run);
            play(0.5);
            hands.StartReload(1);
            play(0.5);
        }
        hands.SetSheath(1);
        play(0.35);
        EXPECT_FALSE(isInView());
        arms.Destroy();
    }
}

TEST(Bodies, RaiseTheLeftHandWhileArmourRecharges) {
    platform::Host host;
    platform::SceneObject& arms = host.Tree().Add("Arms");
    platform::BuildArms(arms, {});
    HandsAnimatorView hands(arms);
    const auto heightAfter = [&](float seconds) {
        for (float left = seconds; left > 0; left -= 1 / 60.0f) {
            host.Advance(1.0 / 60);
        }
        return arms.FindInChildren("LeftHand")->Position().y();
    };
    for (const float seconds : {2.0f, 0.5f}) {
        hands.SetLayer(0);
        // The second argument is a speed, so 1 / seconds stretches the animation over the whole
        // recharge: 0.5 for 2 s and 2 for 0.5 s.
        hands.SetShieldReloadingState(true, 1 / seconds);
        const float raised = heightAfter(seconds / 2);
        // The call inside the check plays the second half of the recharge. The hand must be at
        // least 0.2 higher in the middle than at the end, whatever the duration.
        EXPECT_GT(raised, heightAfter(seconds / 2) + 0.2f) << seconds;
        hands.SetShieldReloadingState(false, 1);
        // The height isn't needed here; the call only lets 0.2 s pass so that the arms can return
        // to their idle state.
        heightAfter(0.2f);
        EXPECT_EQ(arms.Get<platform::Animator>().StateOf(0).Name, "Fists") << seconds;
    }
}

TEST(Bodies, PutTheBatteryAwayAtOnceWhenChargingIsCancelled) {
    ShownMatch shown;
    shown.Play(1.5);
    auto& battery = shown.Of<weapons::Consumable>(shown.self);
    battery.ConsumableId = inventory::ItemsConst::Battery;
    battery.Quantity = battery.MaxUsesCount = battery.CurrentUsesCount = 1;
    // Without missing armour there would be nothing for the battery to charge.
    shown.Of<players::Character>(shown.self).Armor = 0;
    const auto& arms = shown.Of<BodyView>(shown.self).HandsObject->Get<platform::Animator>();
    // The same command starts the charging and, when given again, cancels it.
    const auto press = [&] {
        shown.Get<players::IPlayerInputHandler>().SetInputCommand(shown.self, players::EInputCommand::UseConsumable);
    };
    press();
    shown.Play(1.2);
    EXPECT_EQ(arms.StateOf(0).Name, "Charge");
    press();
    shown.Play(0.19); // just before the weapon is drawn
    EXPECT_EQ(arms.StateOf(0).Name, "Lowered");
}

TEST(Weapons, KeepTheCentreOfTheViewClearWhileInspected) {
    ShownMatch shown;
    shown.Get<IMainCameraProvider>().Get().Object().SetPosition({22, 1.5f, -30});
    // The enemy stands 10 units in front of the camera, so the inspection runs with an opponent in
    // sight.
    shown.Place(shown.enemy, {22, 0, -20});
    shown.Play(1.5);
    auto& views = shown.Of<players::AnimatorViewsCollection>(shown.self);
    const auto& arms = shown.Of<BodyView>(shown.self).HandsObject->Get<platform::Animator>();
    const platform::SceneObject& muzzle = *shown.Of<BodyView>(shown.self).FpsWeapon->FindInChildren("Muzzle");
    shown.Get<players::IAnimatorController>().StartInspect(views);
    shown.Play(2, [&] {
        const core::Vector3 place = arms.Object().ToLocal(muzzle.Position());
        // In the space of the arms, z points ahead, so the ratio is the muzzle's distance from the
        // line of sight. At z = 0.5 it must stay more than 0.04 away, in every frame of the
        // inspection.
        EXPECT_GT(std::hypot(place.x(), place.y()), 0.08f * place.z()) << "the centre must stay free";
    });
    // The parameter "Weapon Type" holds the index of the layer that animates the current weapon.
    EXPECT_EQ(arms.StateOf(static_cast<size_t>(arms.Get("Weapon Type"))).Name, "Inspect")
        << "the inspection continues with an enemy in sight";
}

TEST(Weapons, PlayHandlingSoundsForTheLocalPlayer) {
    ShownMatch shown;
    shown.Play(1.5);
    std::vector<std::string> played;
    core::Lifetime subscriptions;
    // Only clips whose names end in "Weapon" are kept, so shots, steps and other sounds can't
    // disturb the expected order. The lifetime is declared after the list and ends first, so no
    // callback can write to a destroyed list.
    shown.Get<shell::ISoundController>().OnDebugSoundPlay.Subscribe(subscriptions,
                                                                    [&](const shell::DebugSoundData& sound) {
                                                                        if (sound.ClipName.ends_with("Weapon")) {
                                                                            played.push_back(sound.ClipName);
                                                                        }
                                                                    });
    auto& arms = shown.Get<weapons::IPlayerArmsHelper>();
    auto& views = shown.Of<players::AnimatorViewsCollection>(shown.self);
    // Five actions give three sounds: ending the inspection adds none, and aiming on and off adds
    // one between them. The pauses keep each action apart from the next.
    views.Hands->StartInspect();
    shown.Play(0.2);
    views.Hands->StopInspect();
    shown.Play(0.4);
    arms.ChangeAiming(shown.self);
    shown.Play(0.4);
    arms.ChangeAiming(shown.self);
    shown.Play(0.4);
    EXPECT_TRUE(arms.TryToSelectNextWeapon(shown.self));
    shown.Play(1);
    EXPECT_THAT(played, testing::ElementsAre("InspectWeapon", "RaiseWeapon", "HolsterWeapon"));
}

TEST(Players, KeepTheirPositionWhenTheirSkinChanges) {
    ShownMatch shown;
    shown.Play(1);
    BodyView& own = shown.Of<BodyView>(shown.self);
    const core::Vector3 place = own.BodyObject->Position();
    match::DebugCommandHandler(shown.match.Container()).Do(match::ChangeSkinCommand{shown.self, "Miner"});
    shown.Play(1);
    // The body is read through own again, because changing the skin replaces the object. Its name
    // proves that the replacement took place.
    EXPECT_EQ(own.BodyObject->Name(), "Miner");
    EXPECT_LT(own.BodyObject->Position().distance(place), 0.01f);
    EXPECT_TRUE(own.HandsObject && own.FpsWeapon) << "the weapon must be visible again";
}

TEST(Players, GetAFreshBodyWhenTheirSkinChanges) {
    ShownMatch shown;
    shown.Place(shown.enemy, {22, 0, -35});
    shown.Play(1.5);
    shown.Get<players::ICharacterController>().SetHealth(shown.enemy, 0);
    shown.Of<players::Character>(shown.enemy).Health = 0;
    shown.Play(0.5);
    BodyView& view = shown.Of<BodyView>(shown.enemy);
    ASSERT_TRUE(view.RagdollEnabled);
    // Switching off the animator view leaves the body in a state that a fresh one must not
    // inherit.
    shown.Of<players::AnimatorViewsCollection>(shown.enemy).Body->SetEnabled(false);
    // The signal carries the skin that the player already has, so the reset must follow from the
    // signal itself and not from a different skin name.
    shown.Get<players::IPlayerBus>().Fire(
        players::SkinChangedSignal{shown.enemy, shown.Of<players::Profile>(shown.enemy).Skin, EPlayerType::Bot});
    shown.Play(0.5);
    EXPECT_FALSE(view.Ragdoll->IsEnabled());
    EXPECT_TRUE(view.BodyObject->FindInChildren("Head")->FindAllInChildren<platform::MeshView>().front()->IsEnabled());
}

TEST(HealthLevel, IsReportedOnlyWhenItChanges) {
    ShownMatch shown;
    shown.Get<LocalPlayerHealthLevelSettings>() = {.LowHealthPercent = 30, .CriticalHealthPercent = 15};
    shown.Play(0.5);
    std::vector<EHealthLevel> received;
    core::Lifetime lifetime;
    shown.Get<IClientPlayerBusSubscriber>().Subscribe<LocalPlayerHealthLevelChangedSignal>(
        lifetime,
        [&](const LocalPlayerHealthLevelChangedSignal& signal) { received.push_back(signal.NewHealthLevel); });
    auto& character = shown.Of<players::Character>(shown.self);
    const float most = character.CurrentModel.HealthMaximum;
    // The start is Normal, so 90 % reports nothing. 29.9 % gives Low, and 15 % is still Low
    // because only values below a limit count. 14.9 % gives Critical, 10 % changes nothing, and
    // exactly 30 % is Normal again.
    for (const float percent : {90.0f, 29.9f, 15.0f, 14.9f, 10.0f, 30.0f}) {
        character.Health = most * percent / 100;
        // The notificator is updated by hand after each value, so none is skipped between frames.
        shown.Get<LocalPlayerHealthLevelNotificator>().Update(0);
    }
    using enum EHealthLevel;
    EXPECT_THAT(received, testing::ElementsAre(Low, Critical, Normal));
}

TEST(Teams, AlwaysShowThePlayersOwnTeamInTheSameColour) {
    ShownMatch shown;
    const auto& styles = shown.Get<ITeamColorStyleProvider>();
    const platform::Color own = styles.GetTeamColor(EPlayerTeam::Bravo);
    EXPECT_NE(own, styles.GetTeamColor(EPlayerTeam::Alpha));
    // The local player moves from Bravo to Golf. Colours depend on whose side a team is on, so
    // Golf takes over the own colour and Bravo now looks like the enemy team Alpha.
    shown.Of<players::Character>(shown.self).Team = EPlayerTeam::Golf;
    EXPECT_EQ(styles.GetTeamColor(EPlayerTeam::Golf), own);
    EXPECT_EQ(styles.GetTeamColor(EPlayerTeam::Bravo), styles.GetTeamColor(EPlayerTeam::Alpha));
}

TEST(Teams, GiveEachPlayerTheirOwnColourInFreeForAll) {
    ShownMatch shown;
    // The mode changes after the match was built, so the provider has to consult the current rules
    // when asked for a colour.
    shown.Get<match::MatchRules>().Mode = game::EGameMode::SoloDeathmatch;
    std::set<std::string> colors;
    for (const core::EntityId player : shown.match.Players()) {
        const platform::Color color = shown.Get<ITeamColorStyleProvider>().GetPlayerColor(player);
        colors.insert(core::Format("{0} {1} {2}", color.r, color.g, color.b));
        // A colour is close to white only if all three channels are high, so it is enough that the
        // smallest stays below 0.8.
        EXPECT_LT(std::min({color.r, color.g, color.b}), 0.8f) << "only the player's own arrow on the minimap is white";
    }
    EXPECT_EQ(colors.size(), 10u);
}

} // namespace battle
