#pragma once

#include "match/MatchStatus.h"

#include <array>

namespace net {

/// Writes the status of a match as text, but only what has changed since the previous call. The match's state and time
/// are sent separately.
class MatchStatusWriter final {
public:
    /// Returns the changes, or an empty string if there are none. The first call returns everything.
    std::string Changes(const match::MatchStatus& matchStatus);

private:
    std::array<std::string, 6> _sent;
};

/// Applies the output of MatchStatusWriter. Values that it doesn't contain stay the same. If the text is invalid,
/// throws without changing anything.
void ApplyMatchStatus(match::MatchStatus& matchStatus, const std::string& text);

} // namespace net
