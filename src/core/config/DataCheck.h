#pragma once

#include "core/Errors.h"
#include "core/config/IConfigReader.h"

#include <set>

namespace core {

/// Notes what is wrong in the designers' records, so that they hear of all of it at once. Include this in .cpp files
/// only.
class DataCheck final {
public:
    using Names = std::set<std::string, std::less<>>;

    explicit DataCheck(const IConfigReader& records) : _records(records) {}

    const IConfigReader& Records() const { return _records; }

    /// Nothing, and a note, when it can't be read. Names that nobody reads are noted, too: what they stand for is
    /// missing.
    template <class T>
    std::optional<T> Read(std::string_view name, std::string_view category = {}) {
        std::optional<T> record;
        Try([&] {
            const Source source = Open(name, category);
            T value{};
            JsonForm<T>::Read(JsonNode(source.root, source.name), value, EJsonRead::Replace);
            record = std::move(value);
            NoteUnread(source);
        });
        return record;
    }
    template <class T>
    std::optional<T> Read() {
        return Read<T>(T::ConfigName);
    }
    /// No number of the record may be below 0, but for fields of these names.
    void ExpectNoNegatives(std::string_view name, const Names& exceptions = {});
    /// What is thrown is a note.
    template <class F>
    void Try(F check) {
        try {
            check();
        } catch (const std::exception& error) {
            Expect(false, error.what());
        }
    }

    /// The text begins with the record's name and the field: "Installers/AiNames: Names: nobody has one".
    void Expect(bool isRight, const std::string& text);
    /// `place` names the record and the field. Without any known names nothing is said: their record has its own notes.
    void ExpectKnown(const std::string& name, const Names& known, const std::string& place);
    /// The names of all rows, which must differ.
    template <class Rows, class F>
    Names NamesOf(const Rows& rows, F nameOf, const std::string& place) {
        Names names;
        for (size_t index = 0; index < rows.size(); ++index) {
            const std::string name = nameOf(rows[index]);
            Expect(names.insert(name).second, Format("{0}[{1}]: '{2}' stands there twice", place, index, name));
        }
        return names;
    }

    /// An error that tells all notes, if there are any, with their lines.
    void End() const;

private:
    struct Source {
        std::string name;
        JsonValue root;
    };

    Source Open(std::string_view name, std::string_view category) const;
    void NoteUnread(const Source& source);

    const IConfigReader& _records;
    std::vector<std::string> _notes;
};

} // namespace core
