#include "shell/scenes/LoadScreenPresenter.h"

#include "core/collections/Collections.h"
#include "core/random/RandomProvider.h"
#include "match/GameModeHelper.h"
#include "shell/language/TranslatorExtensions.h"
#include "shell/resources/IconsDatabaseExtensions.h"

namespace shell {

using platform::Plain;
using platform::Words;

namespace {

constexpr const char* hints[] = {"Hints/Armour", "Hints/Rest",   "Hints/Aim",  "Hints/Ability",
                                 "Hints/Return", "Hints/Reload", "Hints/Loot", "Hints/Head"};

} // namespace

void LoadScreenPresenter::StartLoad(core::EScene scene, core::EGameMode gameMode) {
    _view.Show();
    if (match::GameModeHelper::CanBePlayed(gameMode)) {
        const core::EGameSubMode subMode = match::GameModeHelper::GetFirstSubMode(gameMode);
        _view.ShowTexts(IconsDatabaseExtensions::GetGameSubModeIcon(_icons, subMode),
                        TranslatorExtensions::GetGameMode(gameMode), TranslatorExtensions::GetMapName(scene),
                        core::RandomElem(hints));
    } else {
        _view.ShowTexts({}, Plain("Fracas"), "Windows/Main", core::RandomElem(hints));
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

void LoadScreenPresenter::ShowFailure(const std::string& reason, std::function<void()> onWayBack) {
    _view.Show();
    _view.ShowFailure(reason, std::move(onWayBack));
}

} // namespace shell
