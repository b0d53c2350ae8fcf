#pragma once

#include "app/game/Game.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <unistd.h>

namespace app {

/// A device with its own stored data, which is empty at first.
struct Device {
    Device() {
        std::filesystem::remove_all(data);
        setenv("XDG_DATA_HOME", data.c_str(), 1);
    }
    ~Device() {
        home.empty() ? unsetenv("XDG_DATA_HOME") : setenv("XDG_DATA_HOME", home.c_str(), 1);
        std::filesystem::remove_all(data);
    }

    /// Starts the program, and runs it until its containers exist.
    std::unique_ptr<Game> Start(std::optional<game::EGameMode> mode = {}) const {
        auto game = std::make_unique<Game>(GameSettings{.mode = mode, .keepsSettings = true});
        for (int frame = 0; !game->Containers() && frame < 1000; ++frame) {
            game->Host().Advance(0.02);
        }
        return game;
    }

    std::filesystem::path data = std::filesystem::path(testing::TempDir()) /
                                 testing::UnitTest::GetInstance()->current_test_info()->test_suite_name() /
                                 testing::UnitTest::GetInstance()->current_test_info()->name() /
                                 std::to_string(getpid()); // other tests may run at the same time
    std::string home = std::getenv("XDG_DATA_HOME") ? std::getenv("XDG_DATA_HOME") : "";
};

} // namespace app
