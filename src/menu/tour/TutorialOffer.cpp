/*
 * Waits until the offer is due and the main window is on top, then asks in a pop-up whether to
 * play the tutorial. Only an accepted answer switches the game mode.
 */
#include "menu/tour/TutorialOffer.h"

#include "menu/MainWindow.h"
#include "menu/MessagePopUp.h"

namespace menu {

void TutorialOffer::Update(float) {
    if (!IsDue() || !_windows.WindowIsOnTop<MainWindowPresenter>()) {
        return;
    }
    // Resets the stored state before opening, so that later updates don't ask again, whatever the
    // answer.
    _tutorial.Set({});
    _windows.Window<IMessagePopUpWindowPresenter, MessageRequest>().Open(
        {.Caption = "Windows/Lesson",
         .Message = "Windows/Lesson.Message",
         .CancelLabel = "Windows/Leave.Lesson.Skip",
         .ActionLabel = "Windows/Lesson.Begin",
         .Callback = [this](EMessageBoxRequestState answer) {
             if (answer == EMessageBoxRequestState::Accepted) {
                 _switcher.SwitchForLocal(game::EGameMode::Tutorial, game::EScene::Tutorial01);
             }
         }});
}

} // namespace menu
