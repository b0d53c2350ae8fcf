#pragma once

#include "core/config/IConfigReader.h"

#include <filesystem>
#include <string>

namespace core {

/// One record on its way into the configuration folder.
struct ConfigSerializeData {
    std::string Content; // JSON
    std::string ConfigKindFolder;
    std::string ConfigName;
};

namespace ConfigSerializeUtility {

/// A settings record of the default category.
template <class T>
ConfigSerializeData Serialize(const T& record, std::string configName) {
    return {ToJson(record), std::string(IConfigReader::DefaultCategory), std::move(configName)};
}

} // namespace ConfigSerializeUtility

/// Writes records where a ConsoleConfigReader of the same folder finds them.
class ConfigFileSaver {
public:
    explicit ConfigFileSaver(std::filesystem::path configSavePath) : _configSavePath(std::move(configSavePath)) {}

    /// A record without content is warned of and not written. Kind and name must be plain names.
    void SaveConfig(const ConfigSerializeData& data) const;

private:
    std::filesystem::path _configSavePath;
};

namespace FileSystemUtility {

/// Replaces the file. A missing folder is made, or is an error.
void SaveAsTextFile(std::string_view content, const std::filesystem::path& path, bool createDirIfMissing = true);

} // namespace FileSystemUtility
} // namespace core
