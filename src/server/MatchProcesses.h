#pragma once

#include "server/GameHost.h"
#include "server/ProcessPipe.h"

#include <sys/types.h>

namespace server {

/// Runs each of a host's matches in its own process, so that matches share no state (such as random numbers) and a
/// crash ends only one of them. All processes end with the host.
class MatchProcesses final {
public:
    MatchProcesses(GameHost& host, const GameHostSettings& settings);
    ~MatchProcesses();
    MatchProcesses(const MatchProcesses&) = delete;

    /// Handles messages from the match processes, and cleans up after those that have ended.
    void Update(float deltaSeconds);

private:
    struct Match {
        int32_t room;
        int32_t port;
        pid_t process;
        std::unique_ptr<ProcessPipe> pipe;
        bool isOpen = false; // accepts players
    };

    void Start(int32_t room, const net::CreateMatchRequestDtoS2S& request);
    /// Returns the next free port after the last one used, or 0 for any port if no first port is set. Returns nullopt
    /// while other programs and matches, including finished ones, occupy all ports.
    std::optional<int32_t> FreePort() const;
    void Fail(int32_t room, const std::string& reason);
    /// Accepts no new matches for a moment. Called when a match couldn't be started, because the next attempt would
    /// probably fail too.
    void PauseStarts();
    void HandleMessage(Match& match, const std::string& text);

    GameHost& _host;
    int32_t _firstPort;
    int32_t _ports;
    bool _areForTesters;
    int32_t _lastPort = -1;  // offset from the first port
    float _pauseSeconds = 0; // until another match may be started
    std::vector<Match> _matches;
    core::Lifetime _lifetime;
};

} // namespace server
