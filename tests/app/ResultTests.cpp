#include "app/Device.h"
#include "bots/AiController.h"
#include "core/modes/GameModeEvents.h"
#include "match/states/GameplayStates.h"
#include "menu/ResultWindow.h"
#include "meta/Levels.h"
#include "meta/trade/Inventory.h"
#include "storage/Metrics.h"
#include "storage/Statistics.h"

#include <nlohmann/json.hpp>

#include <fstream>

// What a match leaves behind, in the whole game and on its device.

namespace app {

using core::EGameMode;

namespace {

/// What a player has and has done.
struct Records {
    explicit Records(Game& game) {
        core::Container& project = game.Containers()->GlobalContainer();
        const auto& statistics = project.Get<storage::IStatistics>();
        rounds = GetPlayerRounds(statistics);
        results = static_cast<int32_t>(statistics.GetGlobalEntry("player.Wins").Total +
                                       statistics.GetGlobalEntry("player.Loses").Total);
        level = project.Get<meta::IPlayerLevelController>().Data();
        cores = project.Get<meta::IInventory>().GetAmount(meta::ECurrencyType::Cores);
    }
    bool operator==(const Records&) const = default;

    int32_t rounds;
    int32_t results; // that were won or lost
    meta::PlayerLevelData level;
    int32_t cores;
};

void Play(Game& game, double seconds) {
    for (double passed = 0; passed < seconds; passed += 0.02) {
        game.Host().Advance(0.02);
        game.Host().Input().BeginFrame();
    }
}
void End(Game& game) {
    game.Match().Get<match::IGameplayFsm>().Switch(match::EGameplayState::GameOver);
}
void Leave(Game& game) {
    game.Match().Get<core::IGameModeSwitcher>().SwitchForLocalRandomScene(EGameMode::Menu2D);
    Play(game, 1);
}

} // namespace

TEST(Result, OfEachModeIsKeptOnceAndLeadsOn) {
    const Device device;
    Records last = Records(*device.Start());
    for (const EGameMode mode :
         {EGameMode::Deathmatch, EGameMode::SoloDeathmatch, EGameMode::Domination, EGameMode::Gunfight}) {
        const auto game = device.Start(mode);
        game->StartMatch();
        Play(*game, 2);
        EXPECT_EQ(Records(*game), last) << "nothing before the end";
        End(*game);
        const Records earned(*game);
        EXPECT_EQ(earned.rounds, last.rounds + 1);
        EXPECT_EQ(earned.results, last.results + 1);
        EXPECT_GT(earned.cores, last.cores);
        const core::Container* match = &game->Match();
        Play(*game, 1.5);
        EXPECT_TRUE(game->Match().Get<menu::ResultWindowPresenter>().IsOpened());
        if (mode != EGameMode::Domination) { // after which the program is closed
            Play(*game, 5.5);
            EXPECT_NE(&game->Match(), match) << "the same again";
            EXPECT_EQ(game->Match().Get<core::IGameModeSwitcher>().CurrentGameMode(), mode);
        }
        EXPECT_EQ(Records(*game), earned);
        last = earned;
    }
    EXPECT_EQ(Records(*device.Start()), last);
}

TEST(Result, OfALeftMatchIsALossUnlessItWasOver) {
    const Device device;
    const auto game = device.Start(EGameMode::Deathmatch);
    const Records before(*game);
    game->StartMatch();
    Play(*game, 2);
    Leave(*game);
    Records left(*game);
    EXPECT_EQ(left.rounds, before.rounds + 1);
    EXPECT_EQ(left.results, before.results + 1);
    EXPECT_EQ(left.cores, before.cores);

    game->Containers()->GlobalContainer().Get<core::IGameModeSwitcher>().SwitchForLocalRandomScene(
        EGameMode::Deathmatch);
    Play(*game, 2);
    End(*game);
    const Records earned(*game);
    EXPECT_EQ(earned.rounds, left.rounds + 1);
    Leave(*game);
    EXPECT_EQ(Records(*game), earned);
}

TEST(Result, IsReportedWithTheSameIdAsTheStart) {
    const Device device;
    {
        const auto game = device.Start(EGameMode::Gunfight);
        core::Container& project = game->Containers()->GlobalContainer();
        for (storage::MetricsSettings& build : project.Get<storage::MetricsConfig>().Builds) {
            build.Key = "key";
        }
        dynamic_cast<storage::MetricsController&>(project.Get<storage::IAnalyticsProvider>()).Initialize();
        game->StartMatch();
        game->Match().Get<bots::IAiController>().SetLocalIsEnabled(false); // or one dies, and the match is over
        game->Host().Input().CaptureMouse(true);
        Play(*game, 2);
        for (const auto& [key, seconds] : {std::pair(platform::Key::MouseLeft, 0.5), {platform::Key::R, 0.1}}) {
            game->Host().Input().SetKey(key, true);
            Play(*game, seconds);
            game->Host().Input().SetKey(key, false);
        }
        Play(*game, 18.5);
        End(*game);
        Play(*game, 2);
        Leave(*game);
    }
    std::map<std::string, std::vector<nlohmann::json>> events;
    std::ifstream file(device.data / "fracas" / "reports.jsonl");
    for (std::string line; std::getline(file, line);) {
        const auto report = nlohmann::json::parse(line);
        events[report["name"]].push_back(report["parameters"]);
    }
    ASSERT_EQ(events["battle_start"].size(), 1u);
    ASSERT_EQ(events["battle_finish"].size(), 1u);
    const nlohmann::json& start = events["battle_start"].front();
    const nlohmann::json& finish = events["battle_finish"].front();
    EXPECT_EQ(start["battle_id"].get<std::string>().size(), 36u);
    EXPECT_EQ(start["battle_id"], finish["battle_id"]);
    for (const char* common : {"current_mode", "map", "skin_spawns"}) {
        EXPECT_EQ(start[common], finish[common]) << common;
    }
    EXPECT_EQ(start["current_mode"], "Gunfight");
    EXPECT_EQ(start["victory_condition"], "Dominate");
    EXPECT_EQ(start["count_battle"], 0);
    EXPECT_EQ(start["battles"], 0) << "as every event tells";
    EXPECT_EQ(finish["count_battle"], 0);
    EXPECT_EQ(finish["finish_reason"], "Normal");
    EXPECT_EQ(finish["player_balance"]["bot_count"], start["player_count"].get<int>() * 2 - 1);
    EXPECT_EQ(finish["fps_quality"], (nlohmann::json{{"low", 0}, {"medium", 0}, {"high", 100}}));
    EXPECT_TRUE(finish["use_weapons"].is_object());

    ASSERT_FALSE(events["first_battles"].empty());
    const nlohmann::json& first = events["first_battles"].front();
    EXPECT_EQ(first["battle_id"], start["battle_id"]);
    EXPECT_EQ(first["count_battle"], 1);
    EXPECT_EQ(first["use_button"], (nlohmann::json{{"shoot", 1}, {"reload_weapon", 1}})) << "however long it is held";
}

} // namespace app
