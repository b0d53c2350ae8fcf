#include "app/Arguments.h"
#include "app/Earnings.h"
#include "app/FramePacer.h"
#include "app/HeadlessGame.h"
#include "app/MatchPlan.h"
#include "app/MatchSeries.h"
#include "app/game/Game.h"
#include "battle/cameras/Cameras.h"
#include "battle/hud/panels/BottomPanel.h"
#include "battle/players/BodyView.h"
#include "bots/HeadlessMatch.h"
#include "core/Errors.h"
#include "match/GameModeHelper.h"
#include "match/GameModesConfig.h"
#include "match/host/StandaloneProject.h"
#include "match/modes/PlayersScores.h"
#include "physics/PhysEngine.h"
#include "physics/PhysTransform.h"
#include "physics/StateHash.h"
#include "players/character/Character.h"
#include "players/registry/LocalPlayer.h"

#include <fstream>
#include <gmock/gmock.h>

namespace {

using testing::HasSubstr;

std::string ErrorOf(std::vector<const char*> texts) {
    try {
        app::ParseArguments(texts);
    } catch (const core::ArgumentError& error) {
        return error.what();
    }
    return "no error";
}

TEST(Program, ReadsItsArgumentsAndRejectsInvalidOnes) {
    const std::vector<const char*> texts{"--offscreen", "--seconds", "2.5", "--seed", "-7", "--screenshot", "a.png"};
    const app::Arguments arguments = app::ParseArguments(texts);
    EXPECT_TRUE(arguments.isOffscreen);
    EXPECT_FALSE(arguments.isHelp);
    EXPECT_EQ(arguments.seconds, 2.5f);
    EXPECT_EQ(arguments.seed, -7);
    EXPECT_EQ(arguments.screenshot, "a.png");
    const std::vector<const char*> place{"--screenshot", "a.png", "--place", "1,-2.5,3,90,0"};
    EXPECT_EQ(app::ParseArguments(place).positions.at(0), (std::array<float, 5>{1, -2.5f, 3, 90, 0}));
    EXPECT_THAT(ErrorOf({"--screenshot", "a.png", "--place", "1,2,3"}), HasSubstr("X,Y,Z,YAW,PITCH"));

    EXPECT_EQ(app::ParseArguments(std::vector{"--size", "2520x1080"}).width, 2520);
    EXPECT_TRUE(app::ParseArguments(std::vector{"-h"}).isHelp);
    for (const char* wrong : {"800", "800x", "x"}) {
        EXPECT_THAT(ErrorOf({"--size", wrong}), HasSubstr("invalid size")) << wrong;
    }
    EXPECT_THAT(ErrorOf({"--size", "100000x100000"}), HasSubstr("'100000' is more than 8192"));
    EXPECT_EQ(app::ParseArguments(std::vector{"--join", "192.168.0.2:3005"}).serverPort, 3005);
    for (const char* wrong : {"::1", "[::1]:3001", ":3001", "http://there", ""}) {
        EXPECT_THAT(ErrorOf({"--join", wrong}), HasSubstr("is neither a host name nor an IPv4 address")) << wrong;
    }
    EXPECT_THAT(ErrorOf({"--fly"}), HasSubstr("unknown option '--fly'"));
    EXPECT_THAT(ErrorOf({"--seed", "7.5"}), HasSubstr("is not a whole number"));
    EXPECT_THAT(ErrorOf({"--seconds"}), HasSubstr("--seconds needs a value"));
    EXPECT_THAT(ErrorOf({"--record", "--tally"}), HasSubstr("--record needs a value"));
    EXPECT_THAT(ErrorOf({"--record", ""}), HasSubstr("the file name is empty"));
    EXPECT_THAT(ErrorOf({"--replay", "a.json", "--join", "localhost"}), HasSubstr("--replay can't be combined"));
    EXPECT_THAT(ErrorOf({"--replay", "a.json", "--seed", "7"}), HasSubstr("--replay can't be combined"));
    EXPECT_THAT(ErrorOf({"--player", "0"}), HasSubstr("must be from 1 to 10"));
    EXPECT_THAT(ErrorOf({"--player", "11"}), HasSubstr("must be from 1 to 10"));
    EXPECT_THAT(ErrorOf({"--headless", "--screenshot", "a.png"}),
                HasSubstr("--screenshot can't be used with --headless"));
    EXPECT_THAT(ErrorOf({"--player", "2", "--headless"}), HasSubstr("--player can't be used with --headless"));
    EXPECT_THAT(ErrorOf({"--seconds", "3"}), HasSubstr("--seconds needs --headless"));
    EXPECT_THAT(ErrorOf({"--map", "Depot"}), HasSubstr("--map needs --mode"));
    EXPECT_THAT(ErrorOf({"--variant", "hill"}), HasSubstr("--variant needs --mode"));
    EXPECT_THAT(ErrorOf({"--menu", "--offscreen", "--mode", "solo"}), HasSubstr("--menu needs"));
    EXPECT_THAT(ErrorOf({"--tally"}), HasSubstr("needs --headless"));
    EXPECT_THAT(ErrorOf({"--series", "5"}), HasSubstr("needs --headless"));
    EXPECT_THAT(ErrorOf({"--headless", "--series", "0"}), HasSubstr("'0' is less than 1"));
    for (const char* wrong : {"soon", "-1", "2x", "inf", ""}) {
        EXPECT_THAT(ErrorOf({"--seconds", wrong}), HasSubstr("must be a number greater than 0")) << wrong;
    }
}

TEST(Program, AcceptsOnlyVariantsOfTheChosenMode) {
    using enum game::EGameMode;
    EXPECT_EQ(app::PlanMatch({.mode = Gunfight, .variant = "hill"}).GameSubMode, game::EGameSubMode::GunfightHill);
    EXPECT_EQ(app::PlanMatch({.mode = Gunfight}).GameSubMode, game::EGameSubMode::GunfightCore);
    try {
        app::PlanMatch({.mode = SoloDeathmatch, .variant = "hill"});
        ADD_FAILURE();
    } catch (const core::ArgumentError& error) {
        EXPECT_THAT(error.what(), HasSubstr("--variant: invalid value 'hill' (choose from core, blitz"));
    }
}

std::string StoryOf(const app::HeadlessSettings& settings) {
    std::string story;
    app::RunHeadless(settings, [&](std::string_view line) { story += line; });
    return story;
}

TEST(Program, PrintsTheSameMatchForTheSameSeed) {
    const std::string first = StoryOf({.map = "Arena", .seconds = 30, .seed = 7});
    EXPECT_EQ(first, StoryOf({.map = "Arena", .seconds = 30, .seed = 7}));
    const std::string other = StoryOf({.map = "Arena", .seconds = 30, .seed = 8});
    EXPECT_NE(first.substr(first.find("state ")), other.substr(other.find("state ")));

    for (const char* line : {" hits ", "the armour holds", " is killed by ", " respawns", " drops the ", " draws the ",
                             " picks up the ", "30.00  -- Alpha "}) {
        EXPECT_THAT(first, HasSubstr(line));
    }
}

TEST(Program, ReportsWhyNothingWasRecorded) {
    const app::Game game({.replays = {.RecordingEnabled = true, .File = "match.json"}});
    EXPECT_THAT(game.RecordingFault(), HasSubstr("match.json is incomplete: no match was played"));
}

class AMatch : public testing::TestWithParam<game::EGameMode> {};

// Plays the same match twice: in the full game, and without graphics and sound.
TEST_P(AMatch, IsTheSameWithAndWithoutAWindow) {
    constexpr float Frame = 1.0f / 60;
    constexpr int32_t Seed = 3;
    app::Game game({.mode = GetParam(), .seed = Seed, .isSample = true});
    game.StartMatch();
    bots::HeadlessMatch unseen(app::PlanMatch({.mode = GetParam(), .seed = Seed}), {.HasLocalPlayer = true},
                               [](core::Container& container) { app::AddEarningPlayer(container); });

    // Compares players only, because the shown match may have additional bodies for visual effects.
    const auto stateOf = [](core::Container& match) {
        auto& entities = match.Get<core::EntitiesContext>();
        std::string state;
        for (auto [id, character] : entities.All<players::Character>()) {
            const core::Vector3& place = entities.Get<physics::PhysTransform>(id)->Position();
            state += core::Format("{0}: {1} {2} {3}, {4}\n", id, place.x(), place.y(), place.z(), character.Health);
        }
        return state;
    };
    for (int second = 1; second <= 30; ++second) {
        for (int i = 0; i < 60; ++i) {
            game.Host().Advance(Frame);
            unseen.Frame(Frame);
        }
        ASSERT_EQ(stateOf(game.Match()), stateOf(unseen.Container())) << "after " << second << " s";
    }
}

INSTANTIATE_TEST_SUITE_P(Program, AMatch, testing::Values(game::EGameMode::Deathmatch, game::EGameMode::BattleRoyale));

TEST(Program, ReplaysABotMatchFromOneBotsPointOfView) {
    const std::string file = testing::TempDir() + "fracas-bots-" + std::to_string(getpid()) + ".json";
    const game::ReplaysSettings recording{.RecordingEnabled = true, .File = file};
    EXPECT_THAT(StoryOf({.mode = game::EGameMode::Gunfight, .replays = recording}), HasSubstr("\nearned "));
    EXPECT_THAT(StoryOf({.replay = file}), testing::Not(HasSubstr("\nearned "))) << "replays earn nothing";
    const std::string story = StoryOf({.seconds = 20, .replays = recording});
    const std::string again = StoryOf({.replay = file});
    EXPECT_EQ(again.substr(again.find("\nresult ")), story.substr(story.find("\nresult ")))
        << "the replay has the same result as the match";

    app::Game game({.replay = net::ReadGameRecord(file)});
    game.StartMatch();
    app::FramePacer pace(game);
    for (int frame = 0; frame < 20 * 60; ++frame) {
        pace.Advance(1.0f / 60);
    }
    core::Container& match = game.Match();
    const core::EntityId seen = match.Get<players::ILocalPlayerProvider>().EntityId();
    const auto* view = match.Get<core::EntitiesContext>().TryGet<battle::BodyView>(seen);
    ASSERT_TRUE(view);
    EXPECT_TRUE(view->HandsObject) << "the bot is shown in first person";
    EXPECT_THAT(story, HasSubstr("\nresult " + match.Get<match::IPlayersScoreController>().ToText() + "\n"));

    std::ofstream(file) << net::GameRecordHead({.GameMode = game::EGameMode::Tutorial})
                        << net::TickText(net::PlayerInputState()) << net::GameRecordEnd;
    EXPECT_THAT([&] { StoryOf({.replay = file}); },
                testing::ThrowsMessage<core::InvalidOperationError>(HasSubstr("is of the tutorial")));
    std::filesystem::remove(file);
}

TEST(Program, ReplaysAMatchInTheViewThatThePlayerHadChosen) {
    const std::string file = testing::TempDir() + "fracas-view-" + std::to_string(getpid()) + ".json";
    const auto cameraAfter = [](app::Game& game, double seconds) {
        for (double passed = 0; passed < seconds; passed += 1.0 / 60) {
            game.Host().Advance(1.0 / 60);
            game.Host().Input().BeginFrame();
        }
        return game.Match().Get<battle::ICameraSwitchController>().Current()->Id();
    };
    {
        app::Game game(
            {.mode = game::EGameMode::Deathmatch, .seed = 4, .replays = {.RecordingEnabled = true, .File = file}});
        game.StartMatch();
        game.Host().Input().CaptureMouse(true);
        cameraAfter(game, 2);
        game.Host().Input().SetKey(platform::Key::V, true);
        EXPECT_EQ(cameraAfter(game, 2), battle::CameraIds::Tps);
    }
    app::Game game({.replay = net::ReadGameRecord(file)});
    game.StartMatch();
    EXPECT_EQ(cameraAfter(game, 1.5), battle::CameraIds::Fps);
    const core::EntityId self = game.Match().Get<players::ILocalPlayerProvider>().EntityId();
    const auto& body = *game.Match().Get<core::EntitiesContext>().Get<players::Body>(self);
    for (int frame = 0; frame < 60 && body.ViewOffset == core::Vector2(); ++frame) {
        cameraAfter(game, 1.0 / 60);
    }
    EXPECT_EQ(cameraAfter(game, 0), battle::CameraIds::Tps) << "in the frame in which the player turned";
    EXPECT_EQ(cameraAfter(game, 1), battle::CameraIds::Tps);
    std::filesystem::remove(file);
}

TEST(Program, ReplaysAMatchFromTheChosenPlayersPointOfView) {
    constexpr int32_t Followed = 7;
    const std::string file = testing::TempDir() + "fracas-followed-" + std::to_string(getpid()) + ".json";
    for (const auto type : {game::EReplayType::InputsReplay, game::EReplayType::StatesReplay}) {
        SCOPED_TRACE(core::ToText(type));
        const std::string story = StoryOf(
            {.seconds = 20, .hasIdlePerson = true, .replays = {.RecordingEnabled = true, .Type = type, .File = file}});
        net::GameRecordData record = net::ReadGameRecord(file);
        record.FollowedPlayer = Followed;
        app::Game game({.replay = record});
        game.StartMatch();
        app::FramePacer pace(game);
        core::Container& match = game.Match();
        auto& entities = match.Get<core::EntitiesContext>();
        core::EntityId seen;
        int shots = 0;
        for (int frame = 0; frame < 20 * 60; ++frame) {
            pace.Advance(1.0f / 60);
            seen = match.Get<players::ILocalPlayerProvider>().EntityId();
            const auto* hud = game.Host().Tree().Find("Canvas")->FindInChildren<battle::BottomPanelView>();
            const auto* arms = entities.TryGet<weapons::Weapon>(seen);
            const auto* weapon = arms ? arms->WeaponInstance.get() : nullptr;
            if (hud && weapon && IsAlive(*entities.Get<players::Character>(seen)) && !IsMeleeOrFists(weapon)) {
                ASSERT_EQ(hud->magazine.text.Get(), std::to_string(weapon->MagazineAmount)) << frame;
                ASSERT_TRUE(entities.Get<weapons::ArmsContext>(seen)->Type == weapons::EArmsType::Fps) << frame;
                shots += weapon->MagazineAmount < weapon->MagazineMax;
            }
        }
        EXPECT_EQ(core::GetPlayerId(seen).Value, Followed);
        EXPECT_GT(shots, 0);
        const bool isAlive =
            IsAlive(*entities.Get<players::Character>(seen)); // after death, players see their own body as well
        for (auto&& [id, arms] : entities.All<weapons::ArmsContext>()) {
            EXPECT_EQ(arms.Type == weapons::EArmsType::Fps, isAlive && id == seen)
                << "others are visible from outside: " << id.ToText();
        }
        EXPECT_THAT(story, HasSubstr("\nresult " + match.Get<match::IPlayersScoreController>().ToText() + "\n"));
    }
    std::filesystem::remove(file);
}

TEST(Program, PlaysOnTheRequestedMap) {
    const auto onMap = [](const char* map) { return StoryOf({.map = map, .seconds = 5}); };
    EXPECT_NE(onMap("Arena"), onMap("Depot"));
    EXPECT_THROW(onMap("Moon"), core::ArgumentError);
}

TEST(Program, PlaysWholeMatchesInFourModes) {
    using testing::ContainsRegex;
    struct Match {
        game::EGameMode mode;
        const char* result;
    };
    match::StandaloneProject project;
    auto& modes = project.container.Get<match::GameModesConfig>();
    for (const Match& match :
         {Match{game::EGameMode::Deathmatch, "\nresult Alpha [0-9]+ : [0-9]+ Bravo\nstate [0-9a-f]+\n$"},
          {game::EGameMode::SoloDeathmatch,
           "\nresult [A-Z][a-z]+ [0-9]+, [A-Z][a-z]+ [0-9]+, [A-Z][a-z]+ [0-9]+\nstate "},
          {game::EGameMode::Domination, " captures [ABC]\n(.*\n)*result Alpha [1-9][0-9]* : [1-9][0-9]* Bravo\n"},
          {game::EGameMode::Gunfight, "\nresult Alpha [0-9]+ : [0-9]+ Bravo alive\n"}}) {
        const std::string story = StoryOf({.mode = match.mode, .printsTally = true});
        EXPECT_THAT(story, ContainsRegex("The match begins\n"));
        EXPECT_THAT(story, ContainsRegex("(Time is up|The match is over|The flag is captured)\n"));
        const match::CommonSettings& rules =
            *modes.GetGameSubModeSettings(match.mode, match::GameModeHelper::GetFirstSubMode(match.mode));
        const size_t players = rules.PlayersTeamSettings.Teams.size() * rules.PlayersTeamSettings.TeamSize;
        EXPECT_THAT(story, ContainsRegex("\nplayer .* stuck .*\n(.* s .*\n){" + std::to_string(players) +
                                         "}updated .*\n(.*\n)*players.DamageSystem +[0-9.]+ +[0-9]+\n(.*\n)*result "));
        EXPECT_THAT(story, ContainsRegex(match.result));
    }
}

TEST(Program, PrintsASeriesAsOneLinePerMode) {
    std::string table;
    app::RunSeries({.modes = {game::EGameMode::Gunfight}, .matches = 3, .firstSeed = 1},
                   [&](std::string_view line) { table += line; });
    int matches = 0;
    int alpha = 0;
    int bravo = 0;
    int nobody = 0;
    const std::string line = table.substr(table.find('\n') + 1);
    ASSERT_EQ(std::sscanf(line.c_str(), "Gunfight %d %d %d %d", &matches, &alpha, &bravo, &nobody), 4) << table;
    EXPECT_EQ(matches, 3);
    EXPECT_EQ(alpha + bravo + nobody, 3);
}

} // namespace
