/*
 * Declares the check for nicknames and the pop-up that uses it. `Open` stores the caller's
 * function, `Subscribe` prepares the input field and connects the buttons, and `Submit` decides
 * whether the name is accepted. The profile is changed only after the check has passed, and the
 * caller's function runs only after that.
 */
#pragma once

#include "menu/Widgets.h"
#include "platform/host/Host.h"
#include "shell/settings/Settings.h"
#include "shell/windows/WindowBases.h"
#include "shell/windows/WindowsController.h"

namespace menu {

/// Returns what is wrong with a nickname, or an empty string if it is valid.
LocalisedText ValidateNickname(std::string_view nickname);

// The widgets appear in `card` in the order of their declaration. `card` and `buttons` must come
// before the members that are added to them, because C++ initialises members in that order.
class RenamePopUpWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    Stack& card = AddCard(window, CardWidth::Narrow);
    Text& caption = AddLabel(card, "Windows/Rename", TextOf(Style::Heading));
    platform::InputField& input =
        AddInputField(card, Placement::Middle({0, Style::ControlHeight}), "Windows/Rename.Hint");
    // Only shown while the player uses a gamepad.
    Text& padHint =
        AddLabel(card, "Windows/Rename.ByPad", {.size = Style::Small, .wraps = true}, Style::FaintTextColor);
    // Takes part in the layout only while there is an error, because `ShowError` switches its
    // object off otherwise.
    Text& error = AddLabel(card, "", {.size = Style::Small, .wraps = true}, Style::Bad);
    Stack& buttons = AddButtonRow(card);
    Button& cancel = AsBackButton(AddRowButton(buttons, "Windows/Cancel"));
    Button& rename = AsLastSelection(AddRowButton(buttons, "Windows/Rename.Do", {}, ButtonKind::Main));
};

/// The pop-up for changing the player's name. `Open` takes a function to call after the name has changed.
class RenamePopUpWindowPresenter final : public core::Extends<shell::AWindowPresenter<RenamePopUpWindowView>,
                                                              shell::IOpen<std::function<void()>>, shell::IPopUp> {
public:
    RenamePopUpWindowPresenter(shell::CanvasProvider& canvas, shell::WindowsController& windows,
                               shell::ILocalPlayerProfileStorage& profile, platform::Host& host)
        : Extends(canvas), _windows(windows), _profile(profile), _host(host) {}

    void Open(const std::function<void()>& onRenamed) override { _onRenamed = onRenamed; }
    void Subscribe() override;

private:
    // Asks for the current device on each call, so the answer can change while the window is open.
    bool HasPad() const;
    void Submit();
    void ShowError(const LocalisedText& error);

    shell::WindowsController& _windows;
    shell::ILocalPlayerProfileStorage& _profile;
    platform::Host& _host;
    // May be empty if the caller doesn't need to know about the new name.
    std::function<void()> _onRenamed;
};

} // namespace menu
