#include "core/text/TypeName.h"

namespace core::detail {

std::string DottedTypeName(std::string_view raw) {
    std::string name;
    for (size_t i = 0; i < raw.size(); ++i) {
        if (raw.substr(i, 2) == "::") {
            name += '.';
            ++i;
        } else {
            name += raw[i];
        }
    }
    return name;
}

} // namespace core::detail
