#include "core/text/CommandLine.h"

#include <charconv>

namespace core {

int32_t ReadWhole(std::string_view text) {
    int32_t number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size()) {
        throw ArgumentError("'" + std::string(text) + "' is not a whole number");
    }
    return number;
}

int32_t ReadCount(std::string_view text) {
    const int32_t number = ReadWhole(text);
    if (number < 1) {
        throw ArgumentError("'" + std::string(text) + "' is not a whole number above 0");
    }
    return number;
}

} // namespace core
