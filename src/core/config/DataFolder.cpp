#include "core/config/DataFolder.h"

#include "core/Errors.h"

#include <fstream>
#include <iterator>

namespace core {

std::string DataPath(const std::string& name) {
    return FRACAS_DATA "/" + name;
}

std::string ReadDataFile(const std::string& name) {
    std::ifstream file(DataPath(name), std::ios::binary);
    if (!file) {
        throw KeyNotFoundError("There is no " + DataPath(name));
    }
    return {std::istreambuf_iterator<char>(file), {}};
}

} // namespace core
