/*
 * Replaces every "{name}" in a text with a value; a text without that placeholder comes back
 * unchanged, and an empty one logs a warning.
 */
#include "core/text/StringExtensions.h"

#include "core/logging/Logger.h"

#include <boost/algorithm/string/replace.hpp>

namespace core {

std::string FormatInsertValue(std::string_view text, std::string_view paramName, std::string_view paramValue) {
    if (text.empty()) {
        Logger::LogWarning("Text is empty!");
        return {};
    }
    return boost::replace_all_copy(std::string(text), "{" + std::string(paramName) + "}", paramValue);
}

} // namespace core
