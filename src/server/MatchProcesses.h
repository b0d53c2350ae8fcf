#pragma once

#include "server/GameHost.h"
#include "server/ProcessPipe.h"

#include <sys/types.h>

namespace server {

/// Plays a host's matches, each in a process of its own: what belongs to one, as its random numbers, belongs to no
/// other, and a crash ends one alone. They end with the host.
class MatchProcesses final {
public:
    MatchProcesses(GameHost& host, const GameHostSettings& settings);
    ~MatchProcesses();
    MatchProcesses(const MatchProcesses&) = delete;

    /// Hears what the matches say.
    void Update(float deltaSeconds);

private:
    struct Match {
        int32_t room;
        int32_t port;
        pid_t process;
        std::unique_ptr<ProcessPipe> pipe;
        bool isOpen = false; // players can come
    };

    void Start(int32_t room, const net::CreateMatchRequestDtoS2S& wanted);
    /// The next free port after the last one that was taken; none while other programs, or matches that are over, have
    /// all of them.
    std::optional<int32_t> FreePort() const;
    void Fail(int32_t room, const std::string& reason);
    /// Waits a while: what has failed would fail again at once.
    void Rest();
    void Hear(Match& match, const std::string& text);

    GameHost& _host;
    int32_t _firstPort;
    int32_t _ports;
    bool _areForTesters;
    int32_t _lastPort = -1;   // counted from the first
    float _secondsToRest = 0; // before another match is tried
    std::vector<Match> _matches;
    core::Lifetime _lifetime;
};

} // namespace server
