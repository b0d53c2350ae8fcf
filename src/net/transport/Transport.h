#pragma once

#include "core/runtime/Scheduler.h"
#include "net/transport/Connection.h"

#include <chrono>
#include <deque>
#include <map>
#include <mutex>
#include <optional>

namespace net {

/// The network thread that all connections of this program share. It must outlive all clients and servers.
class Transport final {
public:
    /// If `pollMilliseconds` isn't 0, the thread checks for received data at this interval instead of waking up for
    /// each datagram. This saves CPU time in programs that handle all data at once anyway.
    explicit Transport(core::Scheduler& scheduler, int pollMilliseconds = 0);
    /// Waits briefly until the other ends know why their connections are closed.
    ~Transport();

    /// Collects all messages that are sent during its lifetime, and sends them together.
    class SendBatch final {
    public:
        explicit SendBatch(const Transport& transport);
        ~SendBatch();
        SendBatch(const SendBatch&) = delete;

    private:
        NetworkThread& _thread;
    };

    core::Scheduler& Scheduler() const { return _scheduler; }
    const std::shared_ptr<NetworkThread>& Thread() const { return _thread; }

private:
    core::Scheduler& _scheduler;
    std::shared_ptr<NetworkThread> _thread;
};

struct EndpointSettings {
    std::string application;     // connections from other applications are refused
    std::optional<int32_t> port; // port to listen on, 0 for any free one; nullopt to only connect to others
    std::string address;         // address of this machine to listen on; empty for all
    size_t maxConnections = 1;
    size_t maxConnectionsPerAddress = maxConnections;
    // The maximum number of connections per address that aren't protected by Connection::Protect. During a connection's
    // first second, a higher limit applies.
    size_t maxUnprotectedPerAddress = SIZE_MAX;
    size_t maxMessageSize = 256 * 1024;
    // Memory per connection and direction for messages that are still waiting to be handled here, or acknowledged by
    // the other side.
    size_t maxPendingBytes = 1024 * 1024;
    float timeoutSeconds = 3; // how long the other end may be silent, or leave a connection request unanswered
    float pingSeconds = 1;
};

/// The traffic of a socket.
struct Traffic {
    uint64_t sentBytes = 0;
    uint64_t receivedBytes = 0;
    uint64_t sentDatagrams = 0;
    uint64_t receivedDatagrams = 0;
};

/// An event on a connection.
struct ConnectionEvent {
    enum class EKind { Connected, Disconnected, Data, PingChanged };

    EKind kind;
    std::shared_ptr<Connection> connection; // null if the connection was never established
    std::string reason;                     // why the connection has ended
    Packet data;
    std::chrono::steady_clock::time_point due; // earliest time to handle the event
};

class IConnectionListener {
public:
    virtual ~IConnectionListener() = default;
    virtual void OnConnectionEvent(const ConnectionEvent& event) = 0;
};

/// A socket of this program. Its events are reported on the main thread. Of each client's messages, at most one per
/// millisecond becomes due, and those that aren't due yet wait for a later frame. The listener may call StopReporting
/// in any of its callbacks.
class Endpoint final : public std::enable_shared_from_this<Endpoint> {
public:
    /// Throws if the port isn't available.
    static std::shared_ptr<Endpoint> Open(Transport& transport, const EndpointSettings& settings,
                                          IConnectionListener& listener);

    Endpoint(Transport& transport, const EndpointSettings& settings, IConnectionListener& listener)
        : _scheduler(transport.Scheduler()), _thread(transport.Thread()), _settings(settings), _listener(&listener) {}

    const EndpointSettings& Settings() const { return _settings; }
    int32_t Port() const { return _port; }
    Traffic GetTraffic() const { return {_sentBytes, _receivedBytes, _sentDatagrams, _receivedDatagrams}; }
    const std::shared_ptr<NetworkThread>& Thread() const { return _thread; }

    void Connect(const std::string& address, int32_t port);
    /// Closes all connections, and then the socket.
    void Close(const std::string& reason);
    /// Discards all waiting events and stops reporting new ones, so that the listener can be destroyed.
    void StopReporting();
    bool HasStoppedReporting() const { return !_listener; }

    /// Reports an event. Can be called from any thread.
    void Post(ConnectionEvent event);

private:
    friend class Host;

    void Receive();
    std::optional<ConnectionEvent> TakeDue(std::chrono::steady_clock::time_point now);
    void ScheduleReceive();
    void ScheduleDelayed();

    core::Scheduler& _scheduler;
    std::shared_ptr<NetworkThread> _thread;
    EndpointSettings _settings;
    int32_t _port = 0;                    // local port
    IConnectionListener* _listener;       // only used on the main thread
    std::atomic<uint64_t> _sentBytes = 0; // counted by the network thread
    std::atomic<uint64_t> _receivedBytes = 0;
    std::atomic<uint64_t> _sentDatagrams = 0;
    std::atomic<uint64_t> _receivedDatagrams = 0;
    std::mutex _mutex;                                                // guards the following members
    std::map<const Connection*, std::deque<ConnectionEvent>> _events; // waiting events, by connection
    std::deque<const Connection*> _ready;                             // connections with waiting events
    std::deque<const Connection*> _delayed; // connections whose events aren't due in this frame
    bool _isScheduled = false;              // whether Receive is scheduled for the next frame
};

} // namespace net
