#pragma once

#include "net/transport/Host.h"

#include <mutex>
#include <poll.h>
#include <thread>
#include <variant>
#include <vector>

namespace net {

// What the thread is asked to do.

struct OpenOrder {
    std::unique_ptr<Host> host;
};
struct ConnectOrder {
    std::shared_ptr<Endpoint> endpoint;
    std::string address;
    std::optional<uint32_t> number; // nothing when nobody knows the address
    uint16_t port = 0;
};
struct SendOrder {
    std::shared_ptr<Connection> connection;
    Packet data;
    EDelivery delivery;
};
struct DisconnectOrder {
    std::shared_ptr<Connection> connection;
    std::string farewell;
};
struct CloseOrder {
    std::shared_ptr<Endpoint> endpoint;
    std::string farewell;
};
using Order = std::variant<OpenOrder, ConnectOrder, SendOrder, DisconnectOrder, CloseOrder>;

/// Serves all sockets. Nobody else touches them.
class NetworkThread final {
public:
    explicit NetworkThread(int restMilliseconds);
    ~NetworkThread();

    /// Has an order done, from any thread, and at once. After the end, orders are dropped.
    void Do(Order order);
    /// Says whether anybody gathers orders: the thread isn't woken for each then.
    void SetBatching(bool isBatching);
    void End();

private:
    using Clock = std::chrono::steady_clock;

    void Run();
    bool TakeOrders();
    void Wait();

    void Execute(OpenOrder& order);
    void Execute(ConnectOrder& order);
    void Execute(SendOrder& order);
    void Execute(DisconnectOrder& order);
    void Execute(CloseOrder& order);
    Host* Find(const std::shared_ptr<Endpoint>& endpoint) const;

    int _restMilliseconds;
    int _wake; // readable when there are orders
    std::vector<std::unique_ptr<Host>> _hosts;
    std::vector<Order> _taken;
    std::vector<pollfd> _sockets; // the sockets that it waits for
    std::mutex _mutex;            // guards what follows
    std::vector<Order> _asked;
    bool _isBatching = false;
    std::optional<Clock::time_point> _end; // when it waits for no farewell any more
    std::thread _thread;
};

} // namespace net
