#include "core/config/JsonText.h"

#include "core/Errors.h"
#include "core/logging/Logger.h"
#include "core/text/Format.h"

#include <nlohmann/json.hpp>

#include <cmath>
#include <limits>

namespace core {

namespace {

/// Iterates over text and tracks the line number of the last character read.
class LineCountingIterator {
public:
    using iterator_category = std::input_iterator_tag;
    using value_type = char;
    using difference_type = std::ptrdiff_t;
    using pointer = const char*;
    using reference = const char&;

    struct Position {
        int32_t line = 1;
        bool isLineEnded = false;
    };

    LineCountingIterator(const char* character, Position& position) : _character(character), _position(&position) {}

    const char& operator*() const { return *_character; }
    LineCountingIterator& operator++() {
        _position->line += _position->isLineEnded;
        _position->isLineEnded = *_character++ == '\n';
        return *this;
    }
    bool operator==(const LineCountingIterator& other) const { return _character == other._character; }

private:
    const char* _character;
    Position* _position;
};

/// Builds the values while the parser reads the text.
class Builder {
public:
    Builder(JsonValue& root, std::string_view sourceName, const LineCountingIterator::Position& position)
        : _open{&root}, _sourceName(sourceName), _position(position) {}

    bool null() { return Put(nullptr); }
    bool boolean(bool value) { return Put(value); }
    bool number_integer(int64_t value) { return Put(value); }
    bool number_unsigned(uint64_t value) { return value <= INT64_MAX ? Put(static_cast<int64_t>(value)) : Put(value); }
    bool number_float(double value, const std::string&) { return Put(value); }
    bool string(std::string& value) { return Put(std::move(value)); }
    bool binary(std::vector<uint8_t>&) { return false; }
    bool start_object(size_t) { return Open(JsonValue::Object()); }
    bool start_array(size_t) { return Open(JsonValue::Array()); }
    bool end_object() { return Close(); }
    bool end_array() { return Close(); }
    bool key(std::string& key) {
        std::get<JsonValue::Object>(_open.back()->Data).push_back({std::move(key), {}});
        return true;
    }
    bool parse_error(size_t, const std::string&, const nlohmann::json::exception& error) {
        const std::string_view message = error.what(); // begins with "[json.exception...] "
        throw FormatError(std::string(_sourceName) + ": " + std::string(message.substr(message.find(']') + 2)));
    }

private:
    static constexpr size_t MaxNesting = 200;

    template <class T>
    JsonValue& Place(T&& data) {
        JsonValue* target = _open.back();
        if (auto* array = std::get_if<JsonValue::Array>(&target->Data)) {
            target = &array->emplace_back();
        } else if (auto* object = std::get_if<JsonValue::Object>(&target->Data)) {
            target = &object->back().Value;
        }
        target->Data = std::forward<T>(data);
        target->Line = _position.line;
        return *target;
    }
    template <class T>
    bool Put(T&& data) {
        Place(std::forward<T>(data));
        return true;
    }
    template <class T>
    bool Open(T data) {
        if (_open.size() > MaxNesting) {
            throw FormatError(std::string(_sourceName) + ": nested too deeply");
        }
        _open.push_back(&Place(std::move(data)));
        return true;
    }
    bool Close() {
        _open.pop_back();
        return true;
    }

    std::vector<JsonValue*> _open; // the root, then the objects and arrays that enclose the next value
    std::string_view _sourceName;
    const LineCountingIterator::Position& _position;
};

/// Returns the rest of the path after `name`, or nullopt if the path starts with another name.
std::optional<std::string_view> TextAfter(std::string_view name, std::string_view path) {
    if (!path.starts_with(name)) {
        return {};
    }
    path.remove_prefix(name.size());
    const bool isWhole = path.empty() || path.starts_with('.') || path.starts_with('[') || path.starts_with(':');
    return isWhole ? std::optional(path) : std::nullopt;
}

} // namespace

JsonValue ParseJson(std::string_view text, std::string_view sourceName) {
    JsonValue root;
    LineCountingIterator::Position position;
    Builder builder(root, sourceName, position);
    nlohmann::json::sax_parse(LineCountingIterator(text.data(), position),
                              LineCountingIterator(text.data() + text.size(), position), &builder);
    return root;
}

int32_t LineAt(const JsonValue& root, std::string_view path) {
    if (const auto* members = std::get_if<JsonValue::Object>(&root.Data)) {
        path.remove_prefix(path.starts_with('.'));
        for (const JsonMember& member : *members) {
            if (const auto rest = TextAfter(member.Key, path)) {
                return LineAt(member.Value, *rest);
            }
        }
    } else if (const auto* list = std::get_if<JsonValue::Array>(&root.Data)) {
        for (size_t index = 0; index < list->size() && path.starts_with('['); ++index) {
            if (const auto rest = TextAfter("[" + std::to_string(index) + "]", path)) {
                return LineAt((*list)[index], *rest);
            }
        }
    }
    return root.Line;
}

void LogJsonWarning(const std::string& note) {
    Logger::Log(note, LogLevel::Warning);
}

std::string JsonNode::Path() const {
    if (!_parent) {
        return std::string(_name) + ": ";
    }
    const std::string parent = _parent->Path();
    if (_index != NoIndex) {
        return parent + "[" + std::to_string(_index) + "]";
    }
    return parent + (_parent->_parent ? "." : "") + std::string(_name);
}

std::string JsonNode::WithLocation(const std::string& text) const {
    return Format("{0}{1}{2} (line {3})", Path(), _parent ? ": " : "", text, LineAt(*_value, text));
}

void JsonNode::Fail(const std::string& reason) const {
    throw FormatError(WithLocation(reason));
}

void JsonNode::FailUnknownName(const std::string& reason) const {
    throw UnknownNameError(WithLocation(reason));
}

JsonNode JsonNode::AsSaved() const {
    JsonNode node = *this;
    node._isSaved = true;
    return node;
}

bool JsonNode::IsOutdated(const std::exception& error) const {
    const JsonNode* record = this;
    while (record && !record->_isSaved) {
        record = record->_parent;
    }
    return record && dynamic_cast<const UnknownNameError*>(&error);
}

void JsonNode::Warn(const std::string& text) const {
    if (_listener && *_listener) {
        (*_listener)(WithLocation(text));
    }
}

template <class T>
const T& JsonNode::As(const char* expected) const {
    if (const T* data = std::get_if<T>(&_value->Data)) {
        return *data;
    }
    constexpr const char* Kinds[] = {"null",     "a boolean", "a number", "a number",
                                     "a number", "text",      "a list",   "an object"};
    Fail(std::string("expected ") + expected + ", found " + Kinds[_value->Data.index()]);
}

bool JsonNode::IsNull() const {
    return std::holds_alternative<std::nullptr_t>(_value->Data);
}

bool JsonNode::IsText() const {
    return std::holds_alternative<std::string>(_value->Data);
}

bool JsonNode::IsNumber() const {
    return std::holds_alternative<int64_t>(_value->Data) || std::holds_alternative<uint64_t>(_value->Data) ||
           std::holds_alternative<double>(_value->Data);
}

bool JsonNode::IsList() const {
    return std::holds_alternative<JsonValue::Array>(_value->Data);
}

bool JsonNode::IsObject() const {
    return std::holds_alternative<JsonValue::Object>(_value->Data);
}

bool JsonNode::Bool() const {
    return As<bool>("true or false");
}

int64_t JsonNode::Signed(int64_t minimum, int64_t maximum) const {
    // A whole number may be written with a decimal point.
    const double* real = std::get_if<double>(&_value->Data);
    const bool isWhole = real && std::abs(*real) < 9e15 && *real == std::trunc(*real);
    const bool isTooLarge = std::holds_alternative<uint64_t>(_value->Data);
    const int64_t value = isWhole ? static_cast<int64_t>(*real) : isTooLarge ? 0 : As<int64_t>("a whole number");
    if (isTooLarge || value < minimum || value > maximum) {
        Fail(Format("the number must be from {0} to {1}", minimum, maximum));
    }
    return value;
}

uint64_t JsonNode::Unsigned(uint64_t maximum) const {
    const uint64_t* huge = std::get_if<uint64_t>(&_value->Data);
    if (huge && *huge <= maximum) {
        return *huge;
    }
    return static_cast<uint64_t>(Signed(0, static_cast<int64_t>(std::min<uint64_t>(maximum, INT64_MAX))));
}

double JsonNode::Number() const {
    if (const auto* text = std::get_if<std::string>(&_value->Data)) {
        constexpr double Infinity = std::numeric_limits<double>::infinity();
        if (*text == "NaN") {
            return std::numeric_limits<double>::quiet_NaN();
        }
        if (*text == "Infinity" || *text == "-Infinity") {
            return text->front() == '-' ? -Infinity : Infinity;
        }
    }
    if (const auto* whole = std::get_if<int64_t>(&_value->Data)) {
        return static_cast<double>(*whole);
    }
    if (const auto* whole = std::get_if<uint64_t>(&_value->Data)) {
        return static_cast<double>(*whole);
    }
    return As<double>("a number");
}

const std::string& JsonNode::Text() const {
    return As<std::string>("text");
}

size_t JsonNode::ItemCount() const {
    return As<JsonValue::Array>("a list").size();
}

JsonNode JsonNode::Item(size_t index) const {
    return {std::get<JsonValue::Array>(_value->Data)[index], {}, index, this};
}

size_t JsonNode::MemberCount() const {
    return As<JsonValue::Object>("an object").size();
}

const std::string& JsonNode::MemberKey(size_t index) const {
    return std::get<JsonValue::Object>(_value->Data)[index].Key;
}

JsonNode JsonNode::Member(size_t index) const {
    const JsonMember& member = std::get<JsonValue::Object>(_value->Data)[index];
    member.IsRead = true;
    return {member.Value, member.Key, NoIndex, this};
}

std::optional<JsonNode> JsonNode::Find(std::string_view key) const {
    // If a key occurs several times, the last one wins.
    for (size_t index = MemberCount(); index-- > 0;) {
        if (MemberKey(index) == key) {
            return Member(index);
        }
    }
    return {};
}

void JsonNode::WarnAbout(const std::exception& error) const {
    if (_listener && *_listener) {
        (*_listener)(error.what());
    }
}

std::vector<const JsonMember*> JsonNode::UnusedMembers() const {
    std::vector<const JsonMember*> unread;
    const auto* members = _listener && *_listener ? std::get_if<JsonValue::Object>(&_value->Data) : nullptr;
    for (size_t index = 0; members && index < members->size(); ++index) {
        if (!(*members)[index].IsRead) {
            unread.push_back(&(*members)[index]);
        }
    }
    return unread;
}

void JsonNode::WarnUnusedMembers() const {
    if (const auto* list = std::get_if<JsonValue::Array>(&_value->Data)) {
        for (size_t index = 0; index < list->size(); ++index) {
            Item(index).WarnUnusedMembers();
        }
    } else if (const auto* members = std::get_if<JsonValue::Object>(&_value->Data)) {
        for (const JsonMember& member : *members) {
            const JsonNode node(member.Value, member.Key, NoIndex, this);
            if (member.IsRead) {
                node.WarnUnusedMembers();
            } else if (member.Key != "//") { // the key "//" marks a comment
                const bool isRepeated = std::ranges::any_of(
                    *members, [&](const JsonMember& other) { return other.Key == member.Key && other.IsRead; });
                node.Warn(isRepeated ? "the field is listed twice; only the last value counts"
                                     : "unknown field" + member.Suggestion);
            }
        }
    }
}

void JsonWriter::StartLine() {
    _text += '\n';
    _text.append(_depth * 2, ' ');
}

void JsonWriter::Append(std::string_view value, bool isDefault) {
    if (!_hasKey && _depth > 0) {
        _text += _isEmpty ? "" : ",";
        if (HasLines(_depth)) {
            StartLine();
        } else if (_isIndented && !_isEmpty) {
            _text += ' ';
        }
    }
    _hasKey = false;
    _isEmpty = false;
    _isDefault = isDefault;
    _text += value;
}

void JsonWriter::Begin(char bracket) {
    Append({&bracket, 1});
    ++_depth;
    _isEmpty = true;
}

void JsonWriter::End(char bracket) {
    --_depth;
    if (!_isEmpty && HasLines(_depth + 1)) {
        StartLine();
    }
    _isDefault = bracket == '}' && _isEmpty;
    _isEmpty = false;
    _text += bracket;
}

void JsonWriter::Key(std::string_view key) {
    Text(key);
    _text += _isIndented ? ": " : ":";
    _hasKey = true;
}

void JsonWriter::Text(std::string_view value) {
    const auto isPlain = [](char character) {
        return character >= ' ' && character <= '~' && character != '"' && character != '\\';
    };
    if (std::ranges::all_of(value, isPlain)) {
        Append("\"" + std::string(value) + "\"", value.empty());
        return;
    }
    // Replace invalid UTF-8: one broken character must not prevent a whole record from being written.
    using nlohmann::json;
    Append(json(value).dump(-1, ' ', false, json::error_handler_t::replace));
}

template <class T>
static std::string NumberText(T value, EJsonStyle style) {
    if (std::isfinite(value)) {
        // Write -0 as 0: without a decimal point, the sign would be lost when reading it back anyway.
        const bool isZero = value == 0 && style != EJsonStyle::Sparse;
        const std::string text = isZero ? "0" : ToText(value);
        const bool isWhole = text.find_first_of(".eE") == std::string::npos;
        return isWhole && style == EJsonStyle::Sparse ? text + ".0" : text;
    }
    return std::isnan(value) ? "\"NaN\"" : value > 0 ? "\"Infinity\"" : "\"-Infinity\"";
}

void JsonWriter::Number(float value) {
    Append(NumberText(value, _style), value == 0);
}

void JsonWriter::Number(double value) {
    Append(NumberText(value, _style), value == 0);
}

} // namespace core
