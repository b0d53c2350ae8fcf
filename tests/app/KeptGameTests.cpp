#include "app/game/Game.h"
#include "core/Errors.h"
#include "shell/settings/Settings.h"
#include "storage/Statistics.h"

#include <gmock/gmock.h>

#include <filesystem>

// The whole game, on the device of somebody who plays it.

namespace app {

namespace {

/// A start of the program, until its project stands.
std::unique_ptr<Game> Start() {
    auto game = std::make_unique<Game>(GameSettings{.keepsSettings = true});
    for (int frame = 0; !game->Containers() && frame < 1000; ++frame) {
        game->Host().Advance(0.02);
    }
    return game;
}

} // namespace

TEST(KeptGame, RemembersAndRunsOnceAtATime) {
    const std::filesystem::path data = std::filesystem::path(testing::TempDir()) / "kept-game";
    std::filesystem::remove_all(data);
    const char* before = std::getenv("XDG_DATA_HOME");
    const std::string home = before ? before : "";
    setenv("XDG_DATA_HOME", data.c_str(), 1);
    {
        const auto game = Start();
        core::Container& project = game->Containers()->GlobalContainer();
        project.Get<shell::ILocalPlayerProfileStorage>().SetPlayerNickname("Ada");
        storage::AddPlayerWins(project.Get<storage::IStatistics>());
        EXPECT_THROW(Start(), core::InvalidOperationError);
    }
    {
        const auto game = Start();
        core::Container& project = game->Containers()->GlobalContainer();
        EXPECT_EQ(project.Get<shell::ILocalPlayerProfileStorage>().PlayerNickname(), "Ada");
        EXPECT_EQ(storage::GetPlayerWins(project.Get<storage::IStatistics>()), 1);
    }
    EXPECT_FALSE(std::filesystem::exists(data / "fracas" / "reports.jsonl")) << "nobody is watched unasked";
    home.empty() ? unsetenv("XDG_DATA_HOME") : setenv("XDG_DATA_HOME", home.c_str(), 1);
}

} // namespace app
