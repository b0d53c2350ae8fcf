/*
 * Turns numbers and truth values into text and fills in the patterns that Format passes on.
 * FormatItems walks through a pattern from left to right, copying the plain stretches and handing
 * each item in braces to FormatItem, with the argument it refers to and the style after its colon.
 * A malformed item, or a style that doesn't suit the argument's type, throws an ArgumentError.
 */
#include "core/text/Format.h"

#include "core/Errors.h"

#include <fmt/format.h>

#include <charconv>
#include <utility>

namespace core {

std::string ToText(float value) {
    return fmt::format("{}", value);
}
std::string ToText(double value) {
    return fmt::format("{}", value);
}
std::string ToText(bool value) {
    return value ? "True" : "False";
}

namespace detail {

static std::string FormatItem(const FormatArgument& argument, std::string_view style) {
    if (style.empty()) {
        return std::visit([](const auto& value) { return ToText(value); }, argument);
    }
    const char kind = style.front();
    int digits = kind == 'F' ? 2 : 0;
    // Leaves digits as it is if no number follows the letter, so "F" alone means two decimals and
    // "D" alone sets no minimum.
    std::from_chars(style.data() + 1, style.data() + style.size(), digits);
    const auto format = [&]<class T>(const T& value) -> std::string {
        if constexpr (std::is_arithmetic_v<T>) {
            if (kind == 'F') {
                return fmt::format("{:.{}f}", static_cast<double>(value), digits);
            }
        }
        if constexpr (std::is_integral_v<T>) {
            if (kind == 'D') {
                // With D3, 5 gives "005" and -5 gives "-005", because the width grows to 4.
                return fmt::format("{:0{}}", value, digits + std::cmp_less(value, 0)); // the width includes the sign
            }
        }
        throw ArgumentError("Unknown format item ':" + std::string(style) + "'", "pattern");
    };
    return std::visit(format, argument);
}

std::string FormatItems(std::string_view pattern, std::initializer_list<FormatArgument> arguments) {
    std::string text;
    size_t position = 0;
    while (position < pattern.size()) {
        const size_t open = pattern.find('{', position);
        // If there is no further "{", open is npos and this copies the rest. A "}" outside an item
        // is copied too, while a "{" has to start a valid item.
        text += pattern.substr(position, open - position);
        if (open == pattern.npos) {
            break;
        }
        const size_t close = pattern.find('}', open);
        size_t index = 0;
        const char* first = pattern.data() + open + 1;
        const char* last = pattern.data() + (close == pattern.npos ? pattern.size() : close);
        const auto [end, error] = std::from_chars(first, last, index);
        if (close == pattern.npos || error != std::errc{} || index >= arguments.size() ||
            (end != last && *end != ':')) {
            throw ArgumentError("Invalid format item in '" + std::string(pattern) + "'", "pattern");
        }
        text +=
            FormatItem(arguments.begin()[index], end == last ? std::string_view() : std::string_view(end + 1, last));
        position = close + 1;
    }
    return text;
}

} // namespace detail
} // namespace core
