#pragma once

#include "net/transport/Host.h"

#include <mutex>
#include <poll.h>
#include <thread>
#include <variant>
#include <vector>

namespace net {

// Commands for the network thread.

struct OpenCommand {
    std::unique_ptr<Host> host;
};
struct ConnectCommand {
    std::shared_ptr<Endpoint> endpoint;
    std::string address;
    std::optional<uint32_t> number; // the resolved IP address; nullopt if `address` can't be resolved
    uint16_t port = 0;
};
struct SendCommand {
    std::shared_ptr<Connection> connection;
    Packet data;
    EDelivery delivery;
};
struct DisconnectCommand {
    std::shared_ptr<Connection> connection;
    std::string reason;
};
struct CloseCommand {
    std::shared_ptr<Endpoint> endpoint;
    std::string reason;
};
using NetworkCommand = std::variant<OpenCommand, ConnectCommand, SendCommand, DisconnectCommand, CloseCommand>;

/// The thread that serves all sockets. No other thread uses them.
class NetworkThread final {
public:
    explicit NetworkThread(int pollMilliseconds);
    ~NetworkThread();

    /// Queues a command for the network thread. Can be called from any thread. Commands given after End are dropped.
    void Enqueue(NetworkCommand command);
    /// While batching, the thread isn't woken up for each command, but only once at the end.
    void SetBatching(bool isBatching);
    void End();

private:
    using Clock = std::chrono::steady_clock;

    void Run();
    bool TakeCommands();
    void Wait();

    void Execute(OpenCommand& command);
    void Execute(ConnectCommand& command);
    void Execute(SendCommand& command);
    void Execute(DisconnectCommand& command);
    void Execute(CloseCommand& command);
    Host* Find(const std::shared_ptr<Endpoint>& endpoint) const;

    int _pollMilliseconds;
    int _wake; // an eventfd that becomes readable when there are commands
    std::vector<std::unique_ptr<Host>> _hosts;
    std::vector<NetworkCommand> _current;
    std::vector<pollfd> _sockets; // sockets to wait for
    std::mutex _mutex;            // guards all members below except `_thread`
    std::vector<NetworkCommand> _queued;
    bool _isBatching = false;
    // When to stop even if some reasons for closing haven't been sent; nullopt until End is called.
    std::optional<Clock::time_point> _end;
    std::thread _thread;
};

} // namespace net
