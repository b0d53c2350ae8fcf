#pragma once

#include "core/config/IConfigReader.h"

#include <filesystem>

namespace core {

/// One record on its way into the configuration folder.
struct ConfigSerializeData {
    std::string Content; // JSON
    std::string ConfigKindFolder;
    std::string ConfigName;
};

namespace ConfigSerializeUtility {

/// Writes the record as people read it best.
template <class T>
ConfigSerializeData Serialize(const T& record, std::string_view name,
                              std::string_view category = IConfigReader::DefaultCategory) {
    JsonWriter writer(true, EJsonStyle::Readable);
    JsonTraits<T>::Write(writer, record);
    return {writer.Take() + "\n", std::string(category), std::string(name)};
}

} // namespace ConfigSerializeUtility

/// Writes records where a ConsoleConfigReader of the same folder finds them.
class ConfigFileSaver {
public:
    explicit ConfigFileSaver(std::filesystem::path configSavePath) : _configSavePath(std::move(configSavePath)) {}

    /// A record without content is warned of and not written.
    void SaveConfig(const ConfigSerializeData& data) const;
    /// Changes the file as a person would, where the record is another one than before: what else stands there stays,
    /// and it begins with a note, if only with this one.
    void ChangeConfig(const ConfigSerializeData& before, const ConfigSerializeData& after, std::string_view note,
                      size_t lineDepth = SIZE_MAX) const;

private:
    std::filesystem::path PathOf(const ConfigSerializeData& data) const;

    std::filesystem::path _configSavePath;
};

namespace FileSystemUtility {

/// Replaces the file, or leaves it as it was. A missing folder is made, or is an error.
void SaveAsTextFile(std::string_view content, const std::filesystem::path& path, bool createDirIfMissing = true);

} // namespace FileSystemUtility
} // namespace core
