#include "core/config/DataFolder.h"

#include "core/Errors.h"

#include <fstream>
#include <iterator>

namespace core {

std::string& DataFolder() {
    static std::string folder = FRACAS_DATA;
    return folder;
}

std::string DataPath(const std::string& name) {
    return DataFolder() + "/" + name;
}

std::string ReadDataFile(const std::string& name) {
    std::ifstream file(DataPath(name), std::ios::binary);
    if (!file) {
        throw KeyNotFoundError("There is no " + DataPath(name));
    }
    return {std::istreambuf_iterator<char>(file), {}};
}

} // namespace core
