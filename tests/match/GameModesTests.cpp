#include "core/HeardLog.h"
#include "core/config/Json.h"
#include "match/CommonSettingsHelper.h"
#include "match/GameTimeProvider.h"
#include "match/host/ModeChoice.h"

#include <gmock/gmock.h>

using game::EGameMode;
using game::EGameSubMode;
using testing::ElementsAre;

namespace match {

TEST(GameModes, AreSetByTheChosenSubMode) {
    GameModesConfig config;
    config.DeathmatchSettingsList.resize(2);
    config.DeathmatchSettingsList[1].ScoreLimit = 7; // never found: the first of a sub-mode counts
    config.SoloDeathmatchSettingsList.resize(1);
    config.SoloDeathmatchSettingsList[0].CommonSettings.GameSubMode = EGameSubMode::SoloDeathmatchCore;
    config.SoloDeathmatchSettingsList[0].ScorePerKill = 3;
    config.SoloDeathmatchSettingsList[0].ScoreLimit = 30;
    config.DominationSettingsList.resize(1);
    config.GunfightSettingsList.resize(1);

    TutorialSettings tutorial;
    ModeChoice choice;
    CommonSettingsHelper settings(config, tutorial, choice);
    struct Row {
        EGameMode mode;
        EGameSubMode subMode;
        float duration;
        int32_t scoreLimit;
        int32_t scorePerKill;
        float flagSeconds;
    };
    for (const Row& row : {Row{EGameMode::Deathmatch, EGameSubMode::DeathmatchCore, 120, 100, 10, 0},
                           {EGameMode::SoloDeathmatch, EGameSubMode::SoloDeathmatchCore, 120, 30, 3, 0},
                           {EGameMode::Domination, EGameSubMode::DominationCore, 300, 300, 0, 0},
                           {EGameMode::Gunfight, EGameSubMode::GunfightCore, 40, 0, 0, 5},
                           {EGameMode::Tutorial, EGameSubMode::DeathmatchBlitz, 180, 0, 0, 0}}) {
        choice.Match.GameMode = row.mode;
        choice.Match.GameSubMode = row.subMode;
        SCOPED_TRACE(core::EnumName(row.mode));
        EXPECT_EQ(settings.MatchDuration(), row.duration);
        EXPECT_EQ(settings.ScoreLimit(), row.scoreLimit);
        EXPECT_EQ(settings.ScorePerKill(), row.scorePerKill);
        EXPECT_EQ(settings.CaptureTheFlagDuration(), row.flagSeconds);
        settings.SetMatchDuration(33);
        EXPECT_EQ(settings.MatchDuration(), 33);
    }
    EXPECT_THROW(config.GetGameSubModeSettings(EGameMode::Tutorial, EGameSubMode::DeathmatchCore), core::ArgumentError);

    HeardLog log;
    choice.Match.GameMode = EGameMode::Deathmatch;
    choice.Match.GameSubMode = EGameSubMode::DeathmatchChaos;
    settings.SetTeamSize(3);
    EXPECT_EQ(settings.TeamSize(), 0);
    choice.Match.GameMode = EGameMode::Menu2D;
    EXPECT_EQ(settings.MatchDuration(), CommonSettings().MatchDuration);
    EXPECT_THAT(log.Take(), ElementsAre("[Error] CommonSettings for Deathmatch and DeathmatchChaos not found!",
                                        "[Error] CommonSettings for Deathmatch and DeathmatchChaos not found!",
                                        "[Warning] CommonSettings for Menu2D not implemented!"));
}

TEST(GameModes, ARecordsOwnTeamsReplaceTheDefaultOnes) {
    const auto config = core::FromJson<GameModesConfig>(
        R"({"DeathmatchSettingsList": [{"CommonSettings": {"PlayersTeamSettings": {"Teams": [3, 4]}}}]})", "test");
    EXPECT_THAT(config.DeathmatchSettingsList.at(0).CommonSettings.PlayersTeamSettings.Teams,
                ElementsAre(game::EPlayerTeam::Charlie, game::EPlayerTeam::Delta));
}

TEST(GameTime, BeginsWithTheMatchAndFollowsTheFrames) {
    core::HostClock clock;
    clock.Advance(7);
    const GameTimeProvider time(clock);
    clock.Advance(2);
    clock.AdvancePaused(5);
    clock.Advance(1);
    EXPECT_EQ(time.Realtime(), 3);
    EXPECT_EQ(time.GameTime(), 3);
}

} // namespace match
