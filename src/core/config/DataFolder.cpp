/*
 * Locates the game's data relative to the running executable, not the working directory, and reads
 * files from it. DataPath asks DataFolder on each call, so a changed folder applies to later
 * reads.
 */
#include "core/config/DataFolder.h"

#include "core/Errors.h"

#include <fstream>
#include <iterator>

namespace core {

std::filesystem::path ProgramFolder() {
    return std::filesystem::read_symlink("/proc/self/exe").parent_path();
}

std::string& DataFolder() {
    // Relative to the program, so that both can be moved together.
    static std::string folder = (ProgramFolder() / FRACAS_DATA).lexically_normal();
    return folder;
}

std::string DataPath(const std::string& name) {
    return DataFolder() + "/" + name;
}

std::string ReadDataFile(const std::string& name) {
    std::ifstream file(DataPath(name), std::ios::binary);
    if (!file) {
        throw KeyNotFoundError("Cannot read " + DataPath(name));
    }
    // This iterator keeps whitespace, unlike istream_iterator.
    return {std::istreambuf_iterator<char>(file), {}};
}

} // namespace core
