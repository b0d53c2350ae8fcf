#include "bots/BotMatch.h"
#include "bots/aiming/AiAiming.h"
#include "bots/navigation/PathFollowing.h"
#include "debugging/BotGizmos.h"
#include "debugging/BotPanels.h"

namespace debugging {

namespace {

/// A bot, and the lines of one kind of drawing.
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

TEST(BotGizmos, DrawForTheSelectedBotOrForAll) {
    Drawn match;
    AISensorsHearingDebugGizmo gizmo(match.players, match.Entities(), match.lines);
    EXPECT_EQ(match.LinesOf(gizmo), 0u);
    match.players.SelectPlayer(match.enemy); // no bot
    EXPECT_EQ(match.LinesOf(gizmo), 0u);
    match.players.SelectPlayer(match.bot);
    const size_t ofOne = match.LinesOf(gizmo);
    EXPECT_GT(ofOne, 0u);
    for (const platform::DebugLines::Line& line : match.lines.Lines()) {
        EXPECT_NEAR(line.from.distance(match.Ai().Transform->Position()), match.Ai().CurrentProperties.HearingDistance,
                    0.1f);
    }
    match.Join(3, players::EPlayerType::Bot, players::EPlayerTeam::Bravo, {3, 0, -33});
    gizmo.DrawAllPlayers = true;
    EXPECT_EQ(match.LinesOf(gizmo), 2 * ofOne);
}

TEST(BotGizmos, ShowEachAimAndEachLostWayOnce) {
    Drawn match;
    match.players.SelectPlayer(match.bot);
    AimingDebugGizmo aim(match.players, match.Entities(), match.lines);
    match.Ai().Aiming->DrawDebugInfo = false;
    EXPECT_EQ(match.LinesOf(aim), 0u);
    match.Follow(R"({"AimToPoint": {"Target": "$EnemyPosition"}})");
    match.Play(match.Frame);
    EXPECT_GT(match.LinesOf(aim), 0u);
    EXPECT_EQ(match.LinesOf(aim), 0u);

    PathDebugGizmo path(match.players, match.Entities(), match.lines);
    match.Of<bots::PathFollowingComponent>(match.bot).DebugLastErrorDestination = core::Vector3(5, 0, 5);
    match.lines.Advance(1);
    EXPECT_GT(match.LinesOf(path), 0u);
    EXPECT_EQ(match.LinesOf(path), 0u);
    match.lines.Advance(9.5f);
    EXPECT_FALSE(match.lines.Lines().empty());
    match.lines.Advance(1);
    EXPECT_TRUE(match.lines.Lines().empty());
}

TEST(BotPanels, TellWhoIsBoredAndHowStrongBotsAre) {
    bots::BotMatch match;
    auto& settings = match.Get<bots::AiSettings>();
    const BoredomDebugPanel boredom(settings, match.Get<bots::BoredomDetectionController>(),
                                    match.Get<bots::BoredomDirector>());
    const DynamicDifficultyDebugPanel difficulty(match.Get<core::EntitiesContext>(), settings,
                                                 match.Get<match::ITeamStatistics>());
    EXPECT_EQ(difficulty.Rows()[0].Content, "0 - 0");
    EXPECT_EQ(difficulty.Rows()[1].Content, "None x 0");
    match.Play(4);
    EXPECT_EQ(boredom.Rows()[0].Title, core::Format("Id: {0}", match.enemy));
    EXPECT_EQ(boredom.Rows()[0].Content, core::Format("{0}", match.bot));
    settings.BoredomDetectionEnabled = settings.DynamicDifficultyEnabled = false;
    EXPECT_EQ(boredom.Rows()[0].Title, "Disabled");
    EXPECT_EQ(difficulty.Rows()[0].Content, "Disabled");
}

} // namespace debugging
