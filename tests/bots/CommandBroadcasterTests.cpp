/*
 * Plays a Deathmatch with bots for one minute of game time and counts the commands sent, by type.
 * The fixed seed sets the match's random choices, and the first alternative of the command data
 * must never be sent.
 */
#include "bots/HeadlessMatch.h"
#include "match/Commands.h"
#include "match/GameModeHelper.h"
#include "match/RemoteEventsSender.h"

#include <gtest/gtest.h>

#include <array>

namespace match {

TEST(CommandBroadcaster, SendsEveryKindOfCommandDuringAMatch) {
    struct Listener final : core::Implements<IRemoteEventsSender> {
        void OnAddCommand(const CommandData& command) override { ++commands[command.Data.index()]; }
        std::array<int, 4> commands{}; // number of commands by type
    };
    auto listener = std::make_unique<Listener>();
    // Taken before the listener moves into the container. Moving the pointer leaves the object in
    // place, so the reference stays valid while the container keeps it.
    const std::array<int, 4>& commands = listener->commands;
    auto info = GameModeHelper::GetFirstMatch(game::EGameMode::Deathmatch, game::EScene::DeathmatchDay);
    info.RandomSeed = 1;
    bots::HeadlessMatch match(info, {},
                              [&](core::Container& container) { container.BindInstance(std::move(listener)); });
    for (int frame = 0; frame < 60 * match.FramesPerSecond; ++frame) {
        match.Frame();
    }
    const auto [none, attacks, hits, loot] = commands;
    EXPECT_EQ(none, 0);
    EXPECT_GT(attacks, 0);
    EXPECT_GT(hits, 0);
    EXPECT_GT(loot, 0);
}

} // namespace match
