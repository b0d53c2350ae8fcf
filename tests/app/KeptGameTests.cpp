/*
 * Starts the whole game several times on one device folder and checks what carries over: the
 * profile, statistics, language and progress. The Device is created before the games that use it,
 * and inner scopes close one game before the next starts, because a second start is refused while
 * the first game runs. The last two tests disturb the stored files themselves and expect the
 * player to be told in a pop-up.
 */
#include "app/Device.h"
#include "app/Reached.h"
#include "app/menu/MenuGame.h"
#include "core/Errors.h"
#include "menu/MessagePopUp.h"
#include "shell/language/Translator.h"
#include "shell/saves/CloudSaves.h"
#include "shell/startup/GameRestart.h"
#include "storage/Statistics.h"

#include <fstream>
#include <random>
#include <thread>

// The whole game, with data stored on the device.

namespace app {

TEST(SavedGame, RestoresThePlayerAndCannotBeOpenedTwiceAtOnce) {
    const Device device;
    {
        const auto game = device.Start();
        core::Container& project = game->Containers()->GlobalContainer();
        project.Get<shell::ILocalPlayerProfileStorage>().SetPlayerNickname("Ada");
        // No skin has this name, so the next start is expected to replace it with the one checked
        // below.
        project.Get<shell::ILocalPlayerProfileStorage>().SetSkinName("Of an earlier version");
        storage::AddPlayerWins(project.Get<storage::IStatistics>());
        // The first game is still open here and holds the stored data.
        EXPECT_THROW(device.Start(), core::InvalidOperationError);
    }
    {
        const auto game = device.Start();
        core::Container& project = game->Containers()->GlobalContainer();
        EXPECT_EQ(project.Get<shell::ILocalPlayerProfileStorage>().PlayerNickname(), "Ada");
        EXPECT_EQ(project.Get<shell::ILocalPlayerProfileStorage>().SkinName(), "OldMaleSurvivorSkin");
        EXPECT_EQ(storage::GetPlayerWins(project.Get<storage::IStatistics>()), 1);
    }
    EXPECT_FALSE(std::filesystem::exists(device.data / "fracas" / "reports.jsonl"))
        << "reports need the player's consent";
}

TEST(SavedGame, ReplacesThePlayersDataAndRestartsTheGameWhenLoaded) {
    const Device device;
    const auto game = device.Start();
    // Looks the container up on each call, because loading data restarts the game and a reference
    // from before would be stale.
    const auto project = [&]() -> core::Container& { return game->Containers()->GlobalContainer(); };
    shell::PlayerData data = project().Get<shell::PlayerDataController>().GetData();
    data.Levels = {.Level = 9, .Exp = 1};
    data.Wins = 33;
    project().Get<shell::PlayerDataController>().Load(data);
    // Comes after Load, so the restart must discard it: the last check expects the name from the
    // loaded data.
    project().Get<shell::ILocalPlayerProfileStorage>().SetPlayerNickname("Too late");
    // There may be no containers in the middle of the restart, so that is tested first.
    const auto isRestored = [&] {
        return game->Containers() && project().Get<meta::IPlayerLevelController>().Level() == 9;
    };
    for (int frame = 0; frame < 1000 && !isRestored(); ++frame) {
        game->Host().Advance(0.02);
    }
    ASSERT_TRUE(isRestored());
    EXPECT_EQ(storage::GetPlayerWins(project().Get<storage::IStatistics>()), 33);
    EXPECT_EQ(project().Get<shell::ILocalPlayerProfileStorage>().PlayerNickname(), data.Profile->PlayerNickname);
}

TEST(SavedGame, StoresTheLanguageOfOneStartOnlyIfThePlayerChoosesIt) {
    const Device device;
    {
        MenuGame menu({.language = "MadeUp", .keepsSettings = true});
        // Saves first, so that anything wrongly put into the settings would show up after the
        // restart. The single frame before the loop lets the restart begin; otherwise the old menu
        // could end the wait at once.
        const auto restart = [&] {
            menu.Get<shell::IGameSettingsProvider>().Save();
            menu.Get<shell::IGameRestartService>().Restart();
            menu.Frame();
            for (int frame = 0; frame < 1000 && !menu.IsInMenu(); ++frame) {
                menu.Frame();
            }
        };
        restart();
        EXPECT_EQ(menu.Get<shell::IGameSettingsProvider>().Data().SystemLanguage, "");
        EXPECT_EQ(menu.Get<shell::ITranslator>().CurrentLanguage(), "MadeUp");
        // A choice made through the translator is stored, and from then on wins over the language
        // this game was started with.
        menu.Get<shell::ITranslator>().SetLanguage("German");
        restart();
        EXPECT_EQ(menu.Get<shell::ITranslator>().CurrentLanguage(), "German");
    }
    // Gets no language at the start, so German has to come from storage.
    MenuGame menu({.keepsSettings = true});
    EXPECT_EQ(menu.Get<shell::ITranslator>().CurrentLanguage(), "German");
}

TEST(SavedGame, WarnsIfNothingCanBeSaved) {
    const Device device;
    MenuGame menu({.language = "English", .keepsSettings = true});
    menu.Play(1);
    EXPECT_FALSE(menu.IsOnTop<menu::MessagePopUpWindowPresenter>());
    // With a plain file where the folder was, the game can't write its files there, although it is
    // already running.
    std::filesystem::rename(device.data / "fracas", device.data / "away");
    std::ofstream(device.data / "fracas") << "a file in the folder's place";
    const auto& store = menu.Get<storage::StoredSettings>();
    // Changes the progress, so that there is something to save.
    menu.ReachLevel(2);
    for (int wait = 0; !store.IsLosingData() && wait < 5000; ++wait) { // data is saved in another thread
        menu.Frame();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    // Gives the game a frame to react to the failure with its pop-up.
    menu.Frame();
    EXPECT_TRUE(menu.IsOnTop<menu::MessagePopUpWindowPresenter>());
}

/// To test more bits: --gtest_filter='*OneChangedBit' --gtest_repeat=100
TEST(SavedGame, SurvivesOneChangedBit) {
    constexpr int Tries = 4;
    // Static, so that repeating the test within one process goes on to other bits instead of
    // flipping the same ones again.
    static std::mt19937 random(1);
    const Device device;
    const GameSettings kept{.language = "English", .keepsSettings = true};
    std::string reached;
    {
        MenuGame menu(kept);
        menu.ReachLevel(9);
        menu.Get<meta::IInventory>().Add(meta::ECurrencyType::Cores, 12'345);
        menu.Get<meta::IPlayerWeaponsController>().TryBuyWeapon(meta::ItemId("Weapon.A45"));
        menu.Frame();
        reached = Reached(menu.Get<storage::IDataService>());
    }
    const std::filesystem::path file = storage::UserFile("store.json");
    int warnings = 0;
    for (int i = 0; i < Tries; ++i) {
        // Opening for both reading and writing keeps the contents, where writing alone would empty
        // the file.
        std::fstream stream(file, std::ios::in | std::ios::out | std::ios::binary);
        const auto place = static_cast<std::streamoff>(random() % std::filesystem::file_size(file));
        stream.seekg(place);
        const int byte = stream.get();
        // Reading moves the position on by one, so it is set back before the byte is written.
        stream.seekp(place);
        // Flips one of the eight bits: with a shift of 1, 0x41 becomes 0x43.
        stream.put(static_cast<char>(byte ^ (1 << random() % 8)));
        stream.close();

        MenuGame menu(kept);
        EXPECT_EQ(Reached(menu.Get<storage::IDataService>()), reached) << place;
        warnings += menu.IsOnTop<menu::MessagePopUpWindowPresenter>();
    }
    // Each start adds 0 or 1. Of four damaged files, one may go without a warning, but the
    // progress must be intact after all four.
    EXPECT_GE(warnings, Tries - 1) << "the player learns that saved data was damaged";
}

} // namespace app
