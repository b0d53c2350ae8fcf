#include "shell/startup/InitializationScene.h"

#include "core/logging/Logger.h"
#include "reports/device/SystemInfo.h"
#include "shell/startup/SplashScreenView.h"

namespace shell {

core::Routine InitializationSceneController::Run() {
    co_await core::NextFrame(); // the splash shows that the project stands
    reports::AddSystemInfoAnalytics(_analytics.Create("splash_screen").SetParameter("state", "begin")).Flush(true);
    co_await core::NextFrame();
    if (_remoteConfig) {
        co_await _remoteConfig->FetchConfigs();
    }
    CheckSplashScreen();
    if (const auto match = _firstMatch ? std::exchange(_firstMatch->Match, {}) : std::nullopt) {
        _matches.SwitchTo(*match); // once: a new start leads to the menu
    } else if (HasToLearn()) {
        _matches.SwitchTo(match::GameModeHelper::GetFirstMatch(game::EGameMode::Tutorial, game::EScene::Tutorial01));
    } else {
        _switcher.SwitchForLocal(_start.GameMode, _start.Scene);
    }
}

bool InitializationSceneController::HasToLearn() const {
    return _firstMatch && _firstMatch->TeachesNewPlayers && !_tutorial.Get().IsCompleted && _level.Level() < 2;
}

void InitializationSceneController::CheckSplashScreen() {
    platform::SceneObject* splash = _tree.Find(SplashScreenView::ObjectName);
    if (!splash) {
        return;
    }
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
