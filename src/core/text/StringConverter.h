#pragma once

#include "core/Errors.h"
#include "core/text/EnumName.h"

#include <charconv>
#include <concepts>
#include <string>
#include <string_view>

namespace core {

namespace detail {

std::string_view TrimBlanks(std::string_view text);
bool EqualIgnoringCase(std::string_view a, std::string_view b);

/// Returns nullopt if the text isn't a number, or doesn't fit into the type.
template <class T>
std::optional<T> ParseNumber(std::string_view text) {
    text = TrimBlanks(text);
    if (text.starts_with('+') && !text.starts_with("+-")) {
        text.remove_prefix(1);
    }
    T value{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    return error == std::errc{} && end == text.data() + text.size() ? std::optional(value) : std::nullopt;
}

/// Reads an enumerator by name or number. Returns nullopt if it is neither.
template <class E>
std::optional<E> ParseEnum(std::string_view text) {
    if (const auto member = EnumFromName<E>(TrimBlanks(text))) {
        return member;
    }
    const auto number = ParseNumber<std::underlying_type_t<E>>(text);
    return number ? std::optional(static_cast<E>(*number)) : std::nullopt;
}

} // namespace detail

namespace StringConverter {

/// Converts text to a value, with "." as the decimal point. Throws if the text is malformed. For types that can't be
/// converted, returns a default value.
template <class T>
T ConvertFromString(std::string_view input) {
    std::optional<T> value;
    if constexpr (std::same_as<T, std::string>) {
        value = input;
    } else if constexpr (std::same_as<T, bool>) {
        const std::string_view word = detail::TrimBlanks(input);
        const bool isTrue = detail::EqualIgnoringCase(word, "true");
        value = isTrue || detail::EqualIgnoringCase(word, "false") ? std::optional(isTrue) : std::nullopt;
    } else if constexpr (std::same_as<T, char>) {
        value = input.size() == 1 ? std::optional(input.front()) : std::nullopt;
    } else if constexpr (std::is_arithmetic_v<T>) {
        value = detail::ParseNumber<T>(input);
    } else if constexpr (std::is_enum_v<T>) {
        value = detail::ParseEnum<T>(input);
    } else {
        value.emplace();
    }
    if (!value) {
        throw FormatError("'" + std::string(input) + "' is not a valid value.");
    }
    return *std::move(value);
}

} // namespace StringConverter
} // namespace core
