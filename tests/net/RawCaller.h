#pragma once

#include <arpa/inet.h>
#include <enet/enet.h>
#include <netinet/in.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cstring>
#include <string_view>
#include <vector>

/// A client that talks to a local server in the network library's own protocol, but breaks its rules: it acknowledges
/// nothing except the answer to its connection request.
class RawCaller {
public:
    /// `address` is the last number of the client's own address, 127.0.0.N.
    explicit RawCaller(int serverPort, uint32_t address = 1) : _connectId(static_cast<uint32_t>(random())) {
        _socket = socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0);
        const sockaddr_in own{.sin_family = AF_INET, .sin_addr = {htonl((INADDR_LOOPBACK & ~0xFFu) | address)}};
        bind(_socket, reinterpret_cast<const sockaddr*>(&own), sizeof(own));
        const sockaddr_in server{.sin_family = AF_INET,
                                 .sin_port = htons(static_cast<uint16_t>(serverPort)),
                                 .sin_addr = {htonl(INADDR_LOOPBACK)}};
        connect(_socket, reinterpret_cast<const sockaddr*>(&server), sizeof(server));
    }
    ~RawCaller() { close(_socket); }
    RawCaller(const RawCaller&) = delete;

    /// Sends a connection request, for which the server reserves a slot.
    void Call() {
        ENetProtocol command{};
        command.connect = {.header = Header(ENET_PROTOCOL_COMMAND_CONNECT, 0xFF),
                           .incomingSessionID = 0xFF,
                           .outgoingSessionID = 0xFF,
                           .mtu = htonl(1400),
                           .windowSize = htonl(ENET_PROTOCOL_MAXIMUM_WINDOW_SIZE),
                           .channelCount = htonl(4),
                           .packetThrottleInterval = htonl(5000),
                           .packetThrottleAcceleration = htonl(2),
                           .packetThrottleDeceleration = htonl(2),
                           .connectID = _connectId};
        Add(command, sizeof(command.connect));
        Send();
    }

    /// Connects, and sends the name of the application. Returns false if the server doesn't answer.
    bool Greet(std::string_view application) {
        Call();
        constexpr int LongestMilliseconds = 2000;
        pollfd waiting{_socket, POLLIN, 0};
        if (poll(&waiting, 1, LongestMilliseconds) <= 0) {
            return false;
        }
        uint8_t bytes[ENET_PROTOCOL_MAXIMUM_MTU];
        const ssize_t size = recv(_socket, bytes, sizeof(bytes), 0);
        uint16_t sentTime;
        std::memcpy(&sentTime, bytes + 2, sizeof(sentTime));
        // In the datagram, an acknowledgement may come before the answer.
        for (ssize_t at = 8; at < size;) {
            ENetProtocol command;
            std::memcpy(&command, bytes + at, std::min(sizeof(command), static_cast<size_t>(size - at)));
            const int kind = command.header.command & ENET_PROTOCOL_COMMAND_MASK;
            if (kind == ENET_PROTOCOL_COMMAND_VERIFY_CONNECT) {
                _peer = ntohs(command.verifyConnect.outgoingPeerID);
                _session = command.verifyConnect.outgoingSessionID;
                ENetProtocol answer{};
                answer.acknowledge = {
                    .header = {ENET_PROTOCOL_COMMAND_ACKNOWLEDGE, 0xFF, command.header.reliableSequenceNumber},
                    .receivedReliableSequenceNumber = command.header.reliableSequenceNumber,
                    .receivedSentTime = sentTime};
                Add(answer, sizeof(answer.acknowledge));
                const std::string name = '\1' + std::string(application);
                AddReliable(3, {reinterpret_cast<const uint8_t*>(name.data()), name.size()});
                Send();
                return true;
            }
            at += kind == ENET_PROTOCOL_COMMAND_ACKNOWLEDGE ? static_cast<ssize_t>(sizeof(command.acknowledge)) : size;
        }
        return false;
    }

    void AddReliable(uint8_t channel, std::span<const uint8_t> data) {
        ENetProtocol command{};
        command.sendReliable = {.header = Header(ENET_PROTOCOL_COMMAND_SEND_RELIABLE, channel),
                                .dataLength = htons(static_cast<uint16_t>(data.size()))};
        Add(command, sizeof(command.sendReliable), data);
    }

    /// Adds a command of any type, even an invalid one. Types that carry no data ignore `data`.
    void AddAny(int kind, std::span<const uint8_t> data) {
        ENetProtocol command{};
        command.header = Header(kind, static_cast<uint8_t>(kind % 5));
        if (kind == ENET_PROTOCOL_COMMAND_SEND_RELIABLE) {
            command.sendReliable.dataLength = htons(static_cast<uint16_t>(data.size()));
        } else if (kind == ENET_PROTOCOL_COMMAND_SEND_UNRELIABLE || kind == ENET_PROTOCOL_COMMAND_SEND_UNSEQUENCED) {
            command.sendUnreliable.dataLength = htons(static_cast<uint16_t>(data.size()));
        } else if (kind == ENET_PROTOCOL_COMMAND_SEND_FRAGMENT ||
                   kind == ENET_PROTOCOL_COMMAND_SEND_UNRELIABLE_FRAGMENT) {
            command.sendFragment = {.header = command.header,
                                    .startSequenceNumber = command.header.reliableSequenceNumber,
                                    .dataLength = htons(static_cast<uint16_t>(data.size())),
                                    .fragmentCount = htonl(2),
                                    .totalLength = htonl(static_cast<uint32_t>(data.size() + 1))};
        } else {
            data = {};
        }
        Add(command, enet_protocol_command_size(static_cast<enet_uint8>(kind % ENET_PROTOCOL_COMMAND_COUNT)), data);
    }
    void Damage(size_t offset, uint8_t value) {
        if (!_commands.empty()) {
            _commands[offset % _commands.size()] = value;
        }
    }

    void Add(const ENetProtocol& command, size_t size, std::span<const uint8_t> data = {}) {
        const auto* bytes = reinterpret_cast<const uint8_t*>(&command);
        _commands.insert(_commands.end(), bytes, bytes + size);
        _commands.insert(_commands.end(), data.begin(), data.end());
    }
    /// Returns the header of a command that must be acknowledged.
    ENetProtocolCommandHeader Header(int command, uint8_t channel) {
        return {static_cast<enet_uint8>(command | ENET_PROTOCOL_COMMAND_FLAG_ACKNOWLEDGE), channel,
                htons(++_sequence[channel])};
    }

    size_t Size() const { return _commands.size(); }

    /// Sends all added commands as one datagram, with a valid checksum.
    void Send() {
        struct {
            uint16_t peer;
            uint16_t time;
            uint32_t checksum;
        } header{htons(static_cast<uint16_t>(_peer | _session << ENET_PROTOCOL_HEADER_SESSION_SHIFT |
                                             ENET_PROTOCOL_HEADER_FLAG_SENT_TIME)),
                 0, _peer == ENET_PROTOCOL_MAXIMUM_PEER_ID ? 0 : _connectId};
        const ENetBuffer parts[] = {{&header, sizeof(header)}, {_commands.data(), _commands.size()}};
        header.checksum = enet_crc32(parts, 2);
        std::vector<uint8_t> bytes(sizeof(header));
        std::memcpy(bytes.data(), &header, sizeof(header));
        bytes.insert(bytes.end(), _commands.begin(), _commands.end());
        send(_socket, bytes.data(), bytes.size(), 0);
        _commands.clear();
    }

    /// Discards everything that has arrived.
    void Ignore() {
        uint8_t bytes[ENET_PROTOCOL_MAXIMUM_MTU];
        while (recv(_socket, bytes, sizeof(bytes), 0) > 0) {
        }
    }

private:
    int _socket = -1;
    uint32_t _connectId;
    uint16_t _peer = ENET_PROTOCOL_MAXIMUM_PEER_ID; // the server's number for this connection
    uint8_t _session = 0;
    std::map<uint8_t, uint16_t> _sequence; // the last sequence number of each channel
    std::vector<uint8_t> _commands;        // to be sent in the next datagram
};
