/*
 * Follows the goals of a running match and checks how tall their markers are indoors. The Gunfight
 * test is one long sequence in which each stage needs the one before: the timer nears its end, is
 * stopped, runs out, and then players step up to the flag. Recorded sounds tell which side is
 * capturing it.
 */
#include "battle/ShownMatch.h"
#include "battle/map/GoalBoard.h"
#include "match/Timers.h"
#include "match/modes/GunfightBombs.h"
#include "match/states/GameplayStates.h"
#include "players/damage/DamageServices.h"
#include "shell/audio/Sounds.h"

#include <gtest/gtest.h>

namespace battle {

namespace {

int Count(const GoalBoard& board, Goal::Kind kind) {
    return static_cast<int>(std::ranges::count(board.Goals(), kind, &Goal::kind));
}

} // namespace

TEST(GoalBoard, ShowsBombsInTheLastSecondsAndThenTheFlag) {
    core::SeedProcess(1); // selects the map
    ShownMatch match;
    match.project.Get<game::IGameModeSwitcher>().SwitchForLocalRandomScene(game::EGameMode::Gunfight);
    match.Play(1);
    const auto& board = match.Get<GoalBoard>();
    auto& timer = match.Get<match::ITimer>();
    EXPECT_TRUE(board.Goals().empty());
    timer.SetTime(9);
    match.Play(0.1);
    // The bombs have had time to appear while the timer ran. Playing on with the timer stopped
    // gives the board a chance to drop them, which it must not do.
    timer.SetEnable(false);
    match.Play(0.1);
    EXPECT_EQ(Count(board, Goal::Kind::Bomb), match.Get<match::GunfightBombsSettings>().BombCount)
        << "bombs must be shown even while the timer is stopped";
    timer.SetEnable(true);

    // The timer has to be enabled again by now, or these last 0.1 seconds would never run out.
    timer.SetTime(0.1f);
    match.Play(0.5);
    ASSERT_EQ(board.Goals().size(), 1u) << "the bombs have exploded";
    ASSERT_EQ(board.Goals()[0].kind, Goal::Kind::Flag);
    EXPECT_EQ(board.Goals()[0].progress, 0);

    std::vector<std::string> played;
    core::Lifetime subscriptions;
    match.Get<shell::ISoundController>().OnDebugSoundPlay.Subscribe(
        subscriptions, [&](const shell::DebugSoundData& sound) { played.push_back(sound.ClipName); });
    const auto ticks = [&](const char* name) { return std::ranges::count(played, name); };
    const core::Vector3 flag = board.Goals()[0].position;
    const std::vector<core::EntityId> players = match.match.Players();
    // The last player is an opponent, who captures the flag alone at first.
    match.Place(players.back(), flag + core::Vector3(1, 0, 0));
    match.Play(1.5);
    EXPECT_FALSE(board.Goals()[0].isLocalPlayerThere);
    EXPECT_GE(ticks("TickTheirs"), 1);
    match.Place(players.front(), flag + core::Vector3(-1, 0, 0));
    match.Play(0.2);
    EXPECT_TRUE(board.Goals()[0].isContested);
    // The damage is far above any health, so the opponent leaves the flag to the local player.
    match.Get<players::IDamageController>().AddDamage(players.back(), {.Dealer = match.self, .Amount = 9999});
    // Ticks from the opponent's capture would otherwise be counted below.
    played.clear();
    match.Play(2.5);
    EXPECT_TRUE(board.Goals()[0].isLocalPlayerThere);
    // Half after 2.5 seconds means that a whole capture takes about 5 seconds; the tolerance of
    // 0.06 is worth 0.3 seconds.
    EXPECT_NEAR(board.Goals()[0].progress, 0.5f, 0.06f);
    EXPECT_GE(ticks("TickOurs"), 2);
    EXPECT_EQ(ticks("TickTheirs"), 0);
}

TEST(GoalViews, PolesDontReachThroughTheCeiling) {
    ShownMatch match;
    match.match.SwitchForLocal(game::EGameMode::Domination, game::EScene::DominationGF01);
    match.Play(0.5);
    constexpr float Ceiling = 2.7f;
    int indoors = 0;
    for (const auto& part : match.host.Tree().Find("Goals")->Children()) {
        const core::Vector3 position = part->Position();
        if (std::abs(position.x()) > 10) { // point B is in the middle, under an opening
            EXPECT_LT(position.y(), Ceiling);
            ++indoors;
        }
    }
    // Without this count, the test would pass even if no marker had been found indoors.
    EXPECT_GT(indoors, 0);
}

} // namespace battle
