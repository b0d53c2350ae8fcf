#include "core/config/DataCheck.h"

#include <nlohmann/json.hpp>

#include <numeric>

namespace core {

namespace {

/// How many letters must be added, left out or changed to make one name of the other.
size_t Distance(std::string_view a, std::string_view b) {
    std::vector<size_t> row(b.size() + 1);
    std::iota(row.begin(), row.end(), size_t{0});
    for (size_t i = 0; i < a.size(); ++i) {
        size_t before = std::exchange(row[0], i + 1);
        for (size_t j = 0; j < b.size(); ++j) {
            const size_t changed = before + (a[i] != b[j]);
            before = row[j + 1];
            row[j + 1] = std::min({changed, row[j] + 1, before + 1});
        }
    }
    return row.back();
}

/// Goes through a text and knows the line of the letter that was read last.
class Letters {
public:
    using iterator_category = std::input_iterator_tag;
    using value_type = char;
    using difference_type = std::ptrdiff_t;
    using pointer = const char*;
    using reference = const char&;

    Letters(const char* letter, const char*& last) : _letter(letter), _last(&last) {}

    const char& operator*() const { return *_letter; }
    Letters& operator++() {
        *_last = _letter++;
        return *this;
    }
    bool operator==(const Letters& other) const { return _letter == other._letter; }

private:
    const char* _letter;
    const char** _last;
};

/// Finds the value whose place a note begins with, as "Weapons[3].Damage: expected a number".
class PlaceFinder {
public:
    PlaceFinder(std::string_view note, const char*& last) : _note(note), _last(last) {}

    const char* Found() const { return _found; }

    bool null() { return Enter(); }
    bool boolean(bool) { return Enter(); }
    bool number_integer(int64_t) { return Enter(); }
    bool number_unsigned(uint64_t) { return Enter(); }
    bool number_float(double, const std::string&) { return Enter(); }
    bool string(std::string&) { return Enter(); }
    bool binary(std::vector<uint8_t>&) { return true; }
    bool start_object(size_t) { return Enter() && Open(false); }
    bool start_array(size_t) { return Enter() && Open(true); }
    bool end_object() { return Close(); }
    bool end_array() { return Close(); }
    bool key(std::string& key) {
        _key = key;
        return true;
    }
    bool parse_error(size_t, const std::string&, const nlohmann::json::exception&) { return false; }

private:
    struct Level {
        std::string path;
        bool isList;
        size_t next = 0;
    };

    bool Enter() {
        _path.clear();
        if (!_levels.empty()) {
            Level& level = _levels.back();
            _path = level.path + (level.isList         ? "[" + std::to_string(level.next++) + "]"
                                  : level.path.empty() ? _key
                                                       : "." + _key);
        }
        if (!_path.empty() && _note.starts_with(_path + ": ")) {
            _found = _last;
        }
        return true;
    }
    bool Open(bool isList) {
        _levels.push_back({_path, isList});
        return true;
    }
    bool Close() {
        _levels.pop_back();
        return true;
    }

    std::string_view _note;
    const char*& _last;
    const char* _found = nullptr;
    std::string _path;
    std::string _key;
    std::vector<Level> _levels;
};

std::string PlaceOf(const std::string& parent, const JsonMember& member) {
    return parent + (parent.ends_with(' ') ? "" : ".") + member.Key;
}

void NoteNegatives(DataCheck& check, const JsonValue& value, const std::string& place,
                   const DataCheck::Names& exceptions) {
    if (const auto* list = std::get_if<JsonValue::Array>(&value.Data)) {
        for (size_t index = 0; index < list->size(); ++index) {
            NoteNegatives(check, (*list)[index], Format("{0}[{1}]", place, index), exceptions);
        }
    } else if (const auto* members = std::get_if<JsonValue::Object>(&value.Data)) {
        for (const JsonMember& member : *members) {
            if (!exceptions.contains(member.Key)) {
                NoteNegatives(check, member.Value, PlaceOf(place, member), exceptions);
            }
        }
    } else {
        const auto* whole = std::get_if<int64_t>(&value.Data);
        const auto* real = std::get_if<double>(&value.Data);
        check.Expect(!(whole && *whole < 0) && !(real && *real < 0), place + ": expected at least 0");
    }
}

void NoteUnreadBelow(DataCheck& check, const JsonValue& value, const std::string& place) {
    if (const auto* list = std::get_if<JsonValue::Array>(&value.Data)) {
        for (size_t index = 0; index < list->size(); ++index) {
            NoteUnreadBelow(check, (*list)[index], Format("{0}[{1}]", place, index));
        }
    } else if (const auto* members = std::get_if<JsonValue::Object>(&value.Data)) {
        for (const JsonMember& member : *members) {
            const std::string own = PlaceOf(place, member);
            if (member.IsRead) {
                NoteUnreadBelow(check, member.Value, own);
            } else {
                check.Expect(member.Key == "//", own + ": nobody reads this"); // or a note from one person to another
            }
        }
    }
}

/// The text of the game's record that the note is about.
std::string_view TextOf(const IConfigReader& records, std::string_view note) {
    const size_t slash = note.find('/');
    const size_t end = note.find(": ");
    if (slash > end || end == note.npos) {
        return {};
    }
    try {
        const auto bytes = records.GetRawData(note.substr(slash + 1, end - slash - 1), note.substr(0, slash));
        return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
    } catch (const KeyNotFoundError&) {
        return {};
    }
}

/// Where the text has what the note is about: the value at its place, or else the name that it quotes. Null: nowhere.
const char* FindIn(std::string_view text, std::string_view note) {
    const char* last = nullptr;
    PlaceFinder finder(note.substr(std::min(note.find(": ") + 2, note.size())), last);
    nlohmann::json::sax_parse(Letters(text.data(), last), Letters(text.data() + text.size(), last), &finder);
    const size_t quote = note.find('\'');
    if (quote == note.npos || note.substr(0, quote).find('[') != note.npos) {
        return finder.Found();
    }
    const size_t begin = quote + 1;
    const std::string name = Format("\"{0}\"", std::string(note.substr(begin, note.find('\'', begin) - begin)));
    const size_t found = name.size() > 2 ? text.rfind(name) : text.npos;
    return found == text.npos ? finder.Found() : text.data() + found;
}

} // namespace

DataCheck::Source DataCheck::Open(std::string_view name, std::string_view category) const {
    const std::span<const uint8_t> bytes = _records.GetRawData(name, category);
    std::string source = Format("{0}/{1}", category.empty() ? IConfigReader::DefaultCategory : category, name);
    JsonValue root = ParseJson({reinterpret_cast<const char*>(bytes.data()), bytes.size()}, source);
    return {std::move(source), std::move(root)};
}

void DataCheck::NoteUnread(const Source& source) {
    NoteUnreadBelow(*this, source.root, source.name + ": ");
}

void DataCheck::ExpectNoNegatives(std::string_view name, const Names& exceptions) {
    Try([&] {
        const Source source = Open(name, {});
        NoteNegatives(*this, source.root, source.name + ": ", exceptions);
    });
}

void DataCheck::Expect(bool isRight, const std::string& text) {
    if (!isRight && std::ranges::find(_notes, text) == _notes.end()) {
        _notes.push_back(text);
    }
}

void DataCheck::ExpectKnown(const std::string& name, const Names& known, const std::string& place) {
    if (known.empty() || known.contains(name)) {
        return;
    }
    const auto distance = [&](const std::string& other) { return Distance(name, other); };
    const auto nearest = std::ranges::min_element(known, {}, distance);
    const bool isAlike = distance(*nearest) <= name.size() / 4 + 1;
    Expect(false, Format("{0}: there is no '{1}'{2}", place, name, isAlike ? "; is it '" + *nearest + "'?" : ""));
}

void DataCheck::End() const {
    if (_notes.empty()) {
        return;
    }
    std::string all = "the game can't be played with these mistakes in data/Configs:";
    for (const std::string& note : _notes) {
        const std::string_view text = TextOf(_records, note);
        const bool hasLine = note.find("parse error") != note.npos;
        const char* place = text.empty() || hasLine ? nullptr : FindIn(text, note);
        all += "\n  " + note;
        if (place) {
            all += Format(" (line {0})", 1 + std::count(text.data(), place, '\n'));
        }
    }
    throw Error(all);
}

} // namespace core
