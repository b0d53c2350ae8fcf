#include "shell/scenes/GameModeSwitcher.h"

#include "core/collections/Collections.h"
#include "core/random/RandomProvider.h"

namespace shell {

using core::EGameMode;
using core::EScene;

void GameModeSwitcher::SwitchForLocalRandomScene(EGameMode gameMode) {
    const std::optional<EScene> scene = DrawScene(gameMode);
    if (scene && SwitchBy(&ISceneSwitchService::SwitchForLocal, gameMode, *scene) && gameMode != EGameMode::Menu2D) {
        _lastDrawn = *scene;
    }
}

std::optional<EScene> GameModeSwitcher::DrawScene(EGameMode gameMode) const {
    const core::GameModeInfo* mode = _modes.Get(gameMode);
    if (!mode || mode->Scenes.empty()) {
        core::Logger::LogError("There is no map for {0}", gameMode);
        return {};
    }
    std::vector<EScene> others = mode->Scenes;
    std::erase(others, _lastDrawn);
    const std::vector<EScene>& scenes = others.empty() ? mode->Scenes : others;
    return scenes.size() == 1 ? scenes.front() : core::RandomElem(scenes);
}

void GameModeSwitcher::SwitchForLocal(EGameMode gameMode, EScene scene) {
    SwitchBy(&ISceneSwitchService::SwitchForLocal, gameMode, scene);
}

void GameModeSwitcher::SwitchForLocalForced(EGameMode gameMode, EScene scene) {
    SwitchBy(&ISceneSwitchService::SwitchForLocalForced, gameMode, scene);
}

bool GameModeSwitcher::SwitchBy(Switch way, EGameMode gameMode, EScene scene) {
    if (!(_scenes.*way)(
            scene, gameMode, [this] { OnLoaded(); }, [this] { LeadBack(); })) {
        return false;
    }
    _current = {gameMode, scene};
    if (gameMode != EGameMode::Menu2D && gameMode != _choice.SelectedGameMode()) { // whose rules the match goes by
        _choice.SetGameMode(gameMode, match::GameModeHelper::GetFirstSubMode(gameMode), 0);
    }
    return true;
}

void GameModeSwitcher::OnLoaded() {
    _lastLoaded = _current;
    if (_onLoaded) {
        _onLoaded(_current.GameMode);
    }
}

void GameModeSwitcher::LeadBack() {
    const bool isSame = _lastLoaded && _lastLoaded->Scene == _current.Scene;
    const match::StartingSceneSettings back = _lastLoaded && !isSame ? *_lastLoaded : _start;
    SwitchForLocal(back.GameMode, back.Scene);
}

} // namespace shell
