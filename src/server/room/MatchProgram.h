#pragma once

#include <cstdint>
#include <string>

namespace server {

/// The option that makes `fracas-server` run a single match for the host that started it.
constexpr const char* MatchOption = "--one-match";

/// A host's request for a match: the first line it writes to the match process.
struct MatchOrder {
    int32_t room = 0;
    int32_t port = 0;
    int32_t people = 0;
    int32_t mode = 0;
    int32_t subMode = 0;
    int32_t scene = 0;
    bool isForTesters = false;

    std::string ToText() const;
    /// Parses a request; throws if the match can't be played.
    static MatchOrder Read(const std::string& text);
};

/// Runs the match until its room closes, the host ends it, or the program is asked to stop.
void RunMatch();

} // namespace server
