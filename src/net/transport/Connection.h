#pragma once

#include <atomic>
#include <cstdint>
#include <memory>
#include <span>
#include <string>

struct _ENetPacket;

namespace net {

class NetworkThread;
struct Link;

/// How a message is delivered. Messages with different kinds of delivery never delay each other.
enum class EDelivery : uint8_t {
    UnreliableSequenced, // may get lost; dropped if a newer message has already arrived
    ReliableSequenced,   // always arrives, in the order of sending
    ReliableOrdered,     // arrives, in the order of sending; never waits for ReliableSequenced messages
    // Like UnreliableSequenced, for compressed messages (Compressor.h); 3 is reserved for control messages.
    PackedSequenced = 4
};

/// The bytes of one message, in memory that the network library uses directly.
class Packet final {
public:
    Packet() = default;
    explicit Packet(size_t size);
    explicit Packet(_ENetPacket* packet) : _packet(packet) {}

    /// The memory that a waiting packet takes up in addition to its bytes. For short packets, this is most of the
    /// total.
    static constexpr size_t Overhead = 200;

    std::span<uint8_t> Bytes() const;
    size_t Memory() const { return Bytes().size() + Overhead; }
    _ENetPacket* Release() { return _packet.release(); }

private:
    struct Delete {
        void operator()(_ENetPacket* packet) const;
    };
    std::unique_ptr<_ENetPacket, Delete> _packet;
};

/// A connection to another program. After it has ended, its statistics remain available, and sending does nothing.
class Connection final : public std::enable_shared_from_this<Connection> {
public:
    Connection(std::shared_ptr<NetworkThread> thread, Link& link, uint64_t id, std::string remoteEndPoint,
               int32_t localPort)
        : _thread(std::move(thread)),
          _link(&link),
          _id(id),
          _remoteEndPoint(std::move(remoteEndPoint)),
          _localPort(localPort) {}

    /// Reason for disconnecting: nothing was received for too long.
    static constexpr const char* TimedOut = "Connection timed out";
    /// Reason for disconnecting: the other end closed the connection without giving one.
    static constexpr const char* ClosedByPeer = "Connection closed by the other end";
    /// Reason for disconnecting: the other program ended without disconnecting first, e.g. because the player closed
    /// the game's window.
    static constexpr const char* ProgramEnded = "The program has ended";

    /// Returns the connection's id, which is the same at both ends.
    uint64_t Id() const { return _id; }
    /// Returns the address and port, like "127.0.0.1:3001".
    const std::string& RemoteEndPoint() const { return _remoteEndPoint; }
    /// Returns the address without the port, like "127.0.0.1".
    std::string RemoteAddress() const { return _remoteEndPoint.substr(0, _remoteEndPoint.rfind(':')); }
    int32_t LocalPort() const { return _localPort; }
    bool IsOpen() const { return _isOpen; }

    float LastRoundTripSeconds() const { return _lastRoundTrip; }
    float AverageRoundTripSeconds() const { return _averageRoundTrip; }
    /// Returns the share of reliable packets that recently had to be sent again, from 0 to 1.
    float Loss() const { return _loss; }

    void Send(Packet packet, EDelivery delivery);
    /// Closes the connection once all reliable messages have arrived, and sends the reason to the other end. Messages
    /// that the other end still sends are ignored.
    void Close(const std::string& reason);
    /// Protects the connection from being closed in favour of new ones, unless its address already has too many
    /// protected connections.
    void Protect() { _isProtected = true; }
    /// Whether this end has closed the connection.
    bool IsClosedHere() const { return _isClosedHere; }

private:
    friend class Endpoint;
    friend class Host;
    friend class NetworkThread;

    std::shared_ptr<NetworkThread> _thread;
    Link* _link; // only used by the network thread; null after the connection has ended
    uint64_t _id;
    std::string _remoteEndPoint;
    int32_t _localPort;
    std::atomic<bool> _isOpen = true;
    std::atomic<bool> _isClosedHere = false;
    std::atomic<bool> _isProtected = false;
    std::atomic<float> _lastRoundTrip = 0;
    std::atomic<float> _averageRoundTrip = 0;
    std::atomic<float> _loss = 0;
    std::atomic<size_t> _waitingBytes = 0; // memory of messages that were received but not handled yet
};

} // namespace net
