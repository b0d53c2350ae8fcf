#pragma once

#include "core/text/Format.h"

#include <string>
#include <string_view>

namespace core {

namespace detail {

template <class T>
std::string ElementText(const T& element) {
    if constexpr (
        requires {
            *element;
            element == nullptr;
        } ||
        requires { element.has_value(); }) {
        return element ? ToText(*element) : std::string();
    } else {
        return ToText(element);
    }
}

} // namespace detail

/// Converts the elements to text and joins them with a separator. Null pointers and empty optionals count as empty
/// strings.
template <class Range>
std::string Join(const Range& values, std::string_view separator = {}) {
    std::string text;
    bool isFirst = true;
    for (const auto& value : values) {
        if (!isFirst) {
            text += separator;
        }
        isFirst = false;
        text += detail::ElementText(value);
    }
    return text;
}

/// Converts the elements to text and joins them with commas.
template <class Range>
std::string JoinC(const Range& values) {
    return Join(values, ",");
}

} // namespace core
