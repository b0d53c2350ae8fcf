#pragma once

#include "match/MatchStatus.h"

#include <array>

namespace net {

/// Writes what a match stands at as text, each time only what has changed. State and time travel by themselves.
class MatchStatusWriter final {
public:
    /// Writes what has changed; empty when nothing has. The first text tells all.
    std::string Changes(const match::MatchStatus& matchStatus);

private:
    std::array<std::string, 6> _sent;
};

/// What the text doesn't name stays as it is. Other text is an error, and changes nothing.
void ApplyMatchStatus(match::MatchStatus& matchStatus, const std::string& text);

} // namespace net
