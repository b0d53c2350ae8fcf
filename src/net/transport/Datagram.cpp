#include "net/transport/Datagram.h"

#include "net/transport/Connection.h"

#include <enet/enet.h>

#include <cstring>

namespace net {

namespace {

constexpr uint32_t ShortestPart = 512; // size in bytes of the smallest part of a long message, except for the last part

/// Converts a number from the library's byte order, which is big-endian.
uint32_t Number(uint32_t value) {
    return ENET_NET_TO_HOST_32(value);
}
size_t Number(uint16_t value) {
    return ENET_NET_TO_HOST_16(value);
}

template <class T>
T Load(std::span<const uint8_t> bytes) {
    T value{};
    std::memcpy(&value, bytes.data(), std::min(sizeof(value), bytes.size()));
    return value;
}

/// Whether the library holds more than `most` messages of a connection, because earlier ones are missing or because
/// nobody has fetched them yet.
bool HasMoreWaiting(const ENetPeer& peer, size_t most) {
    size_t count = 0;
    const auto add = [&](const ENetList& list) {
        for (auto at = enet_list_begin(&list); at != enet_list_end(&list) && count <= most; at = enet_list_next(at)) {
            ++count;
        }
    };
    add(peer.dispatchedCommands);
    for (const ENetChannel& channel : std::span(peer.channels, peer.channelCount)) {
        add(channel.incomingUnreliableCommands);
        if (!enet_list_empty(&channel.incomingReliableCommands)) {
            // The list may be long. Its commands are in order, so the last one's number is enough for an estimate.
            const auto* last =
                static_cast<const ENetIncomingCommand*>(enet_list_back(&channel.incomingReliableCommands));
            count += static_cast<uint16_t>(last->reliableSequenceNumber - channel.incomingReliableSequenceNumber);
        }
    }
    return count > most;
}

/// Returns the number of message bytes after the command.
size_t DataLength(const ENetProtocol& command, int kind) {
    switch (kind) {
    case ENET_PROTOCOL_COMMAND_SEND_RELIABLE:
        return Number(command.sendReliable.dataLength);
    case ENET_PROTOCOL_COMMAND_SEND_UNRELIABLE:
        return Number(command.sendUnreliable.dataLength);
    case ENET_PROTOCOL_COMMAND_SEND_UNSEQUENCED:
        return Number(command.sendUnsequenced.dataLength);
    case ENET_PROTOCOL_COMMAND_SEND_FRAGMENT:
    case ENET_PROTOCOL_COMMAND_SEND_UNRELIABLE_FRAGMENT:
        return Number(command.sendFragment.dataLength);
    default:
        return 0;
    }
}

bool HasSoundParts(std::span<const uint8_t> commands) {
    while (!commands.empty()) {
        const int kind = commands.front() & ENET_PROTOCOL_COMMAND_MASK;
        const auto command = Load<ENetProtocol>(commands);
        const bool isPart =
            kind == ENET_PROTOCOL_COMMAND_SEND_FRAGMENT || kind == ENET_PROTOCOL_COMMAND_SEND_UNRELIABLE_FRAGMENT;
        if (isPart &&
            Number(command.sendFragment.fragmentCount) > Number(command.sendFragment.totalLength) / ShortestPart + 1) {
            return false;
        }
        const size_t length = kind < ENET_PROTOCOL_COMMAND_COUNT ? enet_protocol_command_size(commands.front()) : 0;
        if (length == 0) {
            return true; // ENet stops reading here as well
        }
        commands = commands.subspan(std::min(length + DataLength(command, kind), commands.size()));
    }
    return true;
}

} // namespace

bool IsSafe(const ENetHost& host) {
    const std::span<const uint8_t> datagram(host.receivedData, host.receivedDataLength);
    const size_t head = Number(Load<uint16_t>(datagram));
    const size_t index = head & ENET_PROTOCOL_MAXIMUM_PEER_ID;
    if (index < host.peerCount && HasMoreWaiting(host.peers[index], host.maximumWaitingData / Packet::Overhead)) {
        return false;
    }
    const size_t headSize =
        (head & ENET_PROTOCOL_HEADER_FLAG_SENT_TIME ? sizeof(ENetProtocolHeader) : sizeof(uint16_t)) + sizeof(uint32_t);
    return HasSoundParts(datagram.subspan(std::min(headSize, datagram.size())));
}

} // namespace net
