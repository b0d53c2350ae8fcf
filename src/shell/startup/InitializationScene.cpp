#include "shell/startup/InitializationScene.h"

#include "core/logging/Logger.h"
#include "shell/startup/SplashScreenView.h"

namespace shell {

core::Routine InitializationSceneController::Run() {
    co_await core::NextFrame(); // the splash shows that the project stands
    co_await core::NextFrame();
    if (_remoteConfig) {
        co_await _remoteConfig->FetchConfigs();
    }
    CheckSplashScreen();
    if (_firstMatch && _firstMatch->Match) {
        _matches.SwitchTo(*_firstMatch->Match);
    } else {
        _switcher.SwitchForLocal(_start.GameMode, _start.Scene);
    }
}

void InitializationSceneController::CheckSplashScreen() {
    platform::SceneObject* splash = _tree.Find(SplashScreenView::ObjectName);
    if (!splash) {
        return;
    }
    core::Logger::Log("SplashTime = {0}", splash->Get<SplashScreenView>().ShownSeconds());
    splash->Destroy();
}

} // namespace shell
