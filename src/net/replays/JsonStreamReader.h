#pragma once

#include <istream>
#include <optional>
#include <string>

namespace net {

/// Walks through a recording's JSON text without holding more than one value of it. Text that ends too early is an
/// error.
class JsonStreamReader final {
public:
    JsonStreamReader(std::istream& text, std::string name) : _text(*text.rdbuf()), _name(std::move(name)) {}

    /// Goes into an object or a list that begins here.
    void Enter(char bracket);
    /// The next key of the object; nothing at its end.
    std::optional<std::string> NextKey();
    /// Whether another item of the list follows; at its end the list is left.
    bool HasItem();
    /// The text of the value that begins here.
    std::string Value();
    /// Whether nothing follows that can be read, though something should.
    bool IsCutOff() { return _isDamaged || Peek() == std::char_traits<char>::eof(); }

private:
    [[noreturn]] void Fail(const std::string& reason) const;
    int Peek(); // past blanks
    char Take();
    bool HasMore(char end);
    void AppendText(std::string& value);

    std::streambuf& _text;
    const std::string _name;
    bool _isDamaged = false; // a bracket closes another kind
};

} // namespace net
