#pragma once

#include <string>
#include <string_view>

namespace core {

/// Returns the character at this position in a UTF-8 string, and moves the position past it. An invalid byte counts as
/// a character.
char32_t NextCodePoint(std::string_view text, size_t& position);
std::string ToUtf8(char32_t codePoint);

} // namespace core
