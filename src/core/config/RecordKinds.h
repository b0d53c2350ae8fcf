#pragma once

#include "core/config/Json.h"

#include <memory>
#include <string_view>
#include <vector>

namespace core {

/// Returns the folder for records of this type: its `ConfigKindFolder`, or "Installers" by default.
template <class T>
constexpr std::string_view FolderOf() {
    if constexpr (requires { T::ConfigKindFolder; }) {
        return T::ConfigKindFolder;
    } else {
        return "Installers";
    }
}

using ReadRecordFunction = std::shared_ptr<const void>(const JsonNode& node);

template <class T>
std::shared_ptr<const void> ReadRecord(const JsonNode& node) {
    auto record = std::make_shared<T>();
    JsonTraits<T>::Read(node, *record, EJsonRead::Replace);
    return record;
}

/// A type of configuration record. It reads the record called `ConfigName`, all records whose names start with
/// `RawName`, or all other records in its folder.
struct RecordKind {
    std::string_view folder;
    std::string_view name;
    bool isSeries;
    ReadRecordFunction* read;
};

/// All record types that the program reads, so that a check finds them automatically.
std::vector<RecordKind>& RecordKinds();

/// Registers a record type when the program starts. Mentioning this variable anywhere is enough.
template <class T>
inline const bool IsRecordKind = [] {
    if constexpr (requires { T::ConfigName; }) {
        RecordKinds().push_back({FolderOf<T>(), T::ConfigName, false, &ReadRecord<T>});
    } else if constexpr (requires { T::RawName; }) {
        RecordKinds().push_back({FolderOf<T>(), T::RawName, true, &ReadRecord<T>});
    } else if constexpr (requires { T::ConfigKindFolder; }) {
        RecordKinds().push_back({FolderOf<T>(), "", true, &ReadRecord<T>});
    }
    return true;
}();

} // namespace core
