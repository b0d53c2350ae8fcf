#include "app/WindowSamples.h"
#include "app/menu/MenuGame.h"
#include "core/LogCapture.h"
#include "storage/IDataService.h"

#include <gmock/gmock.h>

#include <filesystem>

// Opens every window that is bound in the menu, including any that are added later.

namespace app {

namespace {

std::vector<std::string> ErrorsIn(const std::vector<std::string>& lines) {
    std::vector<std::string> errors;
    std::ranges::copy_if(lines, std::back_inserter(errors), [](const std::string& line) {
        return line.starts_with("[Error]") || line.starts_with("[Exception]");
    });
    return errors;
}

/// Opens and leaves each window several times.
void OpenAll(MenuGame& menu) {
    constexpr int Times = 10;
    LogCapture log;
    auto& windows = menu.Get<shell::WindowsController>();
    for (int time = 0; time < Times; ++time) {
        for (shell::IWindowPresenter& window :
             menu.game.Containers()->SceneContainer()->All<shell::IWindowPresenter>()) {
            if (window.IsOpened()) {
                continue; // the main window is always open
            }
            OpenWithSample(windows, window);
            // Press Escape several times, because the window may begin with an animation. It may also close by itself
            // if it has nothing to show.
            constexpr int Patience = 20;
            for (int i = 0; i < Patience && (i == 0 || window.IsOpened()); ++i) {
                menu.Play(0.25);
                if (window.IsOpened()) {
                    menu.PressKey(platform::Key::Escape);
                }
            }
            EXPECT_TRUE(menu.IsOnTop<menu::MainWindowPresenter>()) << "no way back from " << typeid(window).name();
            while (!menu.IsOnTop<menu::MainWindowPresenter>()) {
                windows.Back();
            }
        }
        EXPECT_THAT(ErrorsIn(log.Take()), testing::IsEmpty());
    }
}

} // namespace

TEST(EveryWindow, OpensAndClosesForANewPlayer) {
    MenuGame menu;
    OpenAll(menu);
}

TEST(EveryWindow, OpensAndClosesForAnAdvancedPlayer) {
    MenuGame menu({.language = "English"}, "Everything");
    OpenAll(menu);
}

TEST(EveryWindow, OpensAndClosesWithUnreadableRecords) {
    const std::filesystem::path data = std::filesystem::path(testing::TempDir()) / "damaged-game";
    std::filesystem::remove_all(data);
    const char* before = std::getenv("XDG_DATA_HOME");
    const std::string home = before ? before : "";
    setenv("XDG_DATA_HOME", data.c_str(), 1);
    const GameSettings kept{.language = "English", .keepsSettings = true};
    {
        MenuGame menu(kept);
        auto& store = menu.Get<storage::IDataService>();
        for (const char* key : {"Inventory", "PlayerLevelModel", "PlayerItemsModel", "LoadoutSettings.Data",
                                "PlayerProfileController.Data", "DailyRewardData", "PremiumAccountData"}) {
            store.SetString(key, R"({"Data": [1, "half a rec)");
        }
        store.Save();
        menu.Frame();
    }
    {
        MenuGame menu(kept);
        OpenAll(menu);
    }
    home.empty() ? unsetenv("XDG_DATA_HOME") : setenv("XDG_DATA_HOME", home.c_str(), 1);
}

} // namespace app
