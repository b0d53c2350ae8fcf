/*
 * Edits a UTF-8 string at a byte position, _caret, which moves by whole characters through Before
 * and After. Keyboard, pad and clipboard input all arrive in OnStroke, which changes the text
 * through Insert, Erase and CycleCharacter; these raise OnChanged. OnUpdate redraws the line, the
 * hint and the caret from that state each frame, so editing code doesn't touch them. The only
 * selection is the whole text, held in _isMarked, with the caret at its end.
 */
#include "platform/ui/widgets/InputField.h"

#include "core/text/Utf8.h"
#include "platform/host/Clipboard.h"
#include "platform/host/Keyboard.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/Interface.h"
#include "platform/ui/Style.h"

namespace platform {

namespace {

constexpr float BlinkSeconds = 1.1f;
constexpr float CaretWidth = 2;
constexpr std::string_view PadCharacters = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789";

bool IsInsideCharacter(char byte) {
    // UTF-8 continuation bytes have the form 10xxxxxx. In "é", C3 A9, this is true for A9 and
    // false for C3.
    return (byte & 0xC0) == 0x80;
}

} // namespace

void InputField::Set(std::string_view text) {
    if (text != _text) {
        _text = text;
        // The old byte position could be past the end of the new text, or inside one of its
        // characters.
        _caret = _text.size();
        OnChanged(_text);
    }
}

void InputField::SelectAllForInput() {
    // OnFocus clears _isMarked, so the focus has to be taken before the mark is set.
    SetFocus(this);
    _isMarked = !_text.empty();
    _caret = _text.size();
}

void InputField::OnPointerDown(const PointerEvent& event) {
    if (!Object().Get<Rectangle>().IsInteractable() || !shown) {
        return;
    }
    SetFocus(this);
    _isMarked = false;
    const Rectangle& line = shown->Area();
    const float x = line.ToLocal(event.position).x - line.LocalBox().min.x;
    _caret = 0;
    // Moves on while the press is right of a character's middle. With characters 10 wide and x =
    // 14, it passes the middle at 5 but not the one at 15, so the caret lands after the first
    // character.
    while (_caret < _text.size() && (WidthUpTo(_caret) + WidthUpTo(After(_caret))) / 2 < x) {
        _caret = After(_caret);
    }
    _seconds = 0;
}

void InputField::SetFocus(TextTarget* target) const {
    Object().FindInParents<Canvas>()->Owner().Focus(target);
}

void InputField::OnFocus(bool hasFocus) {
    _hasFocus = hasFocus;
    _isMarked = false;
    _seconds = 0;
}

void InputField::OnStroke(const Stroke& stroke) {
    _seconds = 0;
    if (stroke.hasControl && stroke.key <= Key::Z) {
        const std::string letter = CharacterOn(stroke.key);
        if (letter == "A") {
            SelectAllForInput();
        } else if (letter == "V") {
            const std::string copied = ClipboardText();
            for (size_t i = 0; i < copied.size();) {
                // Pasting acts like typing: the first character replaces marked text, and each one
                // is subject to the checks in Insert, so line breaks are dropped.
                OnStroke({.codePoint = core::NextCodePoint(copied, i)});
            }
        } else if (_isMarked && (letter == "C" || letter == "X")) {
            CopyToClipboard(_text);
            if (letter == "X") {
                OnStroke({.key = Key::Delete});
            }
        }
        return;
    }
    const bool erases = stroke.key == Key::Backspace || stroke.key == Key::Delete;
    // Typing over marked text raises OnChanged twice, first with the empty text. An erasing key
    // ends here, because nothing is left to erase.
    if (_isMarked && (stroke.codePoint || erases)) {
        _isMarked = false;
        Erase(0, _text.size());
        if (erases) {
            return;
        }
    }
    if (stroke.codePoint) {
        Insert(stroke.codePoint);
        return;
    }
    constexpr Key Moving[] = {Key::Left, Key::Right, Key::Home, Key::End};
    const bool wasMarked = _isMarked;
    // Moving and pad keys drop the mark. Left then jumps to the start of the text, while Right
    // stays at the end, where the caret already is.
    _isMarked &= !IsPadKey(stroke.key) && std::ranges::count(Moving, stroke.key) == 0;
    switch (stroke.key) {
    case Key::Backspace:
        Erase(Before(_caret), _caret);
        break;
    case Key::Delete:
        Erase(_caret, After(_caret));
        break;
    case Key::Left:
        _caret = wasMarked ? 0 : Before(_caret);
        break;
    case Key::Right:
        _caret = After(_caret);
        break;
    case Key::PadLeft:
        // The caret stays after the first character, because up and down change the character before it.
        _caret = std::max(Before(_caret), After(0));
        break;
    case Key::PadRight:
        // At the end there is nothing to move over, so an "a" is added for up and down to change.
        if (_caret == _text.size()) {
            Insert(PadCharacters.front());
        } else {
            _caret = After(_caret);
        }
        break;
    case Key::PadUp:
        CycleCharacter(1);
        break;
    case Key::PadDown:
        CycleCharacter(-1);
        break;
    case Key::PadWest:
        Erase(Before(_caret), _caret);
        break;
    case Key::Home:
        _caret = 0;
        break;
    case Key::End:
        _caret = _text.size();
        break;
    case Key::Enter:
    case Key::PadAccept:
        SetFocus(nullptr);
        OnSubmitted(std::string(_text)); // a copy, because listeners may clear the field
        break;
    default:
        break;
    }
}

/// Replaces the character before the caret with the next or previous one of PadCharacters. Writes an "a" if there is no
/// character, or if it isn't one of these.
void InputField::CycleCharacter(int direction) {
    const size_t before = Before(_caret);
    const size_t known = before < _caret ? PadCharacters.find(_text[before]) : std::string_view::npos;
    const size_t count = PadCharacters.size();
    // Adding count first lets a step of -1 wrap correctly in unsigned arithmetic: from "a", (0 +
    // 62 - 1) % 62 is 61, the "9".
    const size_t next = known == std::string_view::npos ? 0 : (known + count + static_cast<size_t>(direction)) % count;
    // Erases directly instead of through Erase, so OnChanged is raised once, by Insert. Erasing
    // first also makes room when the field is full.
    _text.erase(before, _caret - before);
    _caret = before;
    Insert(static_cast<char32_t>(PadCharacters[next]));
}

void InputField::Insert(char32_t codePoint) {
    // Counts the bytes that start a character, so maxLength limits characters and not bytes.
    const auto characters = static_cast<size_t>(std::ranges::count_if(_text, std::not_fn(IsInsideCharacter)));
    if (codePoint >= ' ' && characters < maxLength) {
        const std::string bytes = core::ToUtf8(codePoint);
        _text.insert(_caret, bytes);
        _caret += bytes.size();
        OnChanged(_text);
    }
}

void InputField::Erase(size_t from, size_t to) {
    if (from < to) {
        _text.erase(from, to - from);
        _caret = from;
        OnChanged(_text);
    }
}

size_t InputField::Before(size_t position) const {
    // Goes back at least one byte and on to the start of that character. At position 0 it stays
    // there, which gives Backspace an empty range that Erase ignores.
    while (position > 0 && IsInsideCharacter(_text[--position])) {
    }
    return position;
}

size_t InputField::After(size_t position) const {
    if (position < _text.size()) {
        // Called only because it advances position past the character.
        core::NextCodePoint(_text, position);
    }
    return position;
}

// Needs `shown`, which both callers check first.
float InputField::WidthUpTo(size_t position) const {
    float width = 0;
    for (size_t i = 0; i < position;) {
        width += shown->style.font->Advance(core::NextCodePoint(_text, i)) * shown->style.size;
    }
    return width;
}

void InputField::OnUpdate(float deltaSeconds) {
    _seconds += deltaSeconds;
    if (plate) {
        plate->edge = _hasFocus ? Style::Accent : Style::Edge;
    }
    if (hint) {
        hint->Object().SetActive(_text.empty());
    }
    if (shown && caret) {
        shown->Set(core::Plain(_text));
        const float x = WidthUpTo(_caret);
        Rectangle& line = shown->Area();
        const float room = line.Object().Parent()->Get<Rectangle>().Size().x - CaretWidth;
        // Scrolls the line so that the caret stays visible and no space is wasted.
        float& start = line.placement.position.x;
        // With room 100, the caret at 150 and start 0, the line moves to -50 and the caret appears
        // at 100. If the text then shrinks to a width of 120, the next line pulls start back to
        // -20. Text that fits always starts at 0.
        start = std::clamp(start, -x, std::max(-x, room - x));
        start = std::min(std::max(start, room - WidthUpTo(_text.size())), 0.0f);
        // The caret's rectangle doubles as the selection: it is stretched from the start of the
        // line over the text and made translucent.
        caret->placement.position.x = start + (_isMarked ? 0 : x);
        caret->placement.size.x = _isMarked ? x : CaretWidth;
        caret->alpha = _isMarked ? 0.4f : 1;
        // Input resets _seconds, so the caret is visible right after each key and blinks only when
        // the player pauses.
        caret->Object().SetActive(_isMarked || (_hasFocus && std::fmod(_seconds, BlinkSeconds) < BlinkSeconds / 2));
    }
}

} // namespace platform
