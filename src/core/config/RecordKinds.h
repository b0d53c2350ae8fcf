#pragma once

#include "core/config/Json.h"

#include <memory>
#include <string_view>
#include <vector>

namespace core {

/// The folder where the records of a type stand: its `ConfigKindFolder`, or with most others.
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

/// A type that this program reads from the designers' records: that of its `ConfigName`, those whose names begin with
/// its `RawName`, or else the rest of its folder.
struct RecordKind {
    std::string_view folder;
    std::string_view name;
    bool isSeries;
    ReadRecordFunction* read;
};

/// All types that are read anywhere in the program, so that a check finds them by itself.
std::vector<RecordKind>& RecordKinds();

/// Lists every type that somebody names, from the program's start.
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
