#include "match/Game.h"
#include "match/MatchStatus.h"
#include "match/modes/Gunfight.h"

#include <gmock/gmock.h>

namespace match {

namespace {

using enum game::EPlayerTeam;

struct Rounds : Game {
    explicit Rounds(const StandaloneMatchSettings& settings = {}) : Game(EGameMode::Gunfight, settings) {}

    void Begin(EVictoryCondition condition, float seconds = 40) {
        GunfightSettings& rules =
            *container.Get<GameModesConfig>().GetGunfightSettings(game::EGameSubMode::GunfightCore);
        rules.VictoryCondition = condition;
        rules.CommonSettings.MatchDuration = seconds;
        rules.DurationWithoutBombs = seconds;
        rules.CommonSettings.WaitForRespawn = 1;
        Again();
    }
    void Hit(const std::vector<int>& players) {
        for (const int player : players) {
            Get<players::IDamageController>().AddDamage(Id(player), {.Amount = 1000});
        }
        Play(0.1f);
    }
    void GoToFlag(int player) {
        const auto sideways = static_cast<float>(player % 3);
        Put(player,
            Get<IGunfightFlagController>().GetFlagPosition() + core::Vector3(sideways - 1, 0, player < 5 ? 1 : -1));
    }
    void ExpectEnd(EGameOverType type, game::EPlayerTeam winner) {
        EXPECT_EQ(State(), EGameplayState::GameOver);
        ASSERT_EQ(ends.size(), 1u);
        EXPECT_EQ(ends[0].GameOverType, type);
        EXPECT_EQ(ends[0].WinnerTeam, winner);
    }
};

} // namespace

TEST(Gunfight, IsWonByTheLastTeamAliveOrByCapturingTheFlag) {
    using enum EVictoryCondition;
    Rounds game;
    game.Begin(Dominate);
    game.Hit({5, 6, 7, 8, 0});
    EXPECT_EQ(game.State(), EGameplayState::GameProcess);
    game.Play(2);
    game.Hit({9});
    game.ExpectEnd(EGameOverType::Died, Alpha);
    game.Hit({1, 2, 3, 4});
    EXPECT_EQ(game.Get<IGameOverController>().GameOverInfo().WinnerTeam, Alpha) << "later deaths change nothing";

    game.Begin(Dominate, 5);
    auto& entities = game.Get<core::EntitiesContext>();
    ASSERT_EQ(entities.Count<Bomb>(), game.Get<GunfightBombsSettings>().BombCount);
    const core::EntityId bomb = entities.TryGetSingle<Bomb>().first;
    game.Put(0, entities.Get<physics::PhysTransform>(bomb)->Position() + core::Vector3(1, 0, 1));
    auto& victim = game.Of<players::Character>(0);
    victim.Armor = 0;
    victim.Health = 1;
    game.Play(3);
    EXPECT_EQ(game.State(), EGameplayState::Custom1);
    EXPECT_TRUE(IsDead(victim)) << "killed by a nearby bomb";
    game.GoToFlag(1);
    game.Play(4);
    game.GoToFlag(6);
    game.Play(4);
    EXPECT_EQ(game.Get<IFlagCapturingController>().CurrentCaptureTeam(), None);
    game.Hit({6});
    game.Play(4.7f);
    EXPECT_EQ(game.State(), EGameplayState::Custom1) << "the capture started over";
    game.Play(0.4f);
    game.ExpectEnd(EGameOverType::Flag, Alpha);

    game.Begin(Destroy);
    game.Hit({0, 1, 2, 3, 4, 5, 6, 7, 8, 9});
    game.ExpectEnd(EGameOverType::Died, None);

    game.Begin(Destroy);
    game.Hit({5, 6, 7, 8});
    game.Get<players::IPlayersManager>().Remove(game.Id(9));
    game.Play(0.1f);
    game.ExpectEnd(EGameOverType::Died, Alpha); // the last enemy has left
}

TEST(Gunfight, ContinuesWhileANewPlayerIsAlive) {
    Rounds game;
    game.Begin(EVictoryCondition::Destroy);
    game.Hit({5, 6, 7, 8});
    game.Get<players::IPlayersSpawner>().Spawn(game.Get<players::IPlayersInfoDatabase>().Values()[8], {}, {});
    game.Get<players::IPlayerBus>().Fire(
        players::PlayerDeadSignal{game.Of<players::Player>(9), game.Of<players::Player>(0), {}});
    game.Play(0.1f);
    EXPECT_EQ(game.State(), EGameplayState::GameProcess);
}

TEST(Gunfight, RespawnsDeadPlayersIfOnlyTheFlagCounts) {
    Rounds game;
    game.Begin(EVictoryCondition::Capture);
    EXPECT_EQ(game.State(), EGameplayState::Custom1);
    EXPECT_EQ(game.Get<core::EntitiesContext>().Count<Bomb>(), 0u);
    game.Hit({5, 6, 7, 8, 9});
    game.Get<players::IPlayersManager>().Remove(game.Id(9));
    game.Play(1.5f);
    EXPECT_EQ(game.State(), EGameplayState::Custom1) << "even when a dead player leaves";
    EXPECT_TRUE(IsAlive(game.Of<players::Character>(5)));
    game.Of<players::Character>(5).CurrentModel.CaptureFlagSpeed = 2;
    game.GoToFlag(5);
    game.Play(2.8f);
    game.ExpectEnd(EGameOverType::Flag, Bravo);
}

TEST(Gunfight, EndsInADrawWhenTheTimeIsUpIfNobodyFights) {
    for (const game::EGameSubMode variant : GameModeHelper::GetSubModes(EGameMode::Gunfight)) {
        SCOPED_TRACE(core::EnumName(variant));
        players::MatchInfo info = GameModeHelper::GetFirstMatch(EGameMode::Gunfight, game::EScene::GF01);
        info.GameSubMode = variant;
        StandaloneMatch match(info);
        constexpr float FrameSeconds = 0.1f;
        constexpr float SecondsAfterBombs = 120;
        const bool hasBombs = match.Get<IGunfightSettings>().VictoryCondition() == EVictoryCondition::Dominate;
        const float duration = match.Get<ICommonSettingsHelper>().MatchDuration() + (hasBombs ? SecondsAfterBombs : 0);
        float seconds = 0;
        for (; seconds < 2 * duration && !match.IsOver(); seconds += FrameSeconds) {
            match.Frame(FrameSeconds);
        }
        EXPECT_NEAR(seconds, duration, 1);
        EXPECT_EQ(match.Get<IGameOverController>().GameOverInfo(), GameOverInfo());
    }
}

TEST(Gunfight, LetsACaptureFinishAfterTheTimeIsUp) {
    for (const bool isDisturbed : {false, true}) {
        SCOPED_TRACE(isDisturbed);
        Rounds game;
        game.Begin(EVictoryCondition::Capture, 10);
        game.Play(5.5f);
        game.GoToFlag(1);
        game.Play(3);
        EXPECT_EQ(game.State(), EGameplayState::Custom1);
        if (isDisturbed) {
            game.GoToFlag(6);
            game.Play(0.2f);
            game.ExpectEnd(EGameOverType::Timer, None);
        } else {
            game.Play(2.2f);
            game.ExpectEnd(EGameOverType::Flag, Alpha);
        }
    }
}

TEST(Gunfight, DeadBodiesThatFallOntoTheFlagDontContestIt) {
    Rounds game;
    game.Begin(EVictoryCondition::Capture);
    game.Put(6, game.Get<IGunfightFlagController>().GetFlagPosition() + core::Vector3(1, 3, 0));
    game.Hit({6});
    game.Play(0.8f, [&] { EXPECT_FALSE(game.Get<MatchStatus>().FindObjective({})->IsContested); });
}

TEST(Gunfight, EndsWhenTheLocalPlayerDies) {
    Rounds game({.HasLocalPlayer = true});
    game.Begin(EVictoryCondition::Dominate);
    game.Hit({1});
    EXPECT_EQ(game.State(), EGameplayState::GameProcess);
    game.Hit({0});
    game.ExpectEnd(EGameOverType::Died, Bravo);
}

} // namespace match
