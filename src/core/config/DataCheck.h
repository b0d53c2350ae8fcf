#pragma once

#include "core/Errors.h"
#include "core/config/IConfigReader.h"

#include <functional>
#include <map>
#include <set>

namespace core {

/// Notes what is wrong in the designers' records, so that they hear of all of it at once. Places are written as
/// "Installers/Quests: Models[3].Goal". Include this in .cpp files only.
class DataCheck final {
public:
    using Names = std::set<std::string, std::less<>>;

    explicit DataCheck(const IConfigReader& records) : _records(records) {}

    const IConfigReader& Records() const { return _records; }

    /// Reads whatever this program has a type for.
    void ReadAll();
    /// Null, and a note, when it can't be read. Names that nobody reads are told of: what they stand for may be
    /// missing.
    template <class T>
    const T* Read(std::string_view name = T::ConfigName, std::string_view category = FolderOf<T>()) {
        return static_cast<const T*>(Read(name, category, &ReadRecord<T>));
    }

    /// Notes a fault with which the game can't be played.
    void Expect(bool isRight, const std::string& place, const std::string& text);
    /// Notes a fault with which the game is played all the same.
    void Prefer(bool isRight, const std::string& place, const std::string& text);
    /// Notes a name that nobody knows. Without any known names nothing is said: their record can't be read.
    void ExpectKnown(const std::string& name, const Names& known, const std::string& place);
    void PreferKnown(const std::string& name, const Names& known, const std::string& place);
    /// No number of the record may be below 0, but for fields of these names, and for places, turns and curves.
    void ExpectNoNegatives(std::string_view name, const Names& exceptions = {});
    /// Calls back with each text in a field of that name, wherever the record has one, and its place.
    void EachText(std::string_view name, std::string_view field,
                  const std::function<void(const std::string& text, const std::string& place)>& use) const;
    /// Uses a row as the game does, and notes the exception that this throws, unless the row has a fault already.
    template <class F>
    void ExpectWorks(const std::string& place, F use) {
        if (!HasFault(place)) {
            try {
                use();
            } catch (const std::exception& error) {
                Expect(false, place, error.what());
            }
        }
    }
    /// What is thrown is a note.
    template <class F>
    void Try(F check) {
        try {
            check();
        } catch (const std::exception& error) {
            AddFault(error.what());
        }
    }

    /// What the game can do without is logged. An error tells all the rest, if there is any. Whether nothing was told.
    bool End();

private:
    struct Source {
        JsonValue root;
        std::shared_ptr<const void> record;
    };

    const void* Read(std::string_view name, std::string_view category, ReadRecordFunction* read);
    /// Whether a fault at that place or below it has been noted.
    bool HasFault(const std::string& place) const;
    /// Adds a fault once, whoever finds it.
    void AddFault(const std::string& fault);
    /// Writes a note that names the line.
    std::string Note(const std::string& place, const std::string& text) const;

    const IConfigReader& _records;
    std::map<std::string, Source, std::less<>> _sources;
    std::vector<std::string> _hints;
    std::vector<std::string> _faults;
};

/// Calls `use` with each row and its place.
template <class Rows, class F>
void EachRow(const Rows& rows, const std::string& place, F use) {
    for (size_t index = 0; index < rows.size(); ++index) {
        use(rows[index], Format("{0}[{1}]", place, index));
    }
}

/// The names of all rows. Where there are none, nobody is known.
template <class Rows, class F>
DataCheck::Names NamesOf(const Rows& rows, F nameOf) {
    DataCheck::Names names;
    for (const auto& row : rows) {
        names.insert(std::invoke(nameOf, row));
    }
    return names.empty() ? DataCheck::Names{""} : names;
}

} // namespace core
