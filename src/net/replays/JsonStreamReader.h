#pragma once

#include <istream>
#include <optional>
#include <string>

namespace net {

/// Reads a recording's JSON text one value at a time, to save memory. Throws if the text ends too early.
class JsonStreamReader final {
public:
    JsonStreamReader(std::istream& text, std::string name) : _text(*text.rdbuf()), _name(std::move(name)) {}

    /// Enters an object or a list that begins here.
    void Enter(char bracket);
    /// Returns the next key of the object, or nullopt at its end.
    std::optional<std::string> NextKey();
    /// Whether the list has another item. If not, leaves the list.
    bool HasItem();
    /// Returns the text of the value that begins here.
    std::string Value();
    /// Whether the text is damaged, or ends here although more should follow.
    bool IsTruncated() { return _isDamaged || Peek() == std::char_traits<char>::eof(); }

private:
    [[noreturn]] void Fail(const std::string& reason) const;
    int Peek(); // skips white space
    char Take();
    bool HasMore(char end);
    void AppendText(std::string& value);

    std::streambuf& _text;
    const std::string _name;
    bool _isDamaged = false; // a closing bracket doesn't match the opening one
};

} // namespace net
