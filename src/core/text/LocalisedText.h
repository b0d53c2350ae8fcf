#pragma once

#include "core/text/Format.h"

#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

namespace core {

/// Words that are the same in every language: a player's name, a number.
struct Plain {
    template <class T>
    explicit Plain(const T& value) : text(ToText(value)) {}

    std::string text;
};

/// A number with the point that the language spoken now has: "12.5", "12,5".
std::string Localized(std::string number);

/// Something to be said to the player: the key of a text in the tables of data/Languages, and what is inserted where
/// the text has its name in braces. Whoever shows it asks for the text of the moment.
///     LocalisedText("Windows/Death.Wait", {{"seconds", 5}})     Windows/Death.Wait = Back in {seconds} s
class LocalisedText {
public:
    struct Insert;

    LocalisedText() = default;
    /// The key is a literal; one that is put together is a string.
    LocalisedText(const char* key, std::initializer_list<Insert> inserts = {});
    explicit LocalisedText(std::string key, std::initializer_list<Insert> inserts = {});
    LocalisedText(Plain plain);

    bool IsEmpty() const { return Key().empty(); }
    /// The key is the same in every language. Plain plain are their own.
    std::string_view Key() const { return _literal.empty() ? std::string_view(_own) : _literal; }
    /// Gives the text in the language that is spoken now.
    std::string ToText() const;

    bool operator==(const LocalisedText& other) const;

private:
    std::string_view _literal;
    std::string _own;
    bool _isPlain = false;
    std::vector<Insert> _inserts;
};

/// A number, a text that is put together already, or other words.
struct LocalisedText::Insert {
    template <class T>
    Insert(std::string_view name, const T& value) : name(name) {
        if constexpr (std::convertible_to<const T&, LocalisedText>) {
            text = value;
        } else {
            text = Plain(value);
        }
    }

    bool operator==(const Insert&) const = default;

    std::string_view name; // a literal
    LocalisedText text;
};

inline LocalisedText::LocalisedText(const char* key, std::initializer_list<Insert> inserts)
    : _literal(key), _inserts(inserts) {}
inline LocalisedText::LocalisedText(std::string key, std::initializer_list<Insert> inserts)
    : _own(std::move(key)), _inserts(inserts) {}
inline LocalisedText::LocalisedText(Plain plain) : _own(std::move(plain.text)), _isPlain(true) {}

} // namespace core
