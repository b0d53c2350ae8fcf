/*
 * Converts values to text through a set of ToText overloads, and builds on them to fill in
 * patterns. Format turns each argument into a FormatArgument, a small closed set of types, so that
 * the parsing can live in one ordinary function, FormatItems. Numbers keep a numeric type on the
 * way because styles such as F2 need the number; other values become text first.
 */
#pragma once

#include "core/text/EnumName.h"

#include <concepts>
#include <initializer_list>
#include <string>
#include <string_view>
#include <variant>

namespace core {

/// Returns the shortest text that reads back as the same number.
std::string ToText(float value);
std::string ToText(double value);
std::string ToText(bool value);

inline std::string ToText(std::string_view value) {
    return std::string(value);
}
// Without this overload a string literal would pick the bool one, as a pointer converts to bool
// more readily than to a string_view.
inline std::string ToText(const char* value) {
    return value;
}
inline std::string ToText(const std::string& value) {
    return value;
}
inline std::string ToText(char value) {
    return {value};
}

template <std::integral T>
std::string ToText(T value) {
    return std::to_string(value);
}

template <class E>
    requires std::is_enum_v<E> std::string ToText(E value) {
        return EnumName(value);
    }

/// Overload for types that have their own ToText method.
template <class T>
    requires requires(const T& value) {
        { value.ToText() } -> std::convertible_to<std::string>;
    }
std::string ToText(const T& value) {
    return value.ToText();
}

namespace detail {

using FormatArgument = std::variant<long long, unsigned long long, float, double, std::string>;

template <class T>
FormatArgument ToFormatArgument(const T& value) {
    // Both count as integral types and would end up as numbers, so this test must come first.
    if constexpr (std::same_as<T, bool> || std::same_as<T, char>) {
        return ToText(value);
    } else if constexpr (std::signed_integral<T>) {
        return static_cast<long long>(value);
    } else if constexpr (std::unsigned_integral<T>) {
        return static_cast<unsigned long long>(value);
    } else if constexpr (std::floating_point<T>) {
        // A float stays a float: as a double, 0.1f would print as 0.10000000149011612.
        return value;
    } else {
        return ToText(value);
    }
}

std::string FormatItems(std::string_view pattern, std::initializer_list<FormatArgument> arguments);

} // namespace detail

/// Inserts arguments by position: "{0}", "{1:F2}" (two decimals), "{0:D3}" (at least three digits).
template <class... Args>
std::string Format(std::string_view pattern, const Args&... arguments) {
    return detail::FormatItems(pattern, {detail::ToFormatArgument(arguments)...});
}

} // namespace core
