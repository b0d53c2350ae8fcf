#pragma once

#include "app/HeadlessGame.h"
#include "net/session/MatchSearch.h"

namespace app {

struct OnlineSettings {
    net::MatchRequest request;
    float seconds = 0; // after which the player leaves; 0 plays to the end
    bool printsTally = false;
    game::ReplaysSettings replays; // whether the match is recorded
};

/// Requests a match from a server and takes part in it without a window. A bot AI controls the player. Prints the same
/// lines as for a local match, with the server's result. Throws if there is no match, or if it can't reconnect to it.
void RunOnline(const OnlineSettings& settings, const PrintLine& print);

} // namespace app
