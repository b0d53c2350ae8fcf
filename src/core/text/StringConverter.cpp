/*
 * Trims blanks and compares text without regard to case, in the classic locale so that the user's
 * settings have no influence.
 */
#include "core/text/StringConverter.h"

#include <boost/algorithm/string/predicate.hpp>

namespace core::detail {

std::string_view TrimBlanks(std::string_view text) {
    constexpr std::string_view Blanks = " \t\r\n";
    const size_t first = text.find_first_not_of(Blanks);
    // Text of blanks only must be caught here, since substr throws for npos.
    return first == text.npos ? std::string_view() : text.substr(first, text.find_last_not_of(Blanks) - first + 1);
}

bool EqualIgnoringCase(std::string_view a, std::string_view b) {
    return boost::iequals(a, b, std::locale::classic());
}

} // namespace core::detail
