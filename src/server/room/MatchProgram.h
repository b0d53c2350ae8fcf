#pragma once

#include <cstdint>
#include <string>

namespace server {

/// Lets `fracas-server` play one match for the host that has started it.
constexpr const char* MatchOption = "--one-match";

/// What the host wants, as its first line says it.
struct MatchOrder {
    int32_t room = 0;
    int32_t port = 0;
    int32_t people = 0;
    int32_t mode = 0;
    int32_t subMode = 0;
    int32_t scene = 0;
    bool isForTesters = false;

    std::string ToText() const;
    /// Reads an order. What can't be played is an error.
    static MatchOrder Read(const std::string& text);
};

/// Plays until the match is over, the host is gone, or the program is asked to end.
void RunMatch();

} // namespace server
