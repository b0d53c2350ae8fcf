#include "core/config/IConfigReader.h"

namespace core {

std::string IConfigReader::RecordPath(std::string_view name, std::string_view category) {
    return std::string(category.empty() ? DefaultCategory : category) + "/" + std::string(name);
}

std::string_view IConfigReader::TextOf(std::string_view name, std::string_view category) const {
    const std::span<const uint8_t> bytes = GetRawData(name, category);
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

} // namespace core
