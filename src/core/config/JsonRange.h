#pragma once

#include <limits>
#include <string_view>

namespace core {

/// What the numbers of a record's field can be, as core/config/Json.h reads them.
struct JsonRange {
    std::string_view field;
    double least;
    double most = std::numeric_limits<double>::infinity();
};

} // namespace core
