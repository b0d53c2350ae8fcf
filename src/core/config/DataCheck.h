#pragma once

#include "core/Errors.h"
#include "core/config/IConfigReader.h"

#include <functional>
#include <map>
#include <set>

namespace core {

/// Collects mistakes in the designers' records, so that all are reported at once. Locations look like
/// "Installers/Quests: Models[3].Goal". Include this in .cpp files only.
class DataCheck final {
public:
    using Names = std::set<std::string, std::less<>>;

    explicit DataCheck(const IConfigReader& records) : _records(records) {}

    const IConfigReader& Records() const { return _records; }

    /// Reads every record that this program has a type for.
    void ReadAll();
    /// Returns the record. If it is unreadable, returns null and records a mistake. Also warns about fields that the
    /// type doesn't have, because they may be misspelt.
    template <class T>
    const T* Read(std::string_view name = T::ConfigName, std::string_view category = FolderOf<T>()) {
        return static_cast<const T*>(Read(name, category, &ReadRecord<T>));
    }

    /// If `isValid` is false, records a mistake that makes the game unplayable.
    void Expect(bool isValid, const std::string& location, const std::string& text);
    /// If `isValid` is false, records a minor mistake, which doesn't stop the game from working.
    void Prefer(bool isValid, const std::string& location, const std::string& text);
    /// Records a mistake if `name` isn't in `known`. Accepts every name if `known` is empty, which means that the
    /// record with the names was unreadable.
    void ExpectKnown(const std::string& name, const Names& known, const std::string& location);
    void PreferKnown(const std::string& name, const Names& known, const std::string& location);
    /// Records a mistake for every field that the record lacks, at any depth, except those named in `exceptions`. Use
    /// this for settings where a missing field would silently get a default value that changes the game.
    template <class T>
    void ExpectAllFields(const Names& exceptions = {}) {
        if (const T* record = Read<T>()) {
            ExpectFieldsOf(ToJson(*record), IConfigReader::RecordPath(T::ConfigName, FolderOf<T>()), exceptions);
        }
    }
    /// Records a mistake for every negative number in the record, except in the fields named in `exceptions` and in
    /// positions, rotations and curves.
    void ExpectNoNegatives(std::string_view name, const Names& exceptions = {});
    /// Calls `use` with the value and location of every string field with this name, at any depth of the record.
    void EachText(std::string_view name, std::string_view field,
                  const std::function<void(const std::string& text, const std::string& location)>& use) const;
    /// Calls `use`, which should process a row the way the game does, and records any exception as a mistake at this
    /// location. Does nothing if the row already has a mistake.
    template <class F>
    void ExpectWorks(const std::string& location, F use) {
        if (!HasFault(location)) {
            try {
                use();
            } catch (const std::exception& error) {
                Expect(false, location, error.what());
            }
        }
    }
    /// Records any exception that `check` throws as a mistake.
    template <class F>
    void Try(F check) {
        try {
            check();
        } catch (const std::exception& error) {
            AddFault(error.what());
        }
    }
    /// Records any exception that `check` throws as a minor mistake.
    template <class F>
    void TryMinor(F check) {
        try {
            check();
        } catch (const std::exception& error) {
            _hints.push_back(error.what());
        }
    }

    /// Logs the minor mistakes, then throws an error that lists the serious ones, if any. Returns whether there were no
    /// mistakes at all.
    bool Report();

private:
    struct Source {
        JsonValue root;
        std::shared_ptr<const void> record;
    };

    const void* Read(std::string_view name, std::string_view category, ReadRecordFunction* read);
    /// Records a mistake for every field of the complete record that is missing in the file at `path`.
    void ExpectFieldsOf(const std::string& completeRecord, const std::string& path, const Names& exceptions);
    /// Whether a mistake has already been recorded at this location or below it.
    bool HasFault(const std::string& location) const;
    /// Records a mistake, unless it is already in the list.
    void AddFault(const std::string& fault);
    /// Formats a mistake with its location and line number.
    std::string FormatMistake(const std::string& location, const std::string& text) const;

    const IConfigReader& _records;
    std::map<std::string, Source, std::less<>> _sources;
    std::vector<std::string> _hints;
    std::vector<std::string> _faults;
};

/// Calls `use` with each row and its location.
template <class Rows, class F>
void EachRow(const Rows& rows, const std::string& location, F use) {
    for (size_t index = 0; index < rows.size(); ++index) {
        use(rows[index], Format("{0}[{1}]", location, index));
    }
}

/// Returns the names of all rows. If there are none, returns one empty name, so that every name counts as unknown.
template <class Rows, class F>
DataCheck::Names NamesOf(const Rows& rows, F nameOf) {
    DataCheck::Names names;
    for (const auto& row : rows) {
        names.insert(std::invoke(nameOf, row));
    }
    return names.empty() ? DataCheck::Names{""} : names;
}

} // namespace core
