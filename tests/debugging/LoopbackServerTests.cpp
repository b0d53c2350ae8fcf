#include "app/game/Game.h"
#include "battle/players/LocalPlayer.h"
#include "core/entities/EntitiesContext.h"
#include "debugging/loopback/LoopbackServer.h"
#include "physics/PhysTransform.h"
#include "players/movement/CharacterContext.h"

#include <gtest/gtest.h>

namespace debugging {

using platform::Key;

/// The keys control a player in a match that the loopback server simulates.
TEST(LoopbackServer, MovesPlayersWithFewInputCommands) {
    app::Game game({.mode = game::EGameMode::Deathmatch,
                    .map = "Arena",
                    .seed = 1,
                    .isReplicated = true,
                    .matchTools = {InstallLoopbackServer()}});
    game.StartMatch();
    int commands = 0;
    std::set<players::ECharacterState> states;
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
    EXPECT_LE(commands, 4) << "a command is sent once, and again if it had no effect";
}

TEST(LoopbackServer, ShowsBattleRoyalesOnceEveryoneHasJumped) {
    constexpr double Patience = 30; // seconds, including the flight
    app::Game game({.mode = game::EGameMode::BattleRoyale,
                    .seed = 1,
                    .isReplicated = true,
                    .matchTools = {InstallLoopbackServer()}});
    game.StartMatch();
    const auto self = [&] { return game.Match().Get<battle::ILocalPlayerProvider>().EntityId(); };
    for (double passed = 0; passed < Patience && self().IsNull(); passed += 1.0 / 60) {
        game.Host().Advance(1.0 / 60);
    }
    EXPECT_FALSE(self().IsNull());
}

} // namespace debugging
