#include "core/text/Utf8.h"

#include <cstdint>

namespace core {

char32_t NextCodePoint(std::string_view text, size_t& place) {
    const auto first = static_cast<uint8_t>(text[place++]);
    const int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : first >= 0xC0 ? 1 : 0;
    char32_t letter = more ? first & (0x3F >> more) : first;
    for (int i = 0; i < more && place < text.size() && (text[place] & 0xC0) == 0x80; ++i) {
        letter = letter << 6 | (text[place++] & 0x3F);
    }
    return letter;
}

std::string ToUtf8(char32_t letter) {
    if (letter < 0x80) {
        return {static_cast<char>(letter)};
    }
    std::string bytes;
    const int more = letter < 0x800 ? 1 : letter < 0x10000 ? 2 : 3;
    bytes += static_cast<char>(0xFF00 >> (more + 1) | letter >> 6 * more);
    for (int i = more - 1; i >= 0; --i) {
        bytes += static_cast<char>(0x80 | (letter >> 6 * i & 0x3F));
    }
    return bytes;
}

} // namespace core
