/*
 * Shows messages and questions in one pop-up. Each `Open` only stores its input as a
 * `MessageRequest`, and `Subscribe` later turns that into captions and visible buttons, so the
 * request must be stored first. Both buttons end in `Answer`.
 */
#include "menu/MessagePopUp.h"

namespace menu {

// An empty `CancelLabel` is what marks this as a plain message in `Subscribe`.
void MessagePopUpWindowPresenter::Open(const MessageInfo& info) {
    _request = {.Caption = info.Caption, .Message = info.Message, .ActionLabel = info.ButtonLabel};
    // An empty callback stays empty, so `Answer` can skip it. Wrapped in a lambda, it would pass
    // that check and throw when called.
    if (info.Callback) {
        _request.Callback = [callback = info.Callback](EMessageBoxRequestState) { callback(); };
    }
}

void MessagePopUpWindowPresenter::Open(const YesNoMessage& question) {
    _request = {.Caption = question.Caption,
                .Message = question.Message,
                .CancelLabel = question.CancelLabel,
                .ActionLabel = question.ActionLabel,
                .Callback = [callback = question.Callback](EMessageBoxRequestState answer) {
                    callback(answer == EMessageBoxRequestState::Accepted ? EPopUpResult::Yes : EPopUpResult::No);
                }};
}

void MessagePopUpWindowPresenter::Subscribe() {
    view.caption.Set(_request.Caption);
    view.message.Set(_request.Message);
    view.scroll.SetOffset(0);
    const bool isQuestion = !_request.CancelLabel.IsEmpty();
    SetCaption(view.cancel, _request.CancelLabel);
    view.cancel.Object().SetActive(isQuestion);
    // Without a cancel button, the action button takes over as the back button.
    view.action.isBackButton = !isQuestion;
    for (Button* button : {&view.action, &view.destructive}) {
        const bool isDestructive = button == &view.destructive;
        SetCaption(*button, _request.ActionLabel);
        // An empty `ActionLabel` hides both buttons; otherwise `IsDestructive` picks one.
        button->Object().SetActive(!_request.ActionLabel.IsEmpty() && _request.IsDestructive == isDestructive);
        button->OnClick.Subscribe(subscribed, [this] { Answer(EMessageBoxRequestState::Accepted); });
    }
    // Must follow the loop, which decides whether `action` is active.
    view.cancel.isDefaultButton = !view.action.Object().IsSelfActive();
    view.cancel.OnClick.Subscribe(subscribed, [this] { Answer(EMessageBoxRequestState::Refused); });
}

/// Closes the pop-up before calling back, because the callback may open another window or message. Without AutoClose,
/// only the cancel button closes it.
void MessagePopUpWindowPresenter::Answer(EMessageBoxRequestState answer) {
    // Copied, because a callback that opens another message overwrites `_request`.
    const auto callback = _request.Callback;
    if (answer == EMessageBoxRequestState::Refused || _request.AutoClose) {
        _windows.Back();
    }
    if (callback) {
        callback(answer);
    }
}

} // namespace menu
