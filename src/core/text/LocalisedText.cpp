/*
 * Produces displayed text and numbers from the current language's entries in Languages. ToText
 * looks up the pattern for the key and fills in its placeholders by name, formatting numbers with
 * Grouped and nested texts with their own ToText. Since no result is stored, a change of language
 * shows at the next call.
 */
#include "core/text/LocalisedText.h"

#include "core/text/Languages.h"

#include <algorithm>

namespace core {

std::string Localized(std::string number) {
    if (const size_t point = number.find('.'); point != std::string::npos) {
        number.replace(point, 1, Languages::Shared().Find("Numbers/Point"));
    }
    return number;
}

std::string Grouped(int64_t number) {
    constexpr int64_t Group = 3;
    std::string digits = std::to_string(number);
    const int64_t first = number < 0 ? 1 : 0;
    // Works from the right, so inserting doesn't shift the positions still to come: 1234567
    // becomes 1234,567 and then 1,234,567. For -123 it stops at once, as position 1 isn't past the
    // sign.
    for (int64_t position = std::ssize(digits) - Group; position > first; position -= Group) {
        digits.insert(static_cast<size_t>(position), Languages::Shared().Find("Numbers/Thousands"));
    }
    return digits;
}

std::string LocalisedText::ToText() const {
    if (_isPlain || IsEmpty()) {
        return _own;
    }
    const std::string_view pattern = Languages::Shared().Find(Key());
    std::string text;
    size_t done = 0;
    for (size_t open = pattern.find('{'); open != std::string_view::npos; open = pattern.find('{', open + 1)) {
        const size_t close = std::min(pattern.find('}', open), pattern.size());
        const auto insert = std::ranges::find(_inserts, pattern.substr(open + 1, close - open - 1), &Insert::name);
        if (insert != _inserts.end()) {
            text.append(pattern.substr(done, open - done))
                .append(insert->number ? Grouped(*insert->number) : insert->text.ToText());
            // Moves only after a match, so an unknown placeholder stays in the text as written.
            done = std::min(close + 1, pattern.size());
        }
    }
    return text.append(pattern.substr(done));
}

// Compares keys and inserts rather than displayed texts, so the result doesn't depend on the
// language.
bool LocalisedText::operator==(const LocalisedText& other) const {
    return Key() == other.Key() && _isPlain == other._isPlain && _inserts == other._inserts;
}

} // namespace core
