#pragma once

#include "core/config/RecordKinds.h"

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace core {

/// The designers' configuration records, by category and name. An empty category means "Installers". Reading a missing
/// record throws a KeyNotFoundError. Reading one that doesn't match its type throws an error that names the record, the
/// field and the reason.
class IConfigReader {
public:
    static constexpr std::string_view DefaultCategory = "Installers";

    virtual ~IConfigReader() = default;

    /// Returns the record's bytes, which live as long as the reader.
    virtual std::span<const uint8_t> GetRawData(std::string_view name, std::string_view category = {}) const = 0;
    /// Returns the names of all records in the category, sorted by file name.
    virtual std::vector<std::string> Names(std::string_view category = {}) const = 0;

    template <class T>
    T GetData(std::string_view name = T::ConfigName, std::string_view category = FolderOf<T>()) const {
        static_cast<void>(IsRecordKind<T>); // registers the type, so that a DataCheck reads and checks the record too
        return FromJson<T>(TextOf(name, category), RecordPath(name, category));
    }

    /// Returns the category and the name, e.g. "Installers/GameSettings".
    static std::string RecordPath(std::string_view name, std::string_view category);

private:
    std::string_view TextOf(std::string_view name, std::string_view category) const;
};

} // namespace core
