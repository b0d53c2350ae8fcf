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

/// Asks a server for a match and takes part in it, led by a bot's mind and without a window. Tells the same as a match
/// that is played here, with the server's result. Throws when there is no match, or no way back into it.
void RunOnline(const OnlineSettings& settings, const PrintLine& print);

} // namespace app
