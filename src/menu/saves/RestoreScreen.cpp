#include "menu/saves/RestoreScreen.h"

namespace menu {

void RestoreProgressScreenPresenter::Show(std::function<void()> onClose) {
    RestoreProgressScreenView* view = Open();
    if (!view) {
        return;
    }
    _onClose = std::move(onClose);
    view->game.Set(Plain(_saves.GetSavedGameDescription()));
    view->restore.OnClick.Subscribe(shown, [this] { Restore(); });
    view->cancel.OnClick.Subscribe(shown, [this] {
        if (_saves.Game()) { // else it could not be read, and is left as it is
            _saves.SaveGame();
        }
        Finish();
    });
}

void RestoreProgressScreenPresenter::Restore() {
    Shown()->restore.isInteractable = Shown()->cancel.isInteractable = false;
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
    if (const auto onClose = std::exchange(_onClose, {})) {
        onClose();
    }
}

} // namespace menu
