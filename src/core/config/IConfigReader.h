#pragma once

#include "core/config/RecordKinds.h"

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace core {

/// The designers' records, by category and name. An empty category means "Installers". A record that is not there is a
/// KeyNotFoundError; one that doesn't fit its type an error that names record, field and reason.
class IConfigReader {
public:
    static constexpr std::string_view DefaultCategory = "Installers";

    virtual ~IConfigReader() = default;

    /// The record's bytes, which live as long as the reader.
    virtual std::span<const uint8_t> GetRawData(std::string_view name, std::string_view category = {}) const = 0;
    /// The names of all records in the category, in their order.
    virtual std::vector<std::string> Names(std::string_view category = {}) const = 0;

    template <class T>
    T GetData(std::string_view name = T::ConfigName, std::string_view category = FolderOf<T>()) const {
        static_cast<void>(IsRecordKind<T>); // what is odd in it is told by a DataCheck, which reads all kinds
        return FromJson<T>(TextOf(name, category), RecordPath(name, category));
    }

    /// "Installers/GameSettings"
    static std::string RecordPath(std::string_view name, std::string_view category);

private:
    std::string_view TextOf(std::string_view name, std::string_view category) const;
};

} // namespace core
