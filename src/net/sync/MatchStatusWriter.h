#pragma once

#include "match/MatchStatus.h"

#include <array>

namespace net {

/// Writes the status of a match as text. Each text only contains the changes since the previous one. The match's state
/// and time are sent separately.
class MatchStatusWriter final {
public:
    /// Returns the changes, or an empty string if there are none. The first text contains everything.
    std::string Changes(const match::MatchStatus& matchStatus);

private:
    std::array<std::string, 6> _sent;
};

/// Applies a text from MatchStatusWriter. Values missing in the text don't change. Throws if the text is invalid, and
/// then changes nothing.
void ApplyMatchStatus(match::MatchStatus& matchStatus, const std::string& text);

} // namespace net
