#pragma once

#include "core/runtime/Event.h"
#include "platform/ui/Image.h"
#include "platform/ui/PointerTarget.h"
#include "platform/ui/Text.h"

namespace platform {

/// One line that a person writes: with a pad, up and down change a letter, right adds one, and X takes it away.
class InputField : public TextTarget {
public:
    core::Event<const std::string&> OnChanged;
    /// Enter was struck; the field has lost the focus by then.
    core::Event<const std::string&> OnSubmitted;

    void OnUpdate(float deltaSeconds) override;
    void OnPointerDown(const PointerEvent& event) override;
    bool CanBeSelected() const override { return Object().Get<Rectangle>().IsInteractable(); }
    void OnKeyPress() override { GiveFocus(this); }
    void OnFocus(bool hasFocus) override;
    void OnStroke(const Stroke& stroke) override;

    const std::string& Get() const { return _text; }
    void Set(std::string_view text);
    /// Takes the focus. The next letter replaces all that is written.
    void WriteAnew();

    size_t longest = 32; // letters
    Handle<Text> shown;
    Handle<Text> hint; // seen while nothing is written
    Handle<Rectangle> caret;
    Handle<Plate> plate;

private:
    void GiveFocus(TextTarget* target) const;
    void TurnLetter(int way);
    void Insert(char32_t letter);
    void Erase(size_t from, size_t to);
    size_t Before(size_t place) const;
    size_t Behind(size_t place) const;
    float WidthUpTo(size_t place) const;

    std::string _text;
    size_t _caret = 0; // a place in the text, before a letter
    bool _hasFocus = false;
    bool _isMarked = false; // as a whole
    float _seconds = 0;     // since the caret moved
};

} // namespace platform
