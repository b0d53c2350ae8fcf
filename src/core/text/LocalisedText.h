#pragma once

#include "core/text/Format.h"

#include <cstdint>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace core {

/// Text that is the same in every language, such as a player's name or a number.
struct Plain {
    template <class T>
    explicit Plain(const T& value) : text(ToText(value)) {}

    std::string text;
};

/// Replaces the decimal point with the current language's: "12.5" or "12,5".
std::string Localized(std::string number);
/// Returns a whole number with the current language's separator between thousands: "1,000" or "1.000".
std::string Grouped(int64_t number);

/// Text to show to the player, independent of the language: a key in data/Languages, and values for the placeholders in
/// braces. Call ToText when displaying it, so that it appears in the current language.
///     LocalisedText("Windows/Death.Wait", {{"seconds", 5}})     Windows/Death.Wait = Back in {seconds} s
/// Whole numbers get thousands separators. Pass a number that must stay as it is, such as a port, as Plain.
class LocalisedText {
public:
    struct Insert;

    LocalisedText() = default;
    /// The key must be a string literal. Pass keys built at run time as std::string.
    LocalisedText(const char* key, std::initializer_list<Insert> inserts = {});
    explicit LocalisedText(std::string key, std::initializer_list<Insert> inserts = {});
    LocalisedText(Plain plain);

    bool IsEmpty() const { return Key().empty(); }
    /// The key is independent of the current language. Plain text is its own key.
    std::string_view Key() const { return _literal.empty() ? std::string_view(_own) : _literal; }
    /// Returns the text in the current language.
    std::string ToText() const;

    bool operator==(const LocalisedText& other) const;

private:
    std::string_view _literal;
    std::string _own;
    bool _isPlain = false;
    std::vector<Insert> _inserts;
};

/// A value for a placeholder: a whole number, plain text, or another localised text. A string literal is a key.
struct LocalisedText::Insert {
    template <class T>
    Insert(std::string_view name, const T& value) : name(name) {
        if constexpr (std::convertible_to<const T&, LocalisedText>) {
            text = value;
        } else if constexpr (std::integral<T> && sizeof(T) > 1) { // neither a character nor a bool
            number = value;
        } else {
            text = Plain(value);
        }
    }

    bool operator==(const Insert&) const = default;

    std::string_view name; // must be a string literal
    LocalisedText text;
    std::optional<int64_t> number; // set instead of text; formatted on display
};

/// Returns a percentage in the format of the player's language: "50%" or "50 %".
template <class T>
LocalisedText Percent(const T& number) {
    return {"Numbers/Percent", {{"number", Plain(number)}}};
}

inline LocalisedText::LocalisedText(const char* key, std::initializer_list<Insert> inserts)
    : _literal(key), _inserts(inserts) {}
inline LocalisedText::LocalisedText(std::string key, std::initializer_list<Insert> inserts)
    : _own(std::move(key)), _inserts(inserts) {}
inline LocalisedText::LocalisedText(Plain plain) : _own(std::move(plain.text)), _isPlain(true) {}

} // namespace core
