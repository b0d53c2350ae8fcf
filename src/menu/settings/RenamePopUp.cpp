/*
 * Checks a new nickname and stores it in the player's profile. The button and the input field both
 * lead to `Submit`, which either shows an error and keeps the window open, or saves the name,
 * closes the window and then tells the caller.
 */
#include "menu/settings/RenamePopUp.h"

#include "core/text/Utf8.h"

namespace menu {

// Both limits are inclusive and count code points, not bytes.
constexpr size_t MinLength = 4;
constexpr size_t MaxLength = 12;

LocalisedText ValidateNickname(std::string_view nickname) {
    size_t length = 0;
    bool isPlain = true;
    // `NextCodePoint` moves `index` on by a whole character while `length` grows by one. "Zoë1"
    // has 5 bytes but a length of 4, so it is long enough and fails only because of the "ë".
    for (size_t index = 0; index < nickname.size(); ++length) {
        const char32_t codePoint = core::NextCodePoint(nickname, index);
        isPlain &= (U'a' <= codePoint && codePoint <= U'z') || (U'A' <= codePoint && codePoint <= U'Z') ||
                   (U'0' <= codePoint && codePoint <= U'9');
    }
    // A wrong length is reported first, even if there are forbidden characters too.
    return length < MinLength || length > MaxLength ? "Error.NicknameLen" : isPlain ? "" : "Error.NicknameChars";
}

void RenamePopUpWindowPresenter::Subscribe() {
    view.input.maxLength = MaxLength;
    // The current name must be in the field before its text is selected below, so that typing
    // replaces it.
    view.input.Set(_profile.PlayerNickname());
    view.padHint.Object().SetActive(HasPad());
    if (!HasPad()) { // with a gamepad, players start at the buttons instead
        view.input.SelectAllForInput();
    }
    ShowError("");
    view.cancel.OnClick.Subscribe(subscribed, [this] { _windows.Back(); });
    view.rename.OnClick.Subscribe(subscribed, [this] { Submit(); });
    view.input.OnSubmitted.Subscribe(subscribed, [this] { Submit(); });
}

bool RenamePopUpWindowPresenter::HasPad() const {
    return _host.Input().Device() == platform::InputDevice::Pad;
}

void RenamePopUpWindowPresenter::Submit() {
    const std::string nickname = view.input.Get();
    if (const LocalisedText error = ValidateNickname(nickname); !error.IsEmpty()) {
        ShowError(error);
        if (!HasPad()) {
            view.input.OnKeyPress(); // lets the player correct the name at once
        }
        return;
    }
    _profile.SetPlayerNickname(nickname);
    // Copied to a local variable because closing comes first, and the function may open this
    // window again and replace the member.
    const auto onRenamed = _onRenamed;
    _windows.Back();
    if (onRenamed) {
        onRenamed();
    }
}

void RenamePopUpWindowPresenter::ShowError(const LocalisedText& error) {
    view.error.Set(error);
    view.error.Object().SetActive(!error.IsEmpty());
}

} // namespace menu
