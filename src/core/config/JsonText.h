#pragma once

#include <cstdint>
#include <exception>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

// Parses JSON text into values, and writes values as JSON text. To read or write records, use core/config/Json.h.

namespace core {

struct JsonMember;

struct JsonValue {
    using Array = std::vector<JsonValue>;
    using Object = std::vector<JsonMember>; // in the order of the text

    std::variant<std::nullptr_t, bool, int64_t, uint64_t, double, std::string, Array, Object> Data;
    int32_t Line = 0; // where the value starts in the text
};

struct JsonMember {
    std::string Key;
    JsonValue Value;
    mutable bool IsRead = false;
    mutable std::string Suggestion; // suggests a similar key if no code reads this one, because it may be misspelt
};

/// Throws an error with the source and position if the text isn't valid JSON.
JsonValue ParseJson(std::string_view text, std::string_view sourceName);

/// Returns the line of the value at a path such as "Weapons[3].Damage", or of its closest existing parent. Ignores any
/// text after the path.
int32_t LineAt(const JsonValue& root, std::string_view path);

/// Receives warnings about text that is readable but suspicious, with source, path and line.
using JsonListener = std::function<void(const std::string& note)>;
/// A listener that logs warnings.
void LogJsonWarning(const std::string& note);

/// A JSON value and its position in the text. Reading it as the wrong type throws an error with source, path, reason
/// and line. Must not outlive its parent node.
class JsonNode {
public:
    /// Without a listener, warnings are dropped.
    JsonNode(const JsonValue& value, std::string_view sourceName, const JsonListener* listener = nullptr)
        : _value(&value), _name(sourceName), _listener(listener) {}

    /// Throws a FormatError. The reason may start with a path below this value: "Weapons[3]: there is no such weapon".
    [[noreturn]] void Fail(const std::string& reason) const;
    /// Throws an UnknownNameError, for a name or number that has no meaning in this version.
    [[noreturn]] void FailUnknownName(const std::string& reason) const;
    /// Sends a warning to the listener.
    void Warn(const std::string& text) const;
    /// Sends an error to the listener as a warning, because the rest of the text is usable without the faulty part.
    void WarnAbout(const std::exception& error) const;
    /// Returns this node, marked as part of a player's saved data. If it contains an unknown name from another version
    /// of the game, only the affected field or list item is lost.
    JsonNode AsSaved() const;
    /// Whether the error is an unknown name in a player's saved data. If so, only the affected field or list item is
    /// lost.
    bool IsOutdated(const std::exception& error) const;

    bool IsNull() const;
    bool IsText() const;
    bool IsNumber() const;
    bool IsList() const;
    bool IsObject() const;
    bool Bool() const;
    int64_t Signed(int64_t minimum, int64_t maximum) const;
    uint64_t Unsigned(uint64_t maximum) const;
    /// Also accepts the strings "NaN", "Infinity" and "-Infinity", because JSON has no such numbers.
    double Number() const;
    const std::string& Text() const;

    size_t ItemCount() const;
    JsonNode Item(size_t index) const;

    size_t MemberCount() const;
    const std::string& MemberKey(size_t index) const;
    JsonNode Member(size_t index) const;
    std::optional<JsonNode> Find(std::string_view key) const;

    /// Returns the members that no code has read so far; always empty without a listener.
    std::vector<const JsonMember*> UnusedMembers() const;
    /// Warns about every unread member except comments, at any depth.
    void WarnUnusedMembers() const;

private:
    static constexpr size_t NoIndex = SIZE_MAX;

    JsonNode(const JsonValue& value, std::string_view name, size_t index, const JsonNode* parent)
        : _value(&value), _name(name), _index(index), _parent(parent), _listener(parent->_listener) {}

    std::string Path() const;
    std::string WithLocation(const std::string& text) const;
    template <class T>
    const T& As(const char* expected) const;

    const JsonValue* _value;
    std::string_view _name; // the key, or the name of the source for the root
    size_t _index = NoIndex;
    const JsonNode* _parent = nullptr;
    const JsonListener* _listener = nullptr;
    bool _isSaved = false;
};

/// Sparse text omits members that are 0, false, null, an empty string or an empty object, and writes whole floats with
/// a decimal point. Readable text is for people: it uses names instead of numbers for enums, and plain text for ids.
enum class EJsonStyle { Full, Sparse, Readable };

/// Writes JSON on a single line, or indented with one member per line. Objects and lists nested deeper than `lineDepth`
/// stay on one line.
class JsonWriter {
public:
    explicit JsonWriter(bool isIndented = true, EJsonStyle style = EJsonStyle::Full, size_t lineDepth = SIZE_MAX)
        : _isIndented(isIndented), _style(style), _lineDepth(lineDepth) {}

    void BeginObject() { Begin('{'); }
    void EndObject() { End('}'); }
    void BeginArray() { Begin('['); }
    void EndArray() { End(']'); }
    void Key(std::string_view key);
    /// Writes a member; `write` must write its value.
    template <class F>
    void Member(std::string_view key, F write) {
        const size_t length = _text.size();
        const bool wasEmpty = _isEmpty;
        Key(key);
        write();
        if (_isDefault && _style == EJsonStyle::Sparse) {
            _text.resize(length);
            _isEmpty = wasEmpty;
        }
    }
    /// Keeps the value just written even in sparse text, which would otherwise omit it.
    void KeepDefault() { _isDefault = false; }

    void Null() { Append("null", true); }
    void Bool(bool value) { Append(value ? "true" : "false", !value); }
    void Signed(int64_t value) { Append(std::to_string(value), value == 0); }
    void Unsigned(uint64_t value) { Append(std::to_string(value), value == 0); }
    void Number(float value);
    void Number(double value);
    void Text(std::string_view value);

    std::string Take() { return std::move(_text); }

    bool IsReadable() const { return _style == EJsonStyle::Readable; }

private:
    void Begin(char bracket);
    void End(char bracket);
    void Append(std::string_view value, bool isDefault = false);
    void StartLine();
    bool HasLines(size_t depth) const { return _isIndented && depth <= _lineDepth; }

    std::string _text;
    bool _isIndented;
    EJsonStyle _style;
    size_t _lineDepth;
    bool _isDefault = false; // whether the last value is one that sparse text omits
    size_t _depth = 0;
    bool _isEmpty = true; // whether the innermost object or array is still empty
    bool _hasKey = false;
};

} // namespace core
