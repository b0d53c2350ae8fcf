#pragma once

#include <string>
#include <string_view>

namespace core {

/// The letter at the place of a UTF-8 text; the place moves behind it. A broken byte counts as a letter.
char32_t NextCodePoint(std::string_view text, size_t& place);
std::string ToUtf8(char32_t letter);

} // namespace core
