/*
 * Runs replicated matches with the loopback server installed and advances the host by hand in
 * fixed steps. One test holds keys down and counts the input commands that this causes, one
 * compares the drawn heads of running players with their hit boxes, and one waits until the local
 * player of a battle royale exists. All of them use the same seed.
 */
#include "app/game/Game.h"
#include "battle/players/BodyView.h"
#include "battle/players/LocalPlayer.h"
#include "core/entities/EntitiesContext.h"
#include "debugging/loopback/LoopbackServer.h"
#include "physics/PhysTransform.h"
#include "players/movement/CharacterContext.h"

#include <gtest/gtest.h>

#include <cmath>

namespace debugging {

using platform::Key;

static app::GameSettings ReplicatedDeathmatch() {
    return {.mode = game::EGameMode::Deathmatch,
            .map = "Arena",
            .seed = 1,
            .isReplicated = true,
            .matchTools = {InstallLoopbackServer()}};
}

/// The keys control a player in a match that the loopback server simulates.
TEST(LoopbackServer, MovesPlayersWithFewInputCommands) {
    app::Game game(ReplicatedDeathmatch());
    game.StartMatch();
    int commands = 0;
    std::set<players::ECharacterState> states;
    // Notes the state of the local player after every step, so that a short sprint isn't missed.
    // The id is looked up anew each time, and a step without a character context is skipped.
    const auto play = [&](double seconds) {
        for (double passed = 0; passed < seconds; passed += 1.0 / 60) {
            game.Host().Advance(1.0 / 60);
            game.Host().Input().BeginFrame();
            const core::EntityId self = game.Match().Get<battle::ILocalPlayerProvider>().EntityId();
            if (const auto* context = game.Match().Get<players::ICharacterContextDatabase>().TryGet(self)) {
                states.insert(context->CurrentState);
            }
        }
    };
    // The player must have spawned within this time, because the start position is read right
    // after it. Commands sent until then aren't counted.
    play(2.5);
    core::Lifetime end;
    game.Match().Get<players::IPlayerInputHandler>().InputCommand.Subscribe(end, [&] { ++commands; });
    const core::EntityId self = game.Match().Get<battle::ILocalPlayerProvider>().EntityId();
    const core::Vector3 start = game.Match().Get<core::EntitiesContext>().Get<physics::PhysTransform>(self)->Position();

    platform::Input& input = game.Host().Input();
    input.SetKey(Key::W, true);
    play(0.5);
    input.SetKey(Key::Shift, true);
    play(1);
    EXPECT_GT(game.Match().Get<core::EntitiesContext>().Get<physics::PhysTransform>(self)->Position().distance(start),
              5);
    EXPECT_TRUE(states.contains(players::ECharacterState::Sprint));
    // W and Shift are two changes, and each may be sent twice, which makes four.
    EXPECT_LE(commands, 4) << "a command is sent once, and again if it had no effect";
}

/// Their hit boxes follow the drawn body a frame later, which must not bend it.
TEST(LoopbackServer, ShowsRunningPlayersWithTheirHeadInItsHitBox) {
    constexpr int FramesPerSecond = 30;
    constexpr float MinSpeed = 5;
    app::Game game(ReplicatedDeathmatch());
    game.StartMatch();
    int heads = 0;
    int outside = 0;
    for (int frame = 0; frame < 12 * FramesPerSecond; ++frame) {
        game.Host().Advance(1.0 / FramesPerSecond);
        game.Host().Input().BeginFrame();
        auto& entities = game.Match().Get<core::EntitiesContext>();
        for (auto&& [id, context] : game.Match().Get<players::ICharacterContextDatabase>().All()) {
            const auto* body = entities.TryGet<battle::BodyView>(id);
            const bool isRunning = context.CurrentState == players::ECharacterState::OnGround &&
                                   context.PlayerRigidbody->Velocity.length() > MinSpeed;
            // Skips bodies that aren't drawn, ragdolls, and players who are slow or in another
            // state than OnGround.
            if (!body || !body->BodyObject || body->RagdollEnabled || !isRunning) {
                continue;
            }
            // Undoing the rotation of the chest gives the place of the head's hit box as seen from
            // the chest. The drawn head is converted to the body's own axes below, so the two can
            // be compared whichever way the player faces.
            const physics::PhysTransform& chest = *context.Body->BodyHitCollider;
            const core::Vector3 box =
                quatRotate(chest.Rotation().inverse(), context.Body->HeadHitCollider->Position() - chest.Position());
            const core::Vector3 head = body->BodyObject->FindInChildren("Head")->ToWorld({0, 0.22f, 0.02f});
            const core::Vector3 offset = body->BodyObject->ToLocal(head) - box;
            ++heads;
            // Height is ignored. An offset of 0.12 in both x and z has a length of about 0.17 and
            // counts as outside.
            outside += std::hypot(offset.x(), offset.z()) > 0.15f;
        }
    }
    EXPECT_GT(heads, 200);
    // Fewer than one head in fifty may be outside: with 1000 heads, at most 19.
    EXPECT_LT(outside, heads / 50);
}

TEST(LoopbackServer, ShowsBattleRoyalesOnceEveryoneHasJumped) {
    constexpr double Patience = 30; // seconds, including the flight
    app::Game game({.mode = game::EGameMode::BattleRoyale,
                    .seed = 1,
                    .isReplicated = true,
                    .matchTools = {InstallLoopbackServer()}});
    game.StartMatch();
    const auto self = [&] { return game.Match().Get<battle::ILocalPlayerProvider>().EntityId(); };
    // Stops at the first step in which the local player has an id, or after 30 seconds of game
    // time.
    for (double passed = 0; passed < Patience && self().IsNull(); passed += 1.0 / 60) {
        game.Host().Advance(1.0 / 60);
    }
    EXPECT_FALSE(self().IsNull());
}

} // namespace debugging
