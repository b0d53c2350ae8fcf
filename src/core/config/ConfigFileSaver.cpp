#include "core/config/ConfigFileSaver.h"

#include "core/Errors.h"
#include "core/logging/Logger.h"

#include <fstream>

namespace core {

static void CheckPlainName(const std::string& name, std::string_view parameter) {
    if (name.empty() || name == "." || name == ".." || name.find_first_of(std::string_view("/\\:\0", 4)) != name.npos) {
        throw ArgumentError("'" + name + "' can't name a configuration file or folder", parameter);
    }
}

void ConfigFileSaver::SaveConfig(const ConfigSerializeData& data) const {
    if (data.Content.empty()) {
        Logger::LogWarning("No config was generated for config:{0}", data.ConfigName);
        return;
    }
    CheckPlainName(data.ConfigKindFolder, "ConfigKindFolder");
    CheckPlainName(data.ConfigName, "ConfigName");
    FileSystemUtility::SaveAsTextFile(data.Content,
                                      _configSavePath / data.ConfigKindFolder / (data.ConfigName + ".json"));
}

void FileSystemUtility::SaveAsTextFile(std::string_view content, const std::filesystem::path& path,
                                       bool createDirIfMissing) {
    const std::filesystem::path folder = path.parent_path();
    if (folder.empty()) {
        throw ArgumentError("Wrong path " + path.string() + ": directory null");
    }
    if (!std::filesystem::exists(folder)) {
        if (!createDirIfMissing) {
            throw ArgumentError(
                Format("Cannot write to {0}, directory {1} does not exist", path.string(), folder.string()));
        }
        std::filesystem::create_directories(folder);
        Logger::Log("Creating missing directory: {0}", std::filesystem::absolute(folder).string());
    }
    std::ofstream file(path, std::ios::binary);
    file.write(content.data(), static_cast<std::streamsize>(content.size()));
    file.close();
    if (!file) {
        throw Error("Cannot write to " + path.string());
    }
    Logger::Log("File save: {0}", path.string());
}

} // namespace core
