#include "core/config/DataFolder.h"

namespace core {

std::string DataPath(const std::string& name) {
    return FRACAS_DATA "/" + name;
}

} // namespace core
