/*
 * Decides how the game begins once the project's container exists. A single routine fetches the
 * remote configuration, then either picks other item tables and restarts the game, or closes the
 * splash screen and hands over to a requested match, the tutorial or the configured starting mode.
 * The restart leads back to this scene, so the routine relies on state that outlasts it: the
 * chosen item model, and the requested match that has already been taken.
 */
#include "shell/startup/InitializationScene.h"

#include "core/config/IConfigReader.h"
#include "core/logging/Logger.h"
#include "inventory/items/ItemDatabases.h"
#include "reports/device/SystemInfo.h"
#include "shell/startup/SplashScreenView.h"

namespace shell {

core::Routine InitializationSceneController::Run() {
    co_await core::NextFrame(); // redraws the splash screen after the long setup
    reports::AddSystemInfoAnalytics(_analytics.Create("splash_screen").SetParameter("state", "begin")).Flush(true);
    co_await core::NextFrame();
    if (_remoteConfig) {
        co_await _remoteConfig->FetchConfigs();
    }
    if (HasOtherItems()) {
        // Set before the restart, so that the next run finds a model in use and HasOtherItems
        // returns false. Otherwise the game would restart again and again.
        inventory::InventoryDatabase::SetModelId(_tests.Settings.InventoryModelId.Value);
        _game.Restart();
        co_return;
    }
    CheckSplashScreen();
    const bool needsTutorial = NeedsTutorial();
    const bool joinsOnlineMatch = _firstMatch && _firstMatch->JoinsOnlineMatch;
    if (needsTutorial) {
        _tutorial.Set({.IsPutOff = joinsOnlineMatch});
    }
    if (const auto match = _firstMatch ? std::exchange(_firstMatch->Match, {}) : std::nullopt) {
        _matches.SwitchTo(*match); // only once: after a restart, the game begins in the menu
    } else if (needsTutorial && !joinsOnlineMatch) {
        _matches.SwitchTo(match::GameModeHelper::GetFirstMatch(game::EGameMode::Tutorial, game::EScene::Tutorial01));
    } else {
        _switcher.SwitchForLocal(_start.GameMode, _start.Scene);
    }
}

bool InitializationSceneController::HasOtherItems() const {
    using inventory::InventoryDatabase;
    const std::string& model = _tests.Settings.InventoryModelId.Value;
    // Keeps item tables that have already been chosen, by a tester or before a restart.
    if (model.empty() || !InventoryDatabase::PlayedModelId().empty()) {
        return false;
    }
    const auto names = _records.Names();
    // A model "b" needs a record called RawName, an underscore and "b". If there is none, the
    // current tables stay.
    if (std::ranges::count(names, core::Format("{0}_{1}", InventoryDatabase::RawName, model)) == 0) {
        core::Logger::LogWarning("There is no item variant {0}.", model);
        return false;
    }
    return true;
}

bool InitializationSceneController::NeedsTutorial() const {
    // Without a FirstMatch there is no tutorial, and reaching level 2 ends the need for it even if
    // it was never completed.
    return _firstMatch && _firstMatch->TeachesNewPlayers && !_tutorial.Get().IsCompleted && _level.Level() < 2;
}

void InitializationSceneController::CheckSplashScreen() {
    platform::SceneObject* splash = _tree.Find(SplashScreenView::ObjectName);
    if (!splash) {
        return;
    }
    // Read while the view still exists; the object is destroyed at the end.
    const double seconds = splash->Get<SplashScreenView>().ShownSeconds();
    core::Logger::Log("SplashTime = {0}", seconds);
    if (const std::string& test = _tests.Settings.ABTestName.Value; !test.empty()) {
        _analytics.Create("ab_test").SetParameter(test, test).Flush(true);
    }
    _analytics.Create("splash_screen")
        .SetParameter("state", "end")
        .SetParameter("duration", static_cast<float>(seconds))
        .Flush(true);
    splash->Destroy();
}

} // namespace shell
