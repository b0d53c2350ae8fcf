#pragma once

#include "core/runtime/Scheduler.h"
#include "net/transport/Connection.h"

#include <chrono>
#include <deque>
#include <map>
#include <mutex>
#include <optional>

namespace net {

/// The thread that all lines of this program share. It needs to live as long as anybody calls or listens.
class Transport final {
public:
    /// The rest is between two looks at what has arrived, for who takes it all at once anyway: each waking
    /// takes longer than what there is to do.
    explicit Transport(core::Scheduler& scheduler, int restMilliseconds = 0);
    /// Gives the last farewells a moment to leave.
    ~Transport();

    /// Lets all leave together that is sent meanwhile.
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
    std::string application;     // who bears another name is refused
    std::optional<int32_t> port; // to listen at, 0 for any that is free; without one it only calls
    std::string address;         // of this machine, to listen at; empty for all
    size_t maxConnections = 1;
    size_t maxConnectionsPerAddress = 1;
    size_t mostStrangersPerAddress = SIZE_MAX; // callers that nobody keeps for longer than a second
    size_t longestMessage = 256 * 1024;
    size_t mostWaitingBytes = 1024 * 1024; // of memory, on each way of a line: what nobody has taken yet
    float timeoutSeconds = 3;              // of silence, and for an answer to a call, which is repeated meanwhile
    float pingSeconds = 1;
};

/// What a socket's datagrams have carried.
struct Traffic {
    uint64_t sentBytes = 0;
    uint64_t receivedBytes = 0;
    uint64_t sentDatagrams = 0;
    uint64_t receivedDatagrams = 0;
};

/// What has happened on a line.
struct ConnectionEvent {
    enum class EKind { Connected, Disconnected, Data, PingChanged };

    EKind kind;
    std::shared_ptr<Connection> connection; // null when a call was never answered
    std::string reason;                     // why it has ended
    Packet data;
    std::chrono::steady_clock::time_point due; // not handled before
};

class IConnectionListener {
public:
    virtual ~IConnectionListener() = default;
    virtual void OnConnectionEvent(const ConnectionEvent& event) = 0;
};

/// A socket of this program. What happens on its lines is told on the main thread, of each caller a message each
/// millisecond at most; what isn't due yet waits for a later frame. The listener may forget the endpoint in any of
/// these calls.
class Endpoint final : public std::enable_shared_from_this<Endpoint> {
public:
    /// A port that can't be had is an error.
    static std::shared_ptr<Endpoint> Open(Transport& transport, const EndpointSettings& settings,
                                          IConnectionListener& listener);

    Endpoint(Transport& transport, const EndpointSettings& settings, IConnectionListener& listener)
        : _scheduler(transport.Scheduler()), _thread(transport.Thread()), _settings(settings), _listener(&listener) {}

    const EndpointSettings& Settings() const { return _settings; }
    int32_t Port() const { return _port; }
    Traffic GetTraffic() const { return {_sentBytes, _receivedBytes, _sentDatagrams, _receivedDatagrams}; }
    const std::shared_ptr<NetworkThread>& Thread() const { return _thread; }

    void Connect(const std::string& address, int32_t port);
    /// Ends all lines, and then the socket.
    void Close(const std::string& farewell);
    /// Tells nothing any more.
    void Forget();
    bool IsForgotten() const { return !_listener; }

    /// Tells of an event, from any thread.
    void Post(ConnectionEvent event);

private:
    friend class Host;

    void Receive();
    std::optional<ConnectionEvent> TakeDue(std::chrono::steady_clock::time_point now);
    void CallInNextFrame();
    void CallForTheRest();

    core::Scheduler& _scheduler;
    std::shared_ptr<NetworkThread> _thread;
    EndpointSettings _settings;
    int32_t _port = 0;                    // at which it listens
    IConnectionListener* _listener;       // the main thread's
    std::atomic<uint64_t> _sentBytes = 0; // the network thread's counts
    std::atomic<uint64_t> _receivedBytes = 0;
    std::atomic<uint64_t> _sentDatagrams = 0;
    std::atomic<uint64_t> _receivedDatagrams = 0;
    std::mutex _mutex;                                                // guards what follows
    std::map<const Connection*, std::deque<ConnectionEvent>> _events; // events that wait, by their line
    std::deque<const Connection*> _turns;                             // the lines that have some
    std::deque<const Connection*> _resting;                           // those of them with nothing due in this frame
    bool _isCalled = false;                                           // in the next frame
};

} // namespace net
