/*
 * Turns the destination of a scene switch into the texts, icon, picture and progress on the load
 * screen. StartLoad sets up the whole screen and restarts the bar; later calls move the bar or
 * replace the hint with an error. Calls that report progress or failure also show the view again,
 * which cancels a fade that has already begun.
 */
#include "shell/scenes/LoadScreenPresenter.h"

#include "match/GameModeHelper.h"
#include "shell/language/TranslatorExtensions.h"
#include "shell/resources/IconsDatabaseExtensions.h"
#include "shell/scenes/MapImages.h"
#include "shell/settings/Keys.h"

namespace shell {

using platform::LocalisedText;
using platform::Plain;

LocalisedText LoadScreenPresenter::HintOf(game::EGameMode gameMode) const {
    const ELoadingHintTemplateKind kind = _hints.GetHintKind(gameMode);
    // The key's name depends on the input device in use. The brackets and the space before them
    // belong to the argument, so they vanish with an empty name: "F" becomes " (F)", and no name
    // adds nothing.
    const std::string key = GetKeyName(KeyAction::Fly, _host.Input().Device());
    return LocalisedText("Tutorial/Hints." + core::ToText(kind), {{"key", key.empty() ? key : " (" + key + ")"}});
}

void LoadScreenPresenter::StartLoad(const players::MatchInfo& destination) {
    const game::EGameMode gameMode = destination.GameMode;
    const game::EGameSubMode subMode = destination.GameSubMode;
    // The hint is always requested, so that it counts as shown even if another text replaces it.
    const LocalisedText next = HintOf(gameMode);
    const bool isTutorial = gameMode == game::EGameMode::Tutorial; // the tutorial needs no hints
    // The tutorial gets an empty hint, a variant gets its goal because its rules differ from the
    // plain mode, and the rest get the hint chosen above.
    const LocalisedText hint = isTutorial ? LocalisedText()
                               : match::GameModeHelper::IsVariant(gameMode, subMode)
                                   ? TranslatorExtensions::GetMatchGoal(gameMode, subMode)
                                   : next;
    _view.Show();
    if (match::GameModeHelper::CanBePlayed(gameMode) || gameMode == game::EGameMode::BattleRoyale) {
        // The icon belongs to the first submode of the mode, whereas the name follows the submode
        // actually being loaded.
        _view.ShowTexts(
            IconsDatabaseExtensions::GetGameSubModeIcon(_icons, match::GameModeHelper::GetFirstSubMode(gameMode)),
            TranslatorExtensions::GetMatchName(gameMode, subMode),
            TranslatorExtensions::GetMapName(_scenes.Get(destination.Scene).SceneWithMap), hint);
    } else {
        _view.ShowTexts({}, Plain("Fracas"),
                        isTutorial ? LocalisedText("SourceExp.TutorialWin") : LocalisedText("Windows/Main"), hint);
    }
    // Must follow ShowTexts, which may switch the icon on. ShowMapPicture only switches it off, so
    // in the reverse order the icon would appear over the picture.
    _view.ShowMapPicture(ImageOfMap(_scenes, destination.Scene));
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
    // Blanks the screen but keeps the bar, as ShowTexts also brings the progress display back.
    // DestroySoon then gives the view one more second, so nothing may use this presenter's view
    // after that.
    _view.ShowTexts({}, {}, {}, {});
    _view.ShowMapPicture(nullptr);
    _view.DestroySoon();
}

void LoadScreenPresenter::ShowFailure(const std::string& reason, std::function<void()> onGoBack) {
    _view.Show();
    _view.ShowFailure(reason, std::move(onGoBack));
}

} // namespace shell
