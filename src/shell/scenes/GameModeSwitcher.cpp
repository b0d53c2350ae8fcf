/*
 * Turns requests for a mode or map into a MatchInfo and passes it to the scene service, together
 * with callbacks for success and for going back. Local switches go through SwitchUsing, which
 * reports them and updates _current once the service has accepted them. _lastLoaded changes only
 * when such a switch has finished loading, so GoBack knows where to return.
 */
#include "shell/scenes/GameModeSwitcher.h"

#include "core/collections/Collections.h"
#include "core/random/RandomProvider.h"

namespace shell {

using game::EGameMode;
using game::EScene;

void GameModeSwitcher::SwitchTo(const players::MatchInfo& match) {
    if (match.Scene != game::AnyMap) {
        SwitchUsing(&ISceneSwitchService::Switch, match);
        return;
    }
    const std::optional<EScene> scene = PickScene(match.GameMode);
    players::MatchInfo picked = match;
    picked.Scene = scene.value_or(game::AnyMap);
    // The menu's scene isn't remembered, so a visit to the menu doesn't make the map played before
    // it likely again.
    if (scene && SwitchUsing(&ISceneSwitchService::Switch, picked) && match.GameMode != EGameMode::Menu2D) {
        _lastPicked = *scene;
    }
}

void GameModeSwitcher::SwitchForLocalRandomScene(EGameMode gameMode) {
    SwitchTo(MatchOf(gameMode, game::AnyMap));
}

std::optional<EScene> GameModeSwitcher::PickScene(EGameMode gameMode) const {
    const game::GameModeInfo* mode = _modes.Get(gameMode);
    if (!mode || mode->Scenes.empty()) {
        core::Logger::LogError("There is no map for {0}", gameMode);
        return {};
    }
    std::vector<EScene> others = mode->Scenes;
    // Avoids the same map twice in a row. If it is the only one, nothing is left and the full list
    // is used. The copy keeps the mode's own list intact.
    std::erase(others, _lastPicked);
    const std::vector<EScene>& scenes = others.empty() ? mode->Scenes : others;
    return scenes.size() == 1 ? scenes.front() : core::RandomElem(scenes);
}

void GameModeSwitcher::SwitchForLocal(EGameMode gameMode, EScene scene) {
    SwitchUsing(&ISceneSwitchService::Switch, MatchOf(gameMode, scene));
}

void GameModeSwitcher::SwitchForLocalForced(EGameMode gameMode, EScene scene) {
    SwitchUsing(&ISceneSwitchService::SwitchForced, MatchOf(gameMode, scene));
}

void GameModeSwitcher::SwitchForNetwork(const players::MatchInfo& match, std::function<void()> onLoaded) {
    // The caller's callback takes the place of OnLoaded, so a network match doesn't become
    // _lastLoaded here.
    if (!_scenes.SwitchForced(match, std::move(onLoaded), [this] { GoBack(); })) {
        throw core::InvalidOperationError(core::Format("There is no map for {0}.", match.Scene));
    }
    _current = match;
}

players::MatchInfo GameModeSwitcher::MatchOf(EGameMode gameMode, EScene scene) const {
    players::MatchInfo match = match::GameModeHelper::GetFirstMatch(gameMode, scene);
    if (gameMode == _current.GameMode) { // another match in the current mode keeps its variant
        match.GameSubMode = _current.GameSubMode;
    } else if (gameMode == _choice.SelectedGameMode()) {
        match.GameSubMode = _choice.SelectedGameSubMode();
    }
    return match;
}

bool GameModeSwitcher::SwitchUsing(Switch method, const players::MatchInfo& match) {
    if (!(_scenes.*method)(
            match, [this] { OnLoaded(); }, [this] { GoBack(); })) {
        return false;
    }
    // Must come before the next line, while _current still holds the match that is being left.
    Report(match);
    _current = match;
    return true;
}

void GameModeSwitcher::Report(const players::MatchInfo& destination) {
    _analytics.Create("loading")
        .SetParameter("mode", destination.GameMode)
        .SetParameter("stage", "begin")
        .StoreAndRetrieveValue("from", core::ToText(CurrentGameMode()), "from")
        .StoreAndRetrieveValue("map.Name", core::ToText(destination.Scene), "map")
        .Flush(true);
}

void GameModeSwitcher::OnLoaded() {
    _lastLoaded = _current;
    if (_onLoaded) {
        _onLoaded(_current.GameMode);
    }
}

void GameModeSwitcher::GoBack() {
    const bool canReturn = _lastLoaded && _lastLoaded->GameplayType != game::EGameplayType::Network;
    // Returning to the scene that has just been left by a failure would only repeat the attempt,
    // so the starting scene is used then. It also serves when nothing has loaded yet or the last
    // match was a network one.
    if (canReturn && _lastLoaded->Scene != _current.Scene) {
        SwitchTo(*_lastLoaded);
    } else {
        SwitchForLocal(_start.GameMode, _start.Scene);
    }
}

} // namespace shell
