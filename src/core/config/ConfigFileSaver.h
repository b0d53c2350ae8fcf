#pragma once

#include "core/config/IConfigReader.h"

#include <filesystem>

namespace core {

/// A configuration record, ready to be written to the configuration folder.
struct ConfigSerializeData {
    std::string Content; // JSON
    std::string ConfigKindFolder;
    std::string ConfigName;
};

namespace ConfigSerializeUtility {

/// Converts the record to JSON that is easy for people to read and edit.
template <class T>
ConfigSerializeData Serialize(const T& record, std::string_view name,
                              std::string_view category = IConfigReader::DefaultCategory) {
    JsonWriter writer(true, EJsonStyle::Readable);
    JsonTraits<T>::Write(writer, record);
    return {writer.Take() + "\n", std::string(category), std::string(name)};
}

} // namespace ConfigSerializeUtility

/// Writes records to a folder that a ConsoleConfigReader can read.
class ConfigFileSaver {
public:
    explicit ConfigFileSaver(std::filesystem::path configSavePath) : _configSavePath(std::move(configSavePath)) {}

    /// Logs a warning and writes nothing if the record has no content.
    void SaveConfig(const ConfigSerializeData& data) const;
    /// Updates an existing file, replacing only the values that differ between `before` and `after`. All other values
    /// in the file stay as they are. Adds `note` as a comment at the top, unless the file already has one.
    void ChangeConfig(const ConfigSerializeData& before, const ConfigSerializeData& after, std::string_view note,
                      size_t lineDepth = SIZE_MAX) const;

private:
    std::filesystem::path PathOf(const ConfigSerializeData& data) const;

    std::filesystem::path _configSavePath;
};

namespace FileSystemUtility {

/// Replaces the file's contents; the old file survives a failed write. If the folder is missing, creates it if
/// `createDirIfMissing` is set, and throws otherwise.
void SaveAsTextFile(std::string_view content, const std::filesystem::path& path, bool createDirIfMissing = true);

} // namespace FileSystemUtility
} // namespace core
