/*
 * Runs a headless deathmatch for 60 simulated seconds with a listener bound into its container,
 * which checks the events as the match sends them. Counts of commands and deaths grow over the
 * whole match, while the set of characters covers one frame, so the test clears it before each
 * frame. The totals are checked at the end.
 */
#include "bots/HeadlessMatch.h"
#include "match/GameModeHelper.h"
#include "match/RemoteEventsSender.h"
#include "players/character/Character.h"

#include <gtest/gtest.h>

#include <array>
#include <set>

namespace match {

namespace {

struct Listener final : core::Implements<IRemoteEventsSender> {
    // The variant's alternatives must keep the order of the command enum, because the payload's
    // index is compared with the enum's value.
    void OnAddCommand(core::EntityId player, const CommandData& command) override {
        EXPECT_EQ(command.PlayerId, player);
        EXPECT_EQ(command.Data.index(), static_cast<size_t>(command.Command));
        ++commands[command.Data.index()];
    }
    void OnUpdateCharacter(core::EntityId player, players::Character& character) override {
        EXPECT_TRUE(toldInFrame.insert(player.Value).second) << "one record says all";
        const bool isDead = IsDead(character);
        EXPECT_EQ(isDead, character.Health == 0);
        EXPECT_EQ(isDead, character.IsRespawnActive) << "or the dead would be taken for returned";
        deaths += isDead;
    }

    std::array<int, std::variant_size_v<CommandPayload>> commands{};
    std::set<int32_t> toldInFrame;
    int deaths = 0;
};

} // namespace

TEST(Teller, TellsCommandsAtOnceAndEachChangedCharacterOnceAFrame) {
    Listener* listener = nullptr;
    auto info = GameModeHelper::GetFirstMatch(game::EGameMode::Deathmatch, game::EScene::DeathmatchDay);
    info.RandomSeed = 1;
    bots::HeadlessMatch match(info, {}, [&](core::Container& container) {
        auto made = std::make_unique<Listener>();
        // The pointer is taken before the move, which leaves `made` empty.
        listener = made.get();
        container.BindInstance(std::move(made));
    });
    for (int frame = 0; frame < 60 * match.FramesPerSecond; ++frame) {
        listener->toldInFrame.clear();
        match.Frame();
    }
    EXPECT_GT(listener->deaths, 0);
    // A command that no player gives within the minute fails here.
    for (const int count : listener->commands) {
        EXPECT_GT(count, 0);
    }
}

} // namespace match
