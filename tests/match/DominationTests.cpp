#include "core/config/Json.h"
#include "match/Game.h"
#include "match/MatchStatus.h"
#include "match/modes/CapturePoints.h"
#include "match/modes/Scores.h"
#include "match/states/GameOver.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace match {

namespace {

using enum game::EPlayerTeam;

/// A Domination match in which the players only move when a test calls Stand().
struct PointsGame : Game {
    PointsGame() : Game(EGameMode::Domination) { Listen(); }

    void Listen() {
        received.clear();
        Get<ICaptureBusSubscriber>().Subscribe<CapturePointStateChangedSignal>(
            lifetime, [this](const CapturePointStateChangedSignal& signal) {
                received += core::Format("{0} {1}, ", signal.Event, signal.Team);
            });
    }
    DominationSettings& Rules() {
        return *container.Get<GameModesConfig>().GetDominationSettings(game::EGameSubMode::DominationCore);
    }
    std::vector<CapturePoint*> Points() {
        std::vector<CapturePoint*> points;
        for (CapturePoint& point : Get<core::EntitiesContext>().Values<CapturePoint>()) {
            points.push_back(&point);
        }
        return points;
    }
    /// Puts these players on the first point and all others in their bases, and plays for `seconds`.
    void Stand(const std::vector<int>& players, float seconds) {
        auto& entities = Get<core::EntitiesContext>();
        const core::EntityId point = (*entities.All<CapturePoint>().begin()).key;
        const core::Vector3 center = entities.Get<physics::PhysTransform>(point)->Position();
        for (int i = 0; i < 10; ++i) {
            const bool isOnPoint = std::ranges::find(players, i) != players.end();
            const auto x = static_cast<float>(i % 5);
            Put(i, isOnPoint ? center + core::Vector3(x - 2, 0, i < 5 ? -1 : 1)
                             : core::Vector3(-10 + 2 * x, 0, i < 5 ? -31 : 31));
        }
        Play(seconds);
    }

    std::string received;
};

} // namespace

TEST(Domination, TeamsCapturePointsByHoldingThemAloneForLongEnough) {
    struct Stay {
        const char* what;
        std::vector<int> players; // indices of those on the point; 0 to 4 are on team Alpha
        float seconds;
        game::EPlayerTeam owner;
        game::EPlayerTeam timerTeam;
        float timer;
        const char* received;
    };
    PointsGame game;
    const CapturePoint& point = *game.Points().front();
    EXPECT_EQ(point.Name, 'A');
    for (const Stay& stay :
         {Stay{"one player captures", {0}, 5, None, Alpha, 5, "StartCapturing Alpha, "},
          {"nobody on it: progress decays", {}, 3, None, Alpha, 2.4f, "CancelCapturing None, "},
          {"an enemy undoes the rest and starts capturing", {5}, 4, None, Bravo, 1.5f, "StartCapturing Bravo, "},
          {"both teams on it: progress stops", {5, 0}, 4, None, Bravo, 1.5f, "CancelCapturing None, "},
          {"three players are faster", {5, 6, 7}, 6, None, Bravo, 8.6f, "StartCapturing Bravo, "},
          {"and capture it", {5, 6, 7}, 2, Bravo, None, 0, "Captured Bravo, "},
          {"nobody on it: they keep it", {}, 20, Bravo, None, 0, "CancelCapturing Bravo, "},
          {"Alpha half captures it", {1}, 5, Bravo, Alpha, 5, "StartCapturing Alpha, "},
          {"that progress decays too", {}, 7, Bravo, None, 0, "CancelCapturing Bravo, "},
          {"captured in one go", {1}, 10.5f, Alpha, None, 0, "StartCapturing Alpha, Captured Alpha, "}}) {
        SCOPED_TRACE(stay.what);
        game.received.clear();
        game.Stand(stay.players, stay.seconds);
        EXPECT_EQ(point.CurrentTeam, stay.owner);
        EXPECT_EQ(point.TimerTeam, stay.timerTeam);
        EXPECT_NEAR(point.CaptureTimer, stay.timer, 0.45f);
        EXPECT_EQ(game.received, stay.received);
    }
    const auto counts = GetCapturedPointsCount(game.Get<core::EntitiesContext>());
    EXPECT_EQ(counts.At(Alpha), 1);
    EXPECT_EQ(counts.At(None), 0);

    game.Kill(1, 5);
    EXPECT_TRUE(point.Players.empty()) << "dead players don't hold a point";
}

TEST(Domination, OwnersScoreOnlyWhileNoEnemyIsOnTheirPoint) {
    PointsGame game;
    game.Points().front()->CurrentTeam = Alpha;
    const auto& score = game.Get<IDominationScoreController>();
    const auto earn = [&](const std::vector<int>& players) {
        game.Stand(players, 0.5f);
        const int32_t before = score.GetTeamScore(Alpha);
        game.Play(3);
        return score.GetTeamScore(Alpha) - before;
    };
    EXPECT_NEAR(earn({}), 3, 1);
    EXPECT_NEAR(earn({0}), 3, 1);
    EXPECT_EQ(earn({0, 5}), 0);
    EXPECT_EQ(earn({5}), 0);
    EXPECT_EQ(score.GetTeamScore(Bravo), 0);
}

TEST(Domination, ScoresTheSameAtAnyFrameRate) {
    for (const int framesPerSecond : {15, 30, 60, 144}) {
        PointsGame game;
        game.Points().front()->CurrentTeam = Alpha;
        const int32_t before = game.Get<IDominationScoreController>().GetTeamScore(Alpha);
        for (int frame = 0; frame < 60 * framesPerSecond; ++frame) {
            game.Frame(1.0f / static_cast<float>(framesPerSecond));
        }
        EXPECT_NEAR(game.Get<IDominationScoreController>().GetTeamScore(Alpha) - before, 60, 1) << framesPerSecond;
    }
}

TEST(Domination, EndsAtTheScoreLimitOrWhenTheTimeIsUp) {
    struct End {
        const char* what;
        int32_t limit;
        std::vector<game::EPlayerTeam> owners;
        EGameOverType type;
        game::EPlayerTeam winner;
    };
    PointsGame game;
    for (const End& end : {End{"by points", 4, {Bravo, Bravo, Alpha}, EGameOverType::Points, Bravo},
                           {"with the first point", 0, {None, Alpha, None}, EGameOverType::Points, Alpha},
                           {"by time", 100, {Alpha, Bravo, Bravo}, EGameOverType::Timer, Bravo},
                           {"in a draw", 100, {Alpha, Bravo, None}, EGameOverType::Timer, None}}) {
        SCOPED_TRACE(end.what);
        game.Rules().ScoreLimit = end.limit;
        game.Rules().CommonSettings.MatchDuration = 7;
        game.Again();
        for (size_t i = 0; i < end.owners.size(); ++i) {
            game.Points()[i]->CurrentTeam = end.owners[i];
        }
        game.Play(5);
        ASSERT_EQ(game.ends.size(), 1u);
        EXPECT_EQ(game.ends[0].GameOverType, end.type);
        EXPECT_EQ(game.ends[0].WinnerTeam, end.winner);
        if (end.type == EGameOverType::Points) {
            EXPECT_EQ(game.Get<IDominationScoreController>().GetTeamScore(end.winner), end.limit);
        }
    }
    game.Points().back()->DominantTeam = Alpha;
    game.Play(12);
    EXPECT_EQ(game.Points().back()->CurrentTeam, None) << "points can't be captured after the match has ended";
}

TEST(Domination, MatchStatusListsScoresAndCapturePoints) {
    PointsGame game;
    game.Points().back()->CurrentTeam = Bravo;
    game.Stand({0}, 5);
    game.Kill(9, 0);
    const auto& matchStatus = game.Get<MatchStatus>();
    EXPECT_EQ(matchStatus.State, EGameplayState::GameProcess);
    EXPECT_NEAR(matchStatus.SecondsLeft, game.Get<ICommonSettingsHelper>().MatchDuration() - 7.5f, 1);
    EXPECT_GT(matchStatus.ScoreOf(Bravo), 3);
    EXPECT_EQ(matchStatus.ScoreOf(Alpha), 0);
    EXPECT_EQ(matchStatus.Winner, Bravo);
    EXPECT_EQ(matchStatus.Players.front().Id, game.Id(0));
    EXPECT_EQ(matchStatus.Of(game.Id(0)).Kills, 1);
    EXPECT_EQ(matchStatus.Of(game.Id(9)).Deaths, 1);
    const ObjectiveStatus& taken = matchStatus.Places.front();
    EXPECT_EQ(taken.Letter, 'A');
    EXPECT_EQ(taken.Taker, Alpha);
    EXPECT_NEAR(taken.Progress, 0.5f, 0.05f);
    EXPECT_THAT(taken.Players, ElementsAre(game.Id(0)));
    EXPECT_EQ(matchStatus.Places.back().Owner, Bravo);

    const std::string text = core::ToJson(matchStatus);
    EXPECT_EQ(core::ToJson(core::FromJson<MatchStatus>(text, "test")), text);
}

} // namespace match
