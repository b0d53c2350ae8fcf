/*
 * Runs matches as separate processes and passes messages between them and the host. Start picks a
 * port, launches this same executable with one end of a socket pair and writes the match's order
 * into the other; later messages are single lines of text. Update has to be called regularly,
 * because it reads those lines, notices closed pipes and ends the pause after a failed start.
 */
#include "server/MatchProcesses.h"

#include "core/logging/Logger.h"
#include "server/room/MatchProgram.h"

#include <cerrno>
#include <csignal>
#include <cstring>
#include <netinet/in.h>
#include <spawn.h>
#include <sstream>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

namespace server {

// A match that is over keeps its process and port while the host can already start another, hence
// two ports per allowed match: 4 matches from port 7000 use 7000 to 7007.
MatchProcesses::MatchProcesses(GameHost& host, const GameHostSettings& settings)
    : _host(host),
      _firstPort(settings.port),
      _ports(static_cast<int32_t>(settings.maxMatches) * 2),
      _areForTesters(settings.isForTesters) {
    _host.MatchRequested.Subscribe(_lifetime, [this](int32_t room, const auto& request) { Start(room, request); });
    // A request for a room without a match process is dropped here. Otherwise the answer arrives
    // later, as "welcome" or "full" in HandleMessage.
    _host.JoinRequested.Subscribe(_lifetime, [this](int32_t room, const std::string& players) {
        const auto match = std::ranges::find(_matches, room, &Match::room);
        if (match != _matches.end()) {
            match->pipe->Write("add " + players);
        }
    });
}

MatchProcesses::~MatchProcesses() {
    // All processes are told to end before the first wait, so that they shut down side by side and
    // not one after another.
    for (const Match& match : _matches) {
        match.pipe->Write("end");
    }
    for (const Match& match : _matches) {
        waitpid(match.process, nullptr, 0);
    }
}

static bool IsFree(int32_t port) {
    const sockaddr_in address{.sin_family = AF_INET, .sin_port = htons(static_cast<uint16_t>(port))};
    const int trying = socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC, 0);
    // Ports above 65535 are refused before bind, because the cast wraps them: 65536 would become
    // 0, which stands for any free port. Closing the socket leaves the port to the match process.
    const bool isFree =
        port <= UINT16_MAX && bind(trying, reinterpret_cast<const sockaddr*>(&address), sizeof(address)) == 0;
    close(trying);
    return isFree;
}

/// Tries the most recently used port last, because players of its old match may still be trying to connect to it.
std::optional<int32_t> MatchProcesses::FreePort() const {
    if (_firstPort == 0) {
        return 0;
    }
    // With 4 ports and offset 1 used last, this tries offsets 2, 3, 0 and 1. The initial -1 makes
    // the first search begin at offset 0.
    for (int32_t step = 1; step <= _ports; ++step) {
        const int32_t port = _firstPort + (_lastPort + step) % _ports;
        if (std::ranges::find(_matches, port, &Match::port) == _matches.end() && IsFree(port)) {
            return port;
        }
    }
    return {};
}

void MatchProcesses::Fail(int32_t room, const std::string& reason) {
    core::Logger::LogError(reason);
    PauseStarts();
    _host.End(room);
}

void MatchProcesses::PauseStarts() {
    _pauseSeconds = 1;
    _host.SetReady(false);
}

void MatchProcesses::Start(int32_t room, const net::CreateMatchRequestDtoS2S& request) {
    const std::optional<int32_t> port = FreePort();
    if (!port) {
        return Fail(
            room, core::Format(
                      "Cannot start a match: all ports from {0} to {1} are in use. Matches will start once one is free",
                      _firstPort, _firstPort + _ports - 1));
    }
    // Stored before the steps that can fail, so the next attempt tries another port first.
    _lastPort = *port - _firstPort;
    int ends[2];
    if (socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends) != 0) {
        return Fail(room, core::Format("Cannot create a pipe to a match process: {0}", std::strerror(errno)));
    }
    auto pipe = std::make_unique<ProcessPipe>(ends[0]);
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_adddup2(&actions, ends[1], ProcessPipe::MatchDescriptor);
    std::string name = "fracas-server";
    std::string option = MatchOption;
    char* const arguments[] = {name.data(), option.data(), nullptr};
    pid_t process = 0;
    const int error = posix_spawn(&process, "/proc/self/exe", &actions, nullptr, arguments, environ);
    posix_spawn_file_actions_destroy(&actions);
    // The host must not keep this end open, or Read would never see the pipe close when the
    // process exits.
    close(ends[1]);
    if (error != 0) {
        return Fail(room, core::Format("Cannot start a match process: {0}", std::strerror(error)));
    }
    pipe->Write(MatchOrder{.room = room,
                           .port = *port,
                           .people = request.Size,
                           .mode = static_cast<int32_t>(request.RoomMode),
                           .subMode = static_cast<int32_t>(request.SubMode),
                           .scene = request.Scene,
                           .isForTesters = _areForTesters}
                    .ToText());
    _matches.push_back({room, *port, process, std::move(pipe)});
}

void MatchProcesses::Update(float deltaSeconds) {
    if (_pauseSeconds > 0 && (_pauseSeconds -= deltaSeconds) <= 0) {
        FreePort() ? _host.SetReady(true) : PauseStarts();
    }
    for (size_t i = 0; i < _matches.size();) {
        // Reading comes before the IsOpen check, so that the last lines of a process that has
        // exited are still handled.
        while (const auto text = _matches[i].pipe->Read()) {
            HandleMessage(_matches[i], *text);
        }
        if (_matches[i].pipe->IsOpen()) {
            ++i;
            continue;
        }
        const Match match = std::move(_matches[i]);
        _matches.erase(_matches.begin() + static_cast<std::ptrdiff_t>(i));
        int status = 0;
        kill(match.process, SIGKILL); // a process that has closed its pipe has nothing left to do
        waitpid(match.process, &status, 0);
        // A process that had already died keeps its own status despite the kill above, so a crash
        // can be told from that kill.
        if (WIFSIGNALED(status) && WTERMSIG(status) != SIGKILL) {
            core::Logger::LogError("The match on port {0} crashed: {1}", match.port, strsignal(WTERMSIG(status)));
        }
        if (!match.isOpen) {
            PauseStarts();
        }
        _host.End(match.room);
    }
}

void MatchProcesses::HandleMessage(Match& match, const std::string& text) {
    std::istringstream words(text);
    std::string word;
    words >> word;
    if (word == "open") {
        int32_t port = 0;
        words >> port;
        match.isOpen = true;
        // The reported port is passed on because match.port is 0 when no first port is set.
        _host.Open(match.room, port);
    } else if (word == "welcome" || word == "full") {
        std::string players;
        words >> players;
        _host.AnswerJoin(match.room, players, word == "welcome");
    } else if (word == "over") {
        // The match process keeps running, but only for disconnected players who return for the result. The host can
        // already start another match.
        _host.End(match.room);
    }
}

} // namespace server
