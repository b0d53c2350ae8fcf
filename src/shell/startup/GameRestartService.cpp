#include "shell/startup/GameRestartService.h"

#include "shell/scenes/LoadScreenView.h"
#include "shell/startup/InitializationScene.h"

namespace shell {

void GameRestartService::Restart() {
    if (!std::exchange(_isRestarting, true)) {
        _host.Scheduler().Post([this] { RestartNow(); });
    }
}

void GameRestartService::RestartNow() {
    platform::SceneTree& tree = _host.Tree();
    _containers.Clear(); // before the objects that its services refer to are destroyed
    tree.UnloadAll();
    for (const auto& object : tree.Kept()) {
        if (!object->Find<LoadScreenView>()) { // the load screen hides the restart, and removes itself
            object->Destroy();
        }
    }
    _host.AudioMixer().StopAll();
    _host.Input().CaptureMouse(false);
    _loadScreen.SetFinalOperation(tree.Load(InitializationSceneName));
}

} // namespace shell
