#include "shell/scenes/LoadScreenPresenter.h"

#include "shell/language/TranslatorExtensions.h"
#include "shell/scenes/ModeTexts.h"

namespace shell {

using platform::Plain;
using platform::Words;

void LoadScreenPresenter::StartLoad(core::EScene scene, core::EGameMode gameMode) {
    const ModeText* mode = TextOf(gameMode);
    const ELoadingHintTemplateKind hint = _hints.GetHintKind(gameMode);
    const bool isTutorial = gameMode == core::EGameMode::Tutorial; // which explains itself
    _view.Show();
    _view.ShowTexts(mode ? mode->icon : "", mode ? Words(mode->name) : Plain("Fracas"),
                    mode ? TranslatorExtensions::GetMapName(scene) : "Windows/Main",
                    isTutorial ? Words() : Words("Tutorial/Hints." + core::ToText(hint)));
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
    _view.ShowTexts("", {}, {}, {});
    _view.Leave();
}

void LoadScreenPresenter::ShowFailure(const std::string& reason, std::function<void()> onWayBack) {
    _view.Show();
    _view.ShowFailure(reason, std::move(onWayBack));
}

} // namespace shell
