#pragma once

#include "menu/Widgets.h"
#include "shell/windows/WindowBases.h"
#include "shell/windows/WindowsController.h"

// A pop-up for messages and questions. Any code can open it:
//     windows.Window<IMessagePopUpWindowPresenter, MessageRequest>().Open({.Caption = "Windows/Main.Quit", ...});

namespace menu {

/// A message with one button.
struct MessageInfo {
    LocalisedText Caption;
    LocalisedText Message;
    LocalisedText ButtonLabel;
    std::function<void()> Callback; // optional
};

enum class EMessageBoxRequestState { Refused, Accepted };

/// A question with two buttons.
struct MessageRequest {
    LocalisedText Caption;
    LocalisedText Message;
    LocalisedText CancelLabel;
    LocalisedText ActionLabel;
    bool IsDestructive = false; // the action quits the game or the match, so Enter presses the cancel button
    bool AutoClose = true;      // whether the action button closes the pop-up; otherwise the caller must
    std::function<void(EMessageBoxRequestState)> Callback;
};

enum class EPopUpResult { Yes, No, Close };

/// A question. Closing it counts as No.
struct YesNoMessage {
    LocalisedText Caption;
    LocalisedText Message;
    LocalisedText CancelLabel;
    LocalisedText ActionLabel;
    std::function<void(EPopUpResult)> Callback;
};

class IMessagePopUpWindowPresenter
    : public core::Implements<shell::IOpen<MessageInfo>, shell::IOpen<MessageRequest>, shell::IOpen<YesNoMessage>> {};

class MessagePopUpWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    Stack& card = AddCard(window, CardWidth::Wide);
    Text& caption = AddLabel(card, "", {.font = &platform::Font::Bold(), .size = Style::Heading, .wraps = true});
    ScrollView& scroll = AddTextArea(card);
    Text& message = AddLabel(*scroll.content, "", {.size = Style::Body, .wraps = true});
    Stack& buttons = AddButtonRow(card);
    Button& cancel = AsBackButton(AddRowButton(buttons, "Windows/Cancel"));
    // At most one of these two buttons is visible.
    Button& action = AddRowButton(buttons, "Windows/Ok", {}, ButtonKind::Main);
    Button& destructive = AddRowButton(buttons, "Windows/Ok", {}, ButtonKind::Danger);
};

class MessagePopUpWindowPresenter final : public core::Extends<shell::AWindowPresenter<MessagePopUpWindowView>,
                                                               IMessagePopUpWindowPresenter, shell::IPopUp> {
public:
    MessagePopUpWindowPresenter(shell::CanvasProvider& canvas, shell::WindowsController& windows)
        : Extends(canvas), _windows(windows) {}

    void Open(const MessageInfo& info) override;
    void Open(const MessageRequest& request) override { _request = request; }
    void Open(const YesNoMessage& question) override;
    void Subscribe() override;

private:
    void Answer(EMessageBoxRequestState answer);

    shell::WindowsController& _windows;
    MessageRequest _request;
};

} // namespace menu
