/*
 * Reduces a player name to ASCII letters and digits, so that each character kept takes one byte.
 */
#include "server/Names.h"

#include "core/text/Utf8.h"

namespace server {

std::string SanitizeName(std::string_view wanted) {
    constexpr size_t MaxLength = 12;
    std::string name;
    // The limit counts only kept characters: "J. Döe 7" becomes "JDe7", and skipped characters use
    // up none of it.
    for (size_t index = 0; index < wanted.size() && name.size() < MaxLength;) {
        const char32_t codePoint = core::NextCodePoint(wanted, index);
        if ((U'a' <= codePoint && codePoint <= U'z') || (U'A' <= codePoint && codePoint <= U'Z') ||
            (U'0' <= codePoint && codePoint <= U'9')) {
            name += static_cast<char>(codePoint);
        }
    }
    return name.empty() ? "Player" : name;
}

} // namespace server
