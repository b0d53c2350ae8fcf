/*
 * Checks how the switcher draws random maps, what it remembers when a request is refused, and
 * which mode is restored from storage. Scenes takes the place of the service that loads scenes: it
 * records accepted requests and can be made busy to refuse them. Switching connects it to a small
 * table of modes and to the switcher under test. The switcher's mode and scene may change only
 * with an accepted request, so the tests toggle isBusy between calls.
 */
#include "shell/scenes/GameModeSwitcher.h"

#include "reports/AnalyticsController.h"
#include "reports/ReportCapture.h"
#include "shell/scenes/GameModeSettingsStorage.h"
#include "storage/DataServices.h"

#include <gtest/gtest.h>

namespace shell {

using game::EGameMode;
using game::EGameSubMode;
using game::EScene;

namespace {

/// Accepts every request unless it is busy.
struct Scenes final : ISceneSwitchService {
    // Neither callback is ever called, so the switcher has only the return value to tell it
    // whether the request was accepted.
    bool Switch(const players::MatchInfo& match, std::function<void()>, std::function<void()>) override {
        if (!isBusy) {
            switches.push_back(match.Scene);
        }
        return !isBusy;
    }
    // Forced requests are refused while busy too, since they take the same path.
    bool SwitchForced(const players::MatchInfo& match, std::function<void()> onLoaded,
                      std::function<void()> onGoBack) override {
        return Switch(match, std::move(onLoaded), std::move(onGoBack));
    }

    bool isBusy = false;
    std::vector<EScene> switches;
};

// The table covers each case of the draw: Deathmatch has three maps, Gunfight and Menu2D have one
// each, Camp is listed without any, and BattleRoyale isn't listed at all. Members are constructed
// from top to bottom, and the switcher at the end refers to several of those above it.
struct Switching {
    game::SceneInfoDatabaseAssets assets{
        .GameModeInfo = {{.GameMode = EGameMode::Deathmatch,
                          .Scenes = {EScene::DeathmatchDay, EScene::DeathmatchNight, EScene::Deathmatch02}},
                         {.GameMode = EGameMode::Gunfight, .Scenes = {EScene::GunfightDay}},
                         {.GameMode = EGameMode::Menu2D, .Scenes = {EScene::Menu2D}},
                         {.GameMode = EGameMode::Camp}}};
    game::GameModeInfoDatabase modes{assets};
    storage::MemoryDataService data;
    GameModeSettingsStorage choice{data};
    match::StartingSceneSettings start;
    Scenes scenes;
    ReportCapture reports;
    core::HostClock clock;
    reports::AnalyticsController analytics{reports, nullptr, clock};
    GameModeSwitcher switcher{modes, choice, start, scenes, analytics};
};

} // namespace

TEST(GameModeSwitcher, DoesNotRepeatRandomMapsIfThereAreOthers) {
    Switching switching;
    for (int draws = 0; draws < 50; ++draws) {
        // From the second round on, this is the Deathmatch map of the round before. If draws
        // ignored it, each would repeat it with a chance of one in three, so 50 rounds would
        // almost certainly show the mistake.
        const EScene last = switching.switcher.CurrentScene();
        switching.switcher.SwitchForLocalRandomScene(EGameMode::Menu2D);
        switching.switcher.SwitchForLocalRandomScene(EGameMode::Deathmatch);
        EXPECT_NE(switching.switcher.CurrentScene(), last) << "a visit to the menu in between makes no difference";
    }
    // Drops the 100 switches recorded by the loop, so that the next checks see only their own.
    switching.scenes.switches.clear();
    switching.switcher.SwitchForLocalRandomScene(EGameMode::Gunfight);
    switching.switcher.SwitchForLocalRandomScene(EGameMode::Gunfight);
    EXPECT_EQ(switching.scenes.switches, (std::vector{EScene::GunfightDay, EScene::GunfightDay}))
        << "the mode has only one map";
    switching.switcher.SwitchForLocalRandomScene(EGameMode::Camp);
    switching.switcher.SwitchForLocalRandomScene(EGameMode::BattleRoyale);
    EXPECT_EQ(switching.scenes.switches.size(), 2u) << "these modes have no maps";
}

TEST(GameModeSwitcher, KeepsItsStateIfARequestIsRefused) {
    Switching switching;
    switching.switcher.SwitchForLocalRandomScene(EGameMode::Gunfight);
    switching.scenes.isBusy = true;
    switching.switcher.SwitchForLocalRandomScene(EGameMode::Menu2D);
    // The refused menu request must leave both values as the last accepted request set them.
    EXPECT_EQ(switching.switcher.CurrentGameMode(), EGameMode::Gunfight);
    EXPECT_EQ(switching.switcher.CurrentScene(), EScene::GunfightDay);
    // If a refused draw were remembered as the last map, the next draw would avoid that one and
    // could return the map that is really current. With three maps this would happen in about half
    // of the rounds, so 20 rounds are enough to notice.
    for (int draws = 0; draws < 20; ++draws) {
        // Needed in the first round, because the check above leaves the service busy.
        switching.scenes.isBusy = false;
        switching.switcher.SwitchForLocalRandomScene(EGameMode::Deathmatch);
        const EScene last = switching.switcher.CurrentScene();
        switching.scenes.isBusy = true;
        switching.switcher.SwitchForLocalRandomScene(EGameMode::Deathmatch);
        switching.scenes.isBusy = false;
        switching.switcher.SwitchForLocalRandomScene(EGameMode::Deathmatch);
        EXPECT_NE(switching.switcher.CurrentScene(), last) << "only accepted requests count";
    }
}

TEST(GameModeSettings, RestoreSelectableModesEvenFromOlderVersions) {
    struct Row {
        EGameMode stored;
        // A plain number, cast when it is stored, so that a row can hold any value. With
        // SoloDeathmatch, a stored 0 must come back as SoloDeathmatchCore.
        int storedSub;
        EGameMode mode;
        EGameSubMode subMode;
    };
    for (const Row& row :
         {Row{EGameMode::Domination, 210, EGameMode::Domination, EGameSubMode::DominationCore},
          {EGameMode::SoloDeathmatch, 0, EGameMode::SoloDeathmatch, EGameSubMode::SoloDeathmatchCore}}) {
        storage::MemoryDataService data;
        // The writing object is temporary and gone after this line. The next one starts from the
        // data service alone, as after a restart.
        GameModeSettingsStorage(data).SetGameMode(row.stored, static_cast<EGameSubMode>(row.storedSub), 0);
        const GameModeSettingsStorage choice(data);
        EXPECT_EQ(choice.SelectedGameMode(), row.mode);
        EXPECT_EQ(choice.SelectedGameSubMode(), row.subMode);
    }
    storage::MemoryDataService data;
    GameModeSettingsStorage choice(data);
    // Camp is replaced by Deathmatch as soon as it is set, without a second storage object to read
    // it back.
    choice.SetGameMode(EGameMode::Camp, EGameSubMode::DeathmatchChaos, 3);
    EXPECT_EQ(choice.SelectedGameMode(), EGameMode::Deathmatch) << "this mode can't be selected";
}

} // namespace shell
