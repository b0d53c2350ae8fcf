#include "content/Files.h"

#include "content/Arena.h"
#include "core/Errors.h"
#include "core/text/Format.h"
#include "physics/scene/BinaryWriterEngineExt.h"

#include <fstream>
#include <iterator>

namespace content {

Files MakeFiles() {
    Files files;
    files[core::Format("PhysScenes/{0}.bytes", Arena::Name)] =
        physics::BinaryWriterEngineExt::ToBytes(ToScene(Arena::Pieces()));
    return files;
}

std::vector<std::string> WriteFiles(const Files& files, const std::filesystem::path& folder) {
    std::vector<std::string> changed;
    const Files old = ReadFiles(folder);
    for (const auto& [path, bytes] : old) {
        if (!files.contains(path)) {
            std::filesystem::remove(folder / path);
            changed.push_back(path);
        }
    }
    for (const auto& [path, bytes] : files) {
        const auto found = old.find(path);
        if (found != old.end() && found->second == bytes) {
            continue;
        }
        std::filesystem::create_directories((folder / path).parent_path());
        std::ofstream file(folder / path, std::ios::binary);
        file.write(reinterpret_cast<const char*>(bytes.data()), static_cast<std::streamsize>(bytes.size()));
        if (!file.flush()) {
            throw core::Error("Cannot write " + (folder / path).string());
        }
        changed.push_back(path);
    }
    return changed;
}

Files ReadFiles(const std::filesystem::path& folder) {
    Files files;
    if (!std::filesystem::exists(folder)) {
        return files;
    }
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        if (entry.is_regular_file()) {
            std::ifstream file(entry.path(), std::ios::binary);
            files[std::filesystem::relative(entry.path(), folder).generic_string()] = {
                std::istreambuf_iterator<char>(file), std::istreambuf_iterator<char>()};
        }
    }
    return files;
}

} // namespace content
