/*
 * Offers a saved game for restoring and reports the screen and its buttons to analytics. `Show`
 * fills the view and connects two buttons: one loads the saved game, the other keeps the current
 * progress and goes on to `Finish`, which closes the screen and runs the caller's function.
 */
#include "menu/saves/RestoreScreen.h"

namespace menu {

static constexpr const char* ScreenName = "RestoreProgress";

void RestoreProgressScreenPresenter::Show(std::function<void()> onClose) {
    RestoreProgressScreenView* view = Open();
    if (!view) {
        return;
    }
    _onClose = std::move(onClose);
    core::Logger::LogWarning("RestoreProgressScreenView shown");
    reports::SendUiScreenEvent(_analytics, ScreenName);
    view->game.Set(Plain(_saves.GetSavedGameDescription()));
    view->restore.OnClick.Subscribe(shown, [this] {
        reports::SendUiButtonEvent(_analytics, ScreenName, "restore");
        Restore();
    });
    view->cancel.OnClick.Subscribe(shown, [this] {
        reports::SendUiButtonEvent(_analytics, ScreenName, "cancel");
        if (_saves.Game()) { // otherwise the saved game couldn't be read, and mustn't be overwritten
            _saves.SaveGame();
        }
        Finish();
    });
}

void RestoreProgressScreenPresenter::Restore() {
    // Both buttons are off during loading, so that a second load or a save can't overlap it.
    Shown()->restore.isInteractable = Shown()->cancel.isInteractable = false;
    // This function handles a failed load, after which only the cancel button remains. The screen
    // may be gone by then, so `Shown` is checked again.
    _saves.LoadGame([this] {
        if (RestoreProgressScreenView* view = Shown()) {
            view->message.Set("Windows/Restore.Failure");
            view->game.Object().SetActive(false);
            view->restore.Object().SetActive(false);
            view->cancel.isInteractable = true;
            SetCaption(view->cancel, "Windows/Ok");
        }
    });
}

void RestoreProgressScreenPresenter::Finish() {
    Close();
    // Emptied before the call, so that the function runs at most once per `Show`.
    if (const auto onClose = std::exchange(_onClose, {})) {
        onClose();
    }
}

} // namespace menu
