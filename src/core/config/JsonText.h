#pragma once

#include <cstdint>
#include <exception>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

// JSON text as values, and values as JSON text. Records are read and written through core/config/Json.h.

namespace core {

struct JsonMember;

struct JsonValue {
    using Array = std::vector<JsonValue>;
    using Object = std::vector<JsonMember>; // in the order of the text

    std::variant<std::nullptr_t, bool, int64_t, uint64_t, double, std::string, Array, Object> Data;
    int32_t Line = 0; // in its text, where it begins
};

struct JsonMember {
    std::string Key;
    JsonValue Value;
    mutable bool IsRead = false;
    mutable std::string Guess; // at what is meant, where nobody reads it
};

/// Text that is not JSON is an error that names the source and the place.
JsonValue ParseJson(std::string_view text, std::string_view sourceName);

/// The line of the value at a place as "Weapons[3].Damage", or of the nearest one around it that is there. Whatever
/// follows the place is passed over.
int32_t LineAt(const JsonValue& root, std::string_view place);

/// Hears what is odd in a text that is read all the same, with source, place and line.
using JsonListener = std::function<void(const std::string& note)>;
/// A listener that warns in the log.
void LogNote(const std::string& note);

/// A value with its place in the text. Asking it for what it is not is an error that names source, place, reason and
/// line. Lives no longer than the node it came from.
class JsonNode {
public:
    /// The listener is told of what is odd; without one nobody is.
    JsonNode(const JsonValue& value, std::string_view sourceName, const JsonListener* listener = nullptr)
        : _value(&value), _name(sourceName), _listener(listener) {}

    /// The reason may begin with the place below this value that it is about, as "Weapons[3]: there is no such weapon".
    [[noreturn]] void Fail(const std::string& reason) const;
    /// Fails at a word or number that names nothing here.
    [[noreturn]] void FailUnknownName(const std::string& reason) const;
    /// Tells of what does no harm.
    void Note(const std::string& text) const;
    /// Tells of an error below that the rest can do without.
    void WarnAbout(const std::exception& error) const;
    /// This value, marked as what a player keeps: names of other versions in it cost no more than their places.
    JsonNode Kept() const;
    /// Whether the error is a name of another version in what a player keeps, which costs no more than its place.
    bool IsOutdated(const std::exception& error) const;

    bool IsNull() const;
    bool IsText() const;
    bool IsNumber() const;
    bool IsList() const;
    bool IsObject() const;
    bool Bool() const;
    int64_t Signed(int64_t minimum, int64_t maximum) const;
    uint64_t Unsigned(uint64_t maximum) const;
    /// Reads also "NaN", "Infinity" and "-Infinity", which JSON has no numbers for.
    double Number() const;
    const std::string& Text() const;

    size_t ItemCount() const;
    JsonNode Item(size_t index) const;

    size_t MemberCount() const;
    const std::string& MemberKey(size_t index) const;
    JsonNode Member(size_t index) const;
    std::optional<JsonNode> Find(std::string_view key) const;

    /// The members that nobody has asked for so far; without a listener none.
    std::vector<const JsonMember*> UnusedMembers() const;
    /// Notes all members below that nobody has asked for.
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
    std::string_view _name; // the key, or the source's name at the root
    size_t _index = NoIndex;
    const JsonNode* _parent = nullptr;
    const JsonListener* _listener = nullptr;
    bool _isKept = false;
};

/// Sparse text leaves out members that are 0, false, absent or empty, and keeps the point of whole floats. Worded text
/// is what people read best: it has words in place of numbers, wherever there is one, and ids without braces.
enum class EJsonStyle { Full, Sparse, Readable };

/// Writes all in one line, or indented text: one member a line, but for those with more than `lineDepth` objects and
/// lists around them.
class JsonWriter {
public:
    explicit JsonWriter(bool isIndented = true, EJsonStyle style = EJsonStyle::Full, size_t lineDepth = SIZE_MAX)
        : _isIndented(isIndented), _style(style), _lineDepth(lineDepth) {}

    void BeginObject() { Begin('{'); }
    void EndObject() { End('}'); }
    void BeginArray() { Begin('['); }
    void EndArray() { End(']'); }
    void Key(std::string_view key);
    /// A member with the value that `write` writes.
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
    /// What has just been written says something, whatever it looks like.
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
    bool _isDefault = false; // the last value
    size_t _depth = 0;
    bool _isEmpty = true; // nothing stands yet in the innermost object or array
    bool _hasKey = false;
};

} // namespace core
