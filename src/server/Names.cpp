#include "server/Names.h"

#include "core/text/Utf8.h"

namespace server {

std::string SanitizeName(std::string_view wanted) {
    constexpr size_t MostLetters = 12;
    std::string name;
    for (size_t place = 0; place < wanted.size() && name.size() < MostLetters;) {
        const char32_t letter = core::NextCodePoint(wanted, place);
        if ((U'a' <= letter && letter <= U'z') || (U'A' <= letter && letter <= U'Z') ||
            (U'0' <= letter && letter <= U'9')) {
            name += static_cast<char>(letter);
        }
    }
    return name.empty() ? "Player" : name;
}

} // namespace server
