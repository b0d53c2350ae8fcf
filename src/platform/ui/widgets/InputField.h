#pragma once

#include "core/runtime/Event.h"
#include "platform/ui/Image.h"
#include "platform/ui/PointerTarget.h"
#include "platform/ui/Text.h"

namespace platform {

/// A single-line text field. With a pad, left and right move the caret, up and down change the character before it,
/// right adds a character at the end, and X deletes one.
class InputField : public TextTarget {
public:
    core::Event<const std::string&> OnChanged;
    /// Raised when Enter is pressed. The field has already lost the focus.
    core::Event<const std::string&> OnSubmitted;

    void OnUpdate(float deltaSeconds) override;
    void OnPointerDown(const PointerEvent& event) override;
    bool CanBeSelected() const override { return Object().Get<Rectangle>().IsInteractable(); }
    void OnKeyPress() override { SetFocus(this); }
    void OnFocus(bool hasFocus) override;
    void OnStroke(const Stroke& stroke) override;

    const std::string& Get() const { return _text; }
    void Set(std::string_view text);
    /// Takes the focus and selects the whole text, so that the next typed character replaces it.
    void SelectAllForInput();

    size_t maxLength = 32; // maximum number of characters
    Handle<Text> shown;
    Handle<Text> hint; // visible while the field is empty
    Handle<Rectangle> caret;
    Handle<Plate> plate;

private:
    void SetFocus(TextTarget* target) const;
    void CycleCharacter(int direction);
    void Insert(char32_t codePoint);
    void Erase(size_t from, size_t to);
    size_t Before(size_t position) const;
    size_t After(size_t position) const;
    float WidthUpTo(size_t position) const;

    std::string _text;
    size_t _caret = 0; // byte position in the text, never inside a character
    bool _hasFocus = false;
    bool _isMarked = false; // the whole text is selected
    float _seconds = 0;     // seconds since the last input
};

} // namespace platform
