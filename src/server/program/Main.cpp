#include "bots/MatchDataCheck.h"
#include "core/config/ConsoleConfigReader.h"
#include "core/config/DataCheck.h"
#include "core/config/DataFolder.h"
#include "core/logging/EngineLogger.h"
#include "core/runtime/ShutdownSignals.h"
#include "core/text/CommandLine.h"
#include "game/online/NetworkHelper.h"
#include "server/HostKey.h"
#include "server/MatchMaking.h"
#include "server/MatchProcesses.h"
#include "server/ThrottledLogger.h"
#include "server/room/MatchProgram.h"
#include "storage/StoredSettings.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <thread>

namespace {

const game::NetworkSettings Defaults;

struct Arguments {
    int32_t port = Defaults.ServerPort;
    server::MatchMakingSettings queue;
    server::HostsSettings hosts{.port = Defaults.ServerPort + 2};
    bool isHost = false;
    bool isOneMatch = false;
    server::GameHostSettings host{.port = Defaults.ServerPort + 99, .keyFile = storage::UserFile("hosts.key")};
    uint32_t protocol = net::ProtocolVersion;
};

// clang-format off
constexpr core::Option<Arguments> Options[] = {
    {"--port",          "N",    "UDP port for players (default: 3001; 0: any free port)",
        [](Arguments& arguments, std::string_view value) { arguments.port = core::ReadPort(value); }},
    {"--players",       "N",    "players per match (default: 10)",
        [](Arguments& arguments, std::string_view value) { arguments.queue.matchSize = static_cast<size_t>(core::ReadCount(value)); }},
    {"--wait",          "N",    "seconds to wait before starting with fewer players (default: 10)",
        [](Arguments& arguments, std::string_view value) { arguments.queue.waitSeconds = static_cast<float>(core::ReadCount(value)); }},
    {"--hosts-at",      "NAME", "address where other hosts register; 0.0.0.0 accepts other machines, and all hosts then need a copy of ~/.local/share/fracas/hosts.key (default: 127.0.0.1)",
        [](Arguments& arguments, std::string_view value) { arguments.hosts.address = value; }},
    {"--hosts-port",    "N",    "port where other hosts register (default: 3003; 0: any free port)",
        [](Arguments& arguments, std::string_view value) { arguments.hosts.port = core::ReadPort(value); }},
    {"--host",          "",     "only host matches, for the queue on another server",
        [](Arguments& arguments, std::string_view) { arguments.isHost = true; }},
    {"--queue",         "NAME", "address of that server (default: 127.0.0.1; needs --host)",
        [](Arguments& arguments, std::string_view value) { arguments.host.queueAddress = core::ReadHostName(value); }},
    {"--match-host",    "NAME", "public address of this server's matches (default: the address the queue sees, or if that is 127.0.0.1, the queue's own)",
        [](Arguments& arguments, std::string_view value) { arguments.host.address = core::ReadHostName(value); }},
    {"--match-port",    "N",    "first port for matches; each match takes the next free one (default: 3100; 0: any free ports)",
        [](Arguments& arguments, std::string_view value) { arguments.host.port = core::ReadPort(value); }},
    {"--matches",       "N",    "maximum number of matches at once (default: 20; 0: only run the queue)",
        [](Arguments& arguments, std::string_view value) { arguments.host.maxMatches = static_cast<size_t>(core::ReadInteger(value, 0)); }},
    {"--protocol",      "N",    "use another protocol version, to test how clients react",
        [](Arguments& arguments, std::string_view value) { arguments.protocol = core::ReadUnsigned(value); }},
#ifdef FRACAS_DEBUGGING
    {"--debug",         "",     "let players who run `fracas --debug` change matches",
        [](Arguments& arguments, std::string_view) { arguments.host.isForTesters = true; }},
#endif
    {server::MatchOption, "",   "host a single match (internal use)",
        [](Arguments& arguments, std::string_view) { arguments.isOneMatch = true; }},
};
// clang-format on

server::MatchCatalogue ReadCatalogue() {
    const core::ConsoleConfigReader records(core::DataPath("Configs"));
    return server::OnlineMatches(records.GetData<game::SceneInfoDatabaseAssets>());
}

void CheckData() {
    const core::ConsoleConfigReader records(core::DataPath("Configs"));
    core::DataCheck check(records);
    bots::CheckMatchData(check);
    check.Report();
}

template <class F>
void RunFrames(core::Scheduler& scheduler, F update) {
    constexpr std::chrono::milliseconds Frame(5);
    for (auto last = std::chrono::steady_clock::now(); !core::IsShutdownRequested();
         std::this_thread::sleep_for(Frame)) {
        const auto now = std::chrono::steady_clock::now();
        const float seconds = std::chrono::duration<float>(now - std::exchange(last, now)).count();
        scheduler.Advance(seconds);
        update(seconds);
    }
}

/// Runs matches for the queue that this host registers with.
class Matches final {
public:
    Matches(net::Transport& transport, const server::GameHostSettings& settings)
        : _host(transport, settings), _processes(_host, settings) {}

    void Update(float deltaSeconds) { _processes.Update(deltaSeconds); }

private:
    server::GameHost _host;
    server::MatchProcesses _processes;
};

void RunHost(const Arguments& arguments) {
    if (arguments.hosts.port == 0) {
        throw core::ArgumentError("--host needs a --hosts-port other than 0");
    }
    core::Scheduler scheduler;
    net::Transport transport(scheduler);
    server::GameHostSettings settings = arguments.host;
    settings.queuePort = arguments.hosts.port;
    Matches matches(transport, settings);
    RunFrames(scheduler, [&](float seconds) { matches.Update(seconds); });
}

void RunQueue(const Arguments& arguments) {
    constexpr size_t MaxPlayers = 1000;
    constexpr size_t MaxConnectionsPerAddress = 150; // a third of them reserved for players in the queue
    constexpr size_t MaxUnprotectedPerAddress = 15;
    constexpr size_t MaxMessageSize = 4 * 1024; // clients in the queue only send short messages
    constexpr size_t MaxPendingBytes = 64 * 1024;

    core::Scheduler scheduler;
    net::Transport transport(scheduler);
    net::Server server(transport,
                       {.application = Defaults.MatchMakingApplication,
                        .port = arguments.port,
                        .maxConnections = MaxPlayers,
                        .maxConnectionsPerAddress = MaxConnectionsPerAddress,
                        .maxUnprotectedPerAddress = MaxUnprotectedPerAddress,
                        .maxMessageSize = MaxMessageSize,
                        .maxPendingBytes = MaxPendingBytes},
                       arguments.protocol);
    server::HostsSettings hostsSettings = arguments.hosts;
    if (!arguments.hosts.address.starts_with("127.")) {
        hostsSettings.key = server::ReadOrCreateHostKey(arguments.host.keyFile);
        core::Logger::Log(core::Format("Other hosts need a copy of {0}", arguments.host.keyFile.string()),
                          core::LogLevel::Info);
    }
    server::Hosts hosts(transport, hostsSettings);
    server::MatchMaking queue(server, hosts, ReadCatalogue(), arguments.queue);
    server::GameHostSettings own = arguments.host;
    own.queueAddress = arguments.hosts.address == "0.0.0.0" ? "127.0.0.1" : arguments.hosts.address;
    if (own.address.empty()) {
        own.address = "127.0.0.1"; // the queue's machine, whatever address the queue sees
    }
    own.queuePort = hosts.Port();
    Matches matches(transport, own);
    core::Logger::Log(core::Format("Waiting for hosts on port {0}", hosts.Port()), core::LogLevel::Info);
    core::Logger::Log(core::Format("Waiting for players on port {0}", server.Port()), core::LogLevel::Info);
    RunFrames(scheduler, [&](float seconds) {
        queue.Update(seconds);
        matches.Update(seconds);
    });
    server.Disconnect("The server is shutting down");
}

void Run(const Arguments& arguments) {
    std::setvbuf(stdout, nullptr, _IOLBF, 0); // flush each line, for programs that read the output through a pipe
    core::Logger::SetLevel(core::LogLevel::Info);
    core::Logger::SetLogger(
        std::make_shared<server::ThrottledLogger>(std::make_shared<core::EngineLogger>(core::WriteToTerminal)));
    core::HandleShutdownSignals();
    if (arguments.isOneMatch) {
        return server::RunMatch();
    }
    if (!arguments.isHost && arguments.host.queueAddress != server::GameHostSettings().queueAddress) {
        throw core::ArgumentError("--queue needs --host");
    }
    CheckData();
    arguments.isHost ? RunHost(arguments) : RunQueue(arguments);
    core::ReraiseShutdownSignal();
}

} // namespace

int main(int count, char** texts) {
    return core::RunProgram("fracas-server", "Groups players into matches, and runs the matches.", Options,
                            {texts + 1, texts + count}, Run);
}
