/*
 * Converts between UTF-8 bytes and code points, one character at a time; the position passed to
 * NextCodePoint must lie inside the text.
 */
#include "core/text/Utf8.h"

#include <cstdint>

namespace core {

char32_t NextCodePoint(std::string_view text, size_t& position) {
    const auto first = static_cast<uint8_t>(text[position++]);
    const int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : first >= 0xC0 ? 1 : 0;
    char32_t codePoint = more ? first & (0x3F >> more) : first;
    // Stops at the end or at a byte that doesn't continue the character, so a truncated sequence
    // doesn't swallow the next character.
    for (int i = 0; i < more && position < text.size() && (text[position] & 0xC0) == 0x80; ++i) {
        codePoint = codePoint << 6 | (text[position++] & 0x3F);
    }
    return codePoint;
}

std::string ToUtf8(char32_t codePoint) {
    if (codePoint < 0x80) {
        return {static_cast<char>(codePoint)};
    }
    std::string bytes;
    const int more = codePoint < 0x800 ? 1 : codePoint < 0x10000 ? 2 : 3;
    // For 0xE9 this gives 0xC0 | 3 = 0xC3; the cast drops the higher bits.
    bytes += static_cast<char>(0xFF00 >> (more + 1) | codePoint >> 6 * more);
    for (int i = more - 1; i >= 0; --i) {
        bytes += static_cast<char>(0x80 | (codePoint >> 6 * i & 0x3F));
    }
    return bytes;
}

} // namespace core
