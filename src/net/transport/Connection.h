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

/// How a message goes. The kinds don't wait for each other.
enum class EDelivery : uint8_t {
    UnreliableSequenced, // the message may be lost, and is dropped when a newer one has arrived before it
    ReliableSequenced,   // the message arrives, and never after a newer one
    ReliableOrdered,     // the message arrives, in the order of sending
    PackedSequenced = 4  // like the first, for bytes that were packed (Compressor.h); 3 is for the two ends themselves
};

/// The bytes of one message, in the memory from which the network takes them and into which it puts them.
class Packet final {
public:
    Packet() = default;
    explicit Packet(size_t size);
    explicit Packet(_ENetPacket* packet) : _packet(packet) {}

    /// What a packet takes besides its bytes while it waits, which for a short one is nearly all.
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

/// A line to another program. It can be asked for its figures, and sent over, also when it has ended.
class Connection final : public std::enable_shared_from_this<Connection> {
public:
    Connection(std::shared_ptr<NetworkThread> thread, Link& link, uint64_t id, std::string remoteEndPoint,
               int32_t localPort)
        : _thread(std::move(thread)),
          _link(&link),
          _id(id),
          _remoteEndPoint(std::move(remoteEndPoint)),
          _localPort(localPort) {}

    /// The reason why a line has ended from which nothing came any more.
    static constexpr const char* TimedOut = "Connection timed out";
    /// The reason why a line has ended whose other end has gone without a word.
    static constexpr const char* WasCut = "The line was cut";
    /// The reason for the end of a connection whose other end was destroyed without leaving first, as when the player
    /// closes the game's window.
    static constexpr const char* ProgramEnded = "The program has ended";

    /// The line's id, the same at both ends.
    uint64_t Id() const { return _id; }
    /// "127.0.0.1:3001"
    const std::string& RemoteEndPoint() const { return _remoteEndPoint; }
    /// "127.0.0.1"
    std::string RemoteAddress() const { return _remoteEndPoint.substr(0, _remoteEndPoint.rfind(':')); }
    int32_t LocalPort() const { return _localPort; }
    bool IsOpen() const { return _isOpen; }

    float LastRoundTripSeconds() const { return _lastRoundTrip; }
    float AverageRoundTripSeconds() const { return _averageRoundTrip; }
    /// The part of what was sent reliably that had to be sent again, of late: 0 to 1.
    float Loss() const { return _loss; }

    void Send(Packet packet, EDelivery delivery);
    /// Ends the line once all has arrived that was sent reliably. The other end is told the farewell; what still comes
    /// from there is of no interest.
    void Close(const std::string& farewell);
    /// Who is on it is known, and gives way to nobody, as long as others of the address leave a place for that.
    void Keep() { _isKept = true; }
    /// Whether this end has closed it.
    bool IsLeft() const { return _isLeft; }

private:
    friend class Endpoint;
    friend class Host;
    friend class NetworkThread;

    std::shared_ptr<NetworkThread> _thread;
    Link* _link; // the thread's own; null when the line has ended
    uint64_t _id;
    std::string _remoteEndPoint;
    int32_t _localPort;
    std::atomic<bool> _isOpen = true;
    std::atomic<bool> _isLeft = false;
    std::atomic<bool> _isKept = false;
    std::atomic<float> _lastRoundTrip = 0;
    std::atomic<float> _averageRoundTrip = 0;
    std::atomic<float> _loss = 0;
    std::atomic<size_t> _waitingBytes = 0; // of memory: received, and not handled yet
};

} // namespace net
