/*
 * Counts the debug lines that bot gizmos add to the line buffer of a match with a bot and an
 * enemy. A gizmo is drawn by calling it directly, and the growth of the buffer tells how much it
 * drew. The selected player and the switch for all players decide whose lines appear.
 */
#include "bots/BotMatch.h"
#include "bots/aiming/AiAiming.h"
#include "bots/navigation/PathFollowing.h"
#include "debugging/BotGizmos.h"

namespace debugging {

namespace {

/// A match with a bot. LinesOf() counts the lines that a gizmo draws.
struct Drawn : bots::BotMatch {
    template <class T>
    size_t LinesOf(T& gizmo) {
        const size_t before = lines.Lines().size();
        gizmo.OnGizmo();
        return lines.Lines().size() - before;
    }
    core::EntitiesContext& Entities() { return Get<core::EntitiesContext>(); }

    DebugPlayersController players;
    platform::DebugLines lines;
};

} // namespace

TEST(BotGizmos, AppearForTheSelectedBotOrForAllBots) {
    Drawn match;
    AISensorsHearingDebugGizmo gizmo(match.players, match.Entities(), match.lines);
    EXPECT_EQ(match.LinesOf(gizmo), 0u);
    match.players.SelectPlayer(match.enemy); // not a bot
    EXPECT_EQ(match.LinesOf(gizmo), 0u);
    match.players.SelectPlayer(match.bot);
    const size_t ofOne = match.LinesOf(gizmo);
    EXPECT_GT(ofOne, 0u);
    // The buffer holds nothing but the lines of the selected bot here, so each must start at
    // hearing distance from it.
    for (const platform::DebugLines::Line& line : match.lines.Lines()) {
        EXPECT_NEAR(line.from.distance(match.Ai().Transform->Position()), match.Ai().CurrentProperties.HearingDistance,
                    0.1f);
    }
    match.Join(3, players::EPlayerType::Bot, players::EPlayerTeam::Bravo, {3, 0, -33});
    gizmo.DrawAllPlayers = true;
    // Two bots give twice the lines: the selected one isn't drawn twice, and the enemy adds none.
    EXPECT_EQ(match.LinesOf(gizmo), 2 * ofOne);
}

TEST(BotGizmos, ShowEachAimAndEachFailedPathOnce) {
    Drawn match;
    match.players.SelectPlayer(match.bot);
    AimingDebugGizmo aim(match.players, match.Entities(), match.lines);
    match.Ai().Aiming->DrawDebugInfo = false;
    EXPECT_EQ(match.LinesOf(aim), 0u);
    match.Follow(R"({"AimToPoint": {"Target": "$EnemyPosition"}})");
    match.Play(match.Frame);
    EXPECT_GT(match.LinesOf(aim), 0u);
    // No frame was played since the last call, so the same aim must not be drawn again.
    EXPECT_EQ(match.LinesOf(aim), 0u);

    PathDebugGizmo path(match.players, match.Entities(), match.lines);
    match.Of<bots::PathFollowingComponent>(match.bot).DebugLastErrorDestination = core::Vector3(5, 0, 5);
    match.lines.Advance(1);
    EXPECT_GT(match.LinesOf(path), 0u);
    EXPECT_EQ(match.LinesOf(path), 0u);
    match.lines.Advance(9.5f);
    EXPECT_FALSE(match.lines.Lines().empty());
    // Lines are still there 9.5 seconds after the path was drawn and must be gone at 10.5.
    match.lines.Advance(1);
    EXPECT_TRUE(match.lines.Lines().empty());
}

} // namespace debugging
