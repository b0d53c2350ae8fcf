#include "shell/scenes/LoadScreenPresenter.h"

#include "match/GameModeHelper.h"
#include "shell/language/TranslatorExtensions.h"
#include "shell/resources/IconsDatabaseExtensions.h"

namespace shell {

using platform::Plain;
using platform::Words;

void LoadScreenPresenter::StartLoad(core::EScene scene, core::EGameMode gameMode) {
    const ELoadingHintTemplateKind kind = _hints.GetHintKind(gameMode);
    const bool isTutorial = gameMode == core::EGameMode::Tutorial; // which explains itself
    const Words hint = isTutorial ? Words() : Words("Tutorial/Hints." + core::ToText(kind));
    _view.Show();
    if (match::GameModeHelper::CanBePlayed(gameMode) || gameMode == core::EGameMode::BattleRoyale) {
        const core::EGameSubMode subMode = match::GameModeHelper::GetFirstSubMode(gameMode);
        _view.ShowTexts(IconsDatabaseExtensions::GetGameSubModeIcon(_icons, subMode),
                        TranslatorExtensions::GetGameMode(gameMode), TranslatorExtensions::GetMapName(scene), hint);
    } else {
        _view.ShowTexts({}, Plain("Fracas"), isTutorial ? Words() : Words("Windows/Main"), hint);
    }
    _view.Progress().ResetAsyncCounter();
    _view.Progress().SetProgress(0.15f);
}

void LoadScreenPresenter::SetProgress(float progress) {
    _view.Show();
    _view.Progress().SetProgress(progress);
}

void LoadScreenPresenter::SetOperation(std::shared_ptr<const platform::SceneLoading> loading) {
    _view.Show();
    _view.Progress().SetOperation(std::move(loading));
}

void LoadScreenPresenter::SetFinalOperation(std::shared_ptr<const platform::SceneLoading> loading) {
    SetOperation(std::move(loading));
    _view.ShowTexts({}, {}, {}, {});
    _view.Leave();
}

void LoadScreenPresenter::ShowFailure(const std::string& reason, std::function<void()> onWayBack) {
    _view.Show();
    _view.ShowFailure(reason, std::move(onWayBack));
}

} // namespace shell
