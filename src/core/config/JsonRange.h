#pragma once

#include <limits>
#include <string_view>

namespace core {

/// The valid range for the numbers in a record's field. See core/config/Json.h.
struct JsonRange {
    std::string_view field;
    double min;
    double max = std::numeric_limits<double>::infinity();
};

} // namespace core
