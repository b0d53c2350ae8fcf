/*
 * Reads records, walks their JSON trees and gathers mistakes until Report delivers them. Read
 * parses each path once and keeps the tree and the typed record in _sources, which the later
 * checks search. Serious mistakes go to _faults and minor ones to _hints. ExpectNoNegatives and
 * EachText skip a record that hasn't been read, so ReadAll or Read has to come first. Locations
 * join the record path and the field path with ": ", and FormatMistake splits them there to find
 * the line.
 */
#include "core/config/DataCheck.h"

#include "core/logging/Logger.h"
#include "core/text/SimilarNames.h"

namespace core {

namespace {

/// Returns the message for an unknown name, or an empty string if the name is known.
std::string DescribeUnknownName(const std::string& name, const DataCheck::Names& known) {
    // An empty set accepts any name, so one unreadable record doesn't cause a false mistake for
    // each reference to it.
    if (known.empty() || known.contains(name)) {
        return "";
    }
    return Format("there is no '{0}'{1}", name, SuggestSimilarName(name, {known.begin(), known.end()}));
}

/// Whether this is a position, a size, a rotation, or a curve over time.
bool IsGeometry(const JsonValue::Object& members) {
    static const DataCheck::Names parts{"x", "y", "z", "w", "X", "Y", "Z", "W"};
    // One "_buffer" member is enough to mark a curve, but for the other shapes every key must be a
    // coordinate. {"x":1,"y":-2} is geometry, while {"x":1,"Cost":-2} is not, so its numbers are
    // checked.
    return std::ranges::any_of(members, [](const JsonMember& member) { return member.Key == "_buffer"; }) ||
           std::ranges::all_of(members, [](const JsonMember& member) { return parts.contains(member.Key); });
}

/// Calls `found` with the location of each negative number, except in positions, rotations, curves and the fields named
/// in `exceptions`.
template <class F>
void FindNegatives(const JsonValue& value, const std::string& location, const DataCheck::Names& exceptions, F found) {
    if (const auto* list = std::get_if<JsonValue::Array>(&value.Data)) {
        for (size_t index = 0; index < list->size(); ++index) {
            FindNegatives((*list)[index], Format("{0}[{1}]", location, index), exceptions, found);
        }
    } else if (const auto* members = std::get_if<JsonValue::Object>(&value.Data)) {
        for (const JsonMember& member : *members) {
            // Skipping a member skips everything below it too, so an exception covers the whole
            // subtree of that field.
            if (!exceptions.contains(member.Key) && !IsGeometry(*members)) {
                // The starting location ends in ": ", so the first member gets no dot.
                // "Installers/Quests: " grows to "Installers/Quests: Models", then "Models[3]",
                // then "Models[3].Goal".
                FindNegatives(member.Value, location + (location.ends_with(' ') ? "" : ".") + member.Key, exceptions,
                              found);
            }
        }
    } else {
        // Whole and real numbers are stored as different types. For text and other values both
        // pointers are null, and nothing is reported.
        const auto* whole = std::get_if<int64_t>(&value.Data);
        const auto* real = std::get_if<double>(&value.Data);
        if ((whole && *whole < 0) || (real && *real < 0)) {
            found(location);
        }
    }
}

/// Calls `found` with the location and name of each field that only the complete value has.
template <class F>
void FindMissingFields(const JsonValue& value, const JsonValue& complete, const std::string& location, F found) {
    const auto* list = std::get_if<JsonValue::Array>(&value.Data);
    const auto* completeList = std::get_if<JsonValue::Array>(&complete.Data);
    const auto* members = std::get_if<JsonValue::Object>(&value.Data);
    const auto* completeMembers = std::get_if<JsonValue::Object>(&complete.Data);
    if (list && completeList) {
        // Elements are paired by index, and those beyond the shorter list have no counterpart to
        // compare with.
        for (size_t index = 0; index < std::min(list->size(), completeList->size()); ++index) {
            FindMissingFields((*list)[index], (*completeList)[index], Format("{0}[{1}]", location, index), found);
        }
    } else if (members && completeMembers) {
        for (const JsonMember& field : *completeMembers) {
            const auto own = std::ranges::find(*members, field.Key, &JsonMember::Key);
            if (own == members->end()) {
                // The location is that of the object that lacks the field. The search doesn't go
                // deeper, so a missing object is reported once and not for each of its fields.
                found(location, field.Key);
            } else {
                // Here the starting location is the bare path, so the first level adds ": " and
                // deeper levels add a dot.
                FindMissingFields(own->Value, field.Value,
                                  location + (location.find(": ") == location.npos ? ": " : ".") + field.Key, found);
            }
        }
    }
}

void FindTexts(const JsonValue& value, const std::string& location, std::string_view field,
               const std::function<void(const std::string&, const std::string&)>& use) {
    if (const auto* list = std::get_if<JsonValue::Array>(&value.Data)) {
        for (size_t index = 0; index < list->size(); ++index) {
            FindTexts((*list)[index], Format("{0}[{1}]", location, index), field, use);
        }
    } else if (const auto* members = std::get_if<JsonValue::Object>(&value.Data)) {
        for (const JsonMember& member : *members) {
            const std::string memberLocation = location + (location.ends_with(' ') ? "" : ".") + member.Key;
            const auto* text = std::get_if<std::string>(&member.Value.Data);
            // Only text directly under the named field counts. Strings inside a list have no key
            // of their own and are not passed on.
            if (text && member.Key == field) {
                use(*text, memberLocation);
            }
            FindTexts(member.Value, memberLocation, field, use);
        }
    }
}

} // namespace

// Goes through the record kinds. A plain kind has one record with exactly its name, while a series
// covers each record in its folder whose name starts with the kind's name.
void DataCheck::ReadAll() {
    const auto isOwn = [](const RecordKind& kind, std::string_view name) {
        return kind.isSeries ? name.starts_with(kind.name) : name == kind.name;
    };
    for (const RecordKind& kind : RecordKinds()) {
        if (!kind.isSeries) {
            Read(kind.name, kind.folder, kind.read);
            continue;
        }
        for (const std::string& name : _records.Names(kind.folder)) {
            // A longer matching kind name in the same folder wins. With series "Level" and
            // "LevelBoss", the record "LevelBoss2" starts with both, but only "LevelBoss" reads
            // it.
            const bool isOfOtherKind = std::ranges::any_of(RecordKinds(), [&](const RecordKind& other) {
                return other.folder == kind.folder && other.name.size() > kind.name.size() && isOwn(other, name);
            });
            if (isOwn(kind, name) && !isOfOtherKind) {
                Read(name, kind.folder, kind.read);
            }
        }
    }
}

// Results are cached by path alone, and the template overload casts the pointer to its own type,
// so one path must always be read as the same type. The DataCheck owns the record, so the pointer
// must not outlive it.
const void* DataCheck::Read(std::string_view name, std::string_view category, ReadRecordFunction* read) {
    const std::string path = IConfigReader::RecordPath(name, category);
    // The entry is made before reading, so a record that fails stays null and isn't tried or
    // reported again.
    const auto [found, isNew] = _sources.try_emplace(path);
    Source& source = found->second;
    if (isNew) {
        Try([&] {
            const std::span<const uint8_t> bytes = _records.GetRawData(name, category);
            source.root = ParseJson({reinterpret_cast<const char*>(bytes.data()), bytes.size()}, path);
            const JsonListener listener = [this](const std::string& note) { _hints.push_back(note); };
            const JsonNode node(source.root, path, &listener);
            if (node.IsObject() && node.MemberCount() == 0) {
                node.Fail("the record is empty");
            }
            source.record = read(node);
            // Must follow `read`, because only then is it known which members the type used.
            node.WarnUnusedMembers();
        });
    }
    return source.record.get();
}

std::string DataCheck::FormatMistake(const std::string& location, const std::string& text) const {
    // In "Installers/Quests: Models[3].Goal" the separator is at 17, so the path is the first 17
    // characters and the field path starts at 19.
    const size_t end = location.find(": ");
    const auto source = _sources.find(location.substr(0, end));
    const int32_t line =
        source == _sources.end() || end == location.npos ? 0 : LineAt(source->second.root, location.substr(end + 2));
    return location + ": " + text + (line > 0 ? Format(" (line {0})", line) : "");
}

void DataCheck::Expect(bool isValid, const std::string& location, const std::string& text) {
    if (!isValid) {
        AddFault(FormatMistake(location, text));
    }
}

bool DataCheck::HasFault(const std::string& location) const {
    // Works by prefix because FormatMistake puts the location first. A row's location ends in a
    // bracket, so "Models[1]" doesn't match "Models[10]".
    return std::ranges::any_of(_faults, [&](const std::string& fault) { return fault.starts_with(location); });
}

void DataCheck::AddFault(const std::string& fault) {
    // The same mistake can be found by several checks. The list keeps the first one, in the order
    // of discovery.
    if (std::ranges::find(_faults, fault) == _faults.end()) {
        _faults.push_back(fault);
    }
}

void DataCheck::Prefer(bool isValid, const std::string& location, const std::string& text) {
    if (!isValid) {
        _hints.push_back(FormatMistake(location, text));
    }
}

void DataCheck::ExpectKnown(const std::string& name, const Names& known, const std::string& location) {
    const std::string reason = DescribeUnknownName(name, known);
    // An empty reason means that the name is accepted.
    Expect(reason.empty(), location, reason);
}

void DataCheck::PreferKnown(const std::string& name, const Names& known, const std::string& location) {
    const std::string reason = DescribeUnknownName(name, known);
    Prefer(reason.empty(), location, reason);
}

void DataCheck::ExpectNoNegatives(std::string_view name, const Names& exceptions) {
    const std::string path = IConfigReader::RecordPath(name, {});
    if (const auto source = _sources.find(path); source != _sources.end()) {
        FindNegatives(source->second.root, path + ": ", exceptions,
                      [this](const std::string& location) { Expect(false, location, "expected at least 0"); });
    }
}

// The record at `path` must have been read, or `at` throws. ExpectAllFields ensures this by
// calling Read first. The complete record is the typed one converted back to JSON, so it also
// holds fields that the file left to their defaults.
void DataCheck::ExpectFieldsOf(const std::string& completeRecord, const std::string& path, const Names& exceptions) {
    FindMissingFields(_sources.at(path).root, ParseJson(completeRecord, path), path,
                      [&](const std::string& location, const std::string& field) {
                          Expect(exceptions.contains(field), location, Format("the field '{0}' is missing", field));
                      });
}

void DataCheck::EachText(std::string_view name, std::string_view field,
                         const std::function<void(const std::string&, const std::string&)>& use) const {
    const std::string path = IConfigReader::RecordPath(name, {});
    if (const auto source = _sources.find(path); source != _sources.end()) {
        FindTexts(source->second.root, path + ": ", field, use);
    }
}

bool DataCheck::Report() {
    // Hints are logged before the throw, so they are seen even when serious mistakes stop the
    // program.
    for (const std::string& hint : _hints) {
        Logger::Log(hint, LogLevel::Warning);
    }
    if (!_faults.empty()) {
        std::string all = "the game can't start because of these errors in its data:";
        for (const std::string& fault : _faults) {
            all += "\n  " + fault;
        }
        throw Error(all);
    }
    return _hints.empty();
}

} // namespace core
