#pragma once

#include "net/transport/Host.h"

#include <mutex>
#include <poll.h>
#include <thread>
#include <variant>
#include <vector>

namespace net {

// Orders for the network thread.

struct OpenOrder {
    std::unique_ptr<Host> host;
};
struct ConnectOrder {
    std::shared_ptr<Endpoint> endpoint;
    std::string address;
    std::optional<uint32_t> number; // nullopt if the address is unknown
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

/// The thread that serves all sockets. No other thread uses them.
class NetworkThread final {
public:
    explicit NetworkThread(int restMilliseconds);
    ~NetworkThread();

    /// Queues an order for the network thread. Can be called from any thread. Orders given after End are dropped.
    void Do(Order order);
    /// While batching, the thread isn't woken up for each order.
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
    int _wake; // an eventfd that becomes readable when there are orders
    std::vector<std::unique_ptr<Host>> _hosts;
    std::vector<Order> _taken;
    std::vector<pollfd> _sockets; // sockets to wait for
    std::mutex _mutex;            // guards the following members
    std::vector<Order> _asked;
    bool _isBatching = false;
    // When to stop even if some farewells haven't been sent; nullopt until End is called.
    std::optional<Clock::time_point> _end;
    std::thread _thread;
};

} // namespace net
