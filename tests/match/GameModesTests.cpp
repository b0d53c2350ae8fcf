#include "core/LogCapture.h"
#include "core/config/Json.h"
#include "match/GameTimeProvider.h"
#include "match/MatchRules.h"
#include "match/NetworkHelper.h"

#include <gmock/gmock.h>

using game::EGameMode;
using game::EGameSubMode;
using testing::ElementsAre;

namespace match {

TEST(GameModes, GiveEachMatchItsOwnRules) {
    GameModesConfig config;
    config.DeathmatchSettingsList.resize(2);
    config.DeathmatchSettingsList[1].ScoreLimit = 7; // never used: the first record of a sub-mode counts
    config.SoloDeathmatchSettingsList.resize(1);
    config.SoloDeathmatchSettingsList[0].CommonSettings.GameSubMode = EGameSubMode::SoloDeathmatchCore;
    config.SoloDeathmatchSettingsList[0].ScorePerKill = 3;
    config.SoloDeathmatchSettingsList[0].ScoreLimit = 30;
    config.DominationSettingsList.resize(1);
    config.GunfightSettingsList.resize(2);
    config.GunfightSettingsList[1].CommonSettings.GameSubMode = EGameSubMode::GunfightKillZone;
    config.GunfightSettingsList[1].VictoryCondition = EVictoryCondition::Destroy;
    struct Row {
        EGameMode mode;
        EGameSubMode subMode;
        float duration; // MatchInfo::Duration; 0 means the default of the mode
        float seconds;
        int32_t scoreLimit;
        int32_t scorePerKill;
        float flagSeconds;
    };
    for (const Row& row : {Row{EGameMode::Deathmatch, EGameSubMode::DeathmatchCore, 0, 120, 100, 10, 0},
                           {EGameMode::SoloDeathmatch, EGameSubMode::SoloDeathmatchCore, 0, 120, 30, 3, 0},
                           {EGameMode::Domination, EGameSubMode::DominationCore, 0, 300, 300, 0, 0},
                           {EGameMode::Gunfight, EGameSubMode::GunfightCore, 0, 40, 0, 0, 5},
                           {EGameMode::Gunfight, EGameSubMode::GunfightKillZone, 0, 240, 0, 0, 5},
                           {EGameMode::Gunfight, EGameSubMode::GunfightKillZone, 17, 17, 0, 0, 5},
                           {EGameMode::Tutorial, EGameSubMode::DeathmatchBlitz, 0, 180, 0, 0, 0}}) {
        SCOPED_TRACE(core::EnumName(row.subMode));
        const players::MatchInfo match{.GameMode = row.mode, .GameSubMode = row.subMode, .Duration = row.duration};
        MatchRules rules = MakeRules(match, config, {});
        CommonSettingsHelper settings(rules);
        EXPECT_EQ(settings.MatchDuration(), row.seconds);
        EXPECT_EQ(settings.ScoreLimit(), row.scoreLimit);
        EXPECT_EQ(settings.ScorePerKill(), row.scorePerKill);
        EXPECT_EQ(settings.CaptureTheFlagDuration(), row.flagSeconds);
        settings.SetMatchDuration(33);
        EXPECT_EQ(settings.MatchDuration(), 33);
        EXPECT_EQ(MakeRules(match, config, {}).Common.MatchDuration, row.seconds)
            << "the next match starts with the original settings";
    }

    LogCapture log;
    const players::MatchInfo unknown{.GameMode = EGameMode::Deathmatch, .GameSubMode = EGameSubMode::DeathmatchChaos};
    EXPECT_EQ(MakeRules(unknown, config, {}).ScoreLimit, 100) << "same as the default variant of deathmatch";
    GameModesConfig none;
    EXPECT_EQ(MakeRules(unknown, none, {}).Common.MatchDuration, CommonSettings().MatchDuration);
    EXPECT_THAT(log.Take(), ElementsAre("[Warning] There are no settings for DeathmatchChaos: DeathmatchCore is played",
                                        "[Error] CommonSettings for Deathmatch and DeathmatchChaos not found!"));
}

TEST(NetworkHelper, SimulatesPlayersDependingOnTheTypeOfMatch) {
    core::EntitiesContext entities;
    entities.Add(1, std::make_shared<players::Player>(players::Player{.Type = players::EPlayerType::Local}));
    entities.Add(2, std::make_shared<players::Player>(players::Player{.Type = players::EPlayerType::Remote}));
    using enum game::EGameplayType;
    const struct {
        const char* what;
        game::EGameplayType type;
        bool isReplicated, predicts, isOwnSimulated, isOtherSimulated;
    } rows[] = {
        {"a match on this device", Local, false, true, true, true},
        {"a game server", Network, false, false, true, true},
        {"a client", Network, true, false, false, false},
        {"a client with prediction", Network, true, true, true, false},
        {"a replay of inputs", Replay, false, false, true, true},
        {"a replay of states", Replay, true, true, false, false},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(row.what);
        const players::MatchInfo match{.GameplayType = row.type, .IsReplicated = row.isReplicated};
        const game::NetworkSettings settings{.LocalPlayerPrediction = row.predicts};
        const NetworkHelper helper(match, settings, entities);
        EXPECT_EQ(helper.IsSimulationEnabled(1), row.isOwnSimulated);
        EXPECT_EQ(helper.IsSimulationEnabled(2), row.isOtherSimulated);
        EXPECT_EQ(helper.IsNetworkGameWithIKEnabled(), row.type == Network);
    }
}

TEST(GameModes, TeamsInARecordReplaceTheDefaultTeams) {
    const auto config = core::FromJson<GameModesConfig>(
        R"({"DeathmatchSettingsList": [{"CommonSettings": {"PlayersTeamSettings": {"Teams": [3, 4]}}}]})", "test");
    EXPECT_THAT(config.DeathmatchSettingsList.at(0).CommonSettings.PlayersTeamSettings.Teams,
                ElementsAre(game::EPlayerTeam::Charlie, game::EPlayerTeam::Delta));
}

/// A replay must run identically, whether it loads faster or slower than the original match did.
TEST(GameTime, DoesNotDependOnLoadingTime) {
    const auto play = [](std::initializer_list<float> before) {
        core::HostClock clock;
        GameTimeProvider time(clock);
        for (const float seconds : before) {
            clock.Advance(seconds);
        }
        time.OnSceneLoaded(game::EGameMode::Deathmatch);
        EXPECT_EQ(clock.DeltaTime(), 0) << "no time passes in the frame in which the match was loaded";
        EXPECT_EQ(time.GameTime(), 0);
        std::vector<std::pair<double, float>> times;
        for (int frame = 0; frame < 5000; ++frame) {
            clock.RunFixedSteps([&](float) { times.emplace_back(time.Realtime(), time.Time()); });
            times.emplace_back(time.Realtime(), time.Time());
            clock.Advance(frame % 2 == 0 ? 1.0f / 30 : 0.01f);
            clock.AdvancePaused(5);
        }
        return times;
    };
    const auto times = play({});
    EXPECT_NEAR(times.back().first, 5000 * (1.0 / 30 + 0.01) / 2, 0.1);
    EXPECT_EQ(play({0.7f, 1e-7f, 1.0f / 60, 0.3f}), times);
    EXPECT_EQ(play({36000, 0.1f, 0.013f}), times);
}

} // namespace match
