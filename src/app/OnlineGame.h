#pragma once

#include "app/HeadlessGame.h"
#include "net/session/MatchSearch.h"

namespace app {

struct OnlineSettings {
    net::MatchRequest request;
    float seconds = 0; // time after which the player leaves the match; 0 plays to the end
    bool printsTally = false;
    game::ReplaysSettings replays; // whether and how the match is recorded
};

/// Requests a match from a server and takes part in it without a window. A bot AI controls the player. Prints events as
/// they happen, and finally the server's result. Throws if no match is found, or if a lost connection can't be
/// restored.
void RunOnline(const OnlineSettings& settings, const PrintLine& print);

} // namespace app
