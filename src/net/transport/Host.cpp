#include "net/transport/Host.h"

#include "core/Errors.h"
#include "core/logging/Logger.h"
#include "core/text/Format.h"
#include "net/transport/Datagram.h"

#include <enet/enet.h>
#include <fcntl.h>

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <functional>
#include <map>

namespace net {

namespace {

/// One channel for each kind of delivery, so that none waits for another, and one for control messages.
constexpr uint8_t ControlChannel = 3;
constexpr size_t ChannelCount = 5;

enum EControl : uint8_t { Name = 1, Reason, PingStamp, PingAnswer };

constexpr size_t MaxReasonLength = 1024;
constexpr int ReceiveBuffer = 4 * 1024 * 1024; // bytes; the operating system may grant less
constexpr std::chrono::milliseconds MinMessageInterval(1);

/// The time at which a ping was sent, which the other end sends back. Unsigned, because a forged answer may contain any
/// value, and signed arithmetic could overflow.
using Stamp = uint64_t; // nanoseconds

Stamp CurrentStamp() {
    const std::chrono::nanoseconds now = std::chrono::steady_clock::now().time_since_epoch();
    return static_cast<Stamp>(now.count());
}

float SecondsBetween(Link::Time earlier, Link::Time later) {
    return std::chrono::duration<float>(later - earlier).count();
}

/// Limits the time until the library resends lost messages. The library doubles that time after each loss, so a
/// restored connection would stay silent for seconds.
void LimitRetransmission(ENetPeer& peer) {
    constexpr uint32_t LongestWait = 400; // milliseconds
    const uint32_t most = std::max(LongestWait, peer.roundTripTime + 4 * peer.roundTripTimeVariance);
    for (auto at = enet_list_begin(&peer.sentReliableCommands); at != enet_list_end(&peer.sentReliableCommands);
         at = enet_list_next(at)) {
        auto& command = *reinterpret_cast<ENetOutgoingCommand*>(at);
        if (command.roundTripTimeout > most) {
            command.roundTripTimeout = most;
            peer.nextTimeout = std::min(peer.nextTimeout, command.sentTime + most);
        }
    }
}

std::string TextOf(const ENetAddress& address) {
    char name[64] = "";
    enet_address_get_host_ip(&address, name, sizeof(name));
    return core::Format("{0}:{1}", name, address.port);
}

[[noreturn]] void FailAt(const std::string& address) {
    throw core::Error("Cannot listen on '" + address +
                      "': it is not an IPv4 address of this machine (0.0.0.0 listens on all of them)");
}

} // namespace

Host::Host(std::shared_ptr<Endpoint> endpoint, const std::optional<int32_t>& port) : _endpoint(std::move(endpoint)) {
    static const bool isReady = enet_initialize() == 0;
    const EndpointSettings& settings = _endpoint->Settings();
    ENetAddress address{.host = ENET_HOST_ANY, .port = static_cast<enet_uint16>(port.value_or(0))};
    if (!settings.address.empty() && enet_address_set_host_ip(&address, settings.address.c_str()) != 0) {
        FailAt(settings.address);
    }
    _host =
        isReady ? enet_host_create(port ? &address : nullptr, settings.maxConnections, ChannelCount, 0, 0) : nullptr;
    if (!_host && errno == EADDRNOTAVAIL) {
        FailAt(settings.address);
    }
    if (!_host) {
        throw core::Error(port ? core::Format("Cannot bind port {0}: {1}", *port, std::strerror(errno))
                               : "Cannot open a network socket");
    }
    fcntl(_host->socket, F_SETFD, FD_CLOEXEC);
    if (port) {
        // With a smaller buffer, bursts from some clients would displace the messages of others.
        enet_socket_set_option(_host->socket, ENET_SOCKOPT_RCVBUF, ReceiveBuffer);
    }
    _host->checksum = enet_crc32;
    _host->intercept = [](ENetHost* host, ENetEvent*) { return IsSafe(*host) ? 0 : 1; };
    _host->maximumPacketSize = settings.maxMessageSize;
    _host->maximumWaitingData = settings.maxPendingBytes;
    _host->duplicatePeers = settings.maxConnectionsPerAddress;
    _connectionRequests.resize(port ? settings.maxConnections : 0);
}

Host::~Host() {
    while (!_links.empty()) {
        Remove(*_links.back());
    }
    enet_host_destroy(_host);
}

int32_t Host::Port() const {
    return _host->address.port;
}

int Host::Socket() const {
    return _host->socket;
}

bool Host::Connect(uint32_t address, uint16_t port) {
    const ENetAddress target{.host = address, .port = port};
    ENetPeer* peer = _isClosing ? nullptr : enet_host_connect(_host, &target, ChannelCount, 0);
    if (peer) {
        _now = std::chrono::steady_clock::now();
        Add(*peer, true);
    }
    return peer;
}

void Host::Send(Link& link, Packet packet, EDelivery delivery) {
    const EndpointSettings& settings = _endpoint->Settings();
    const bool isReliable = delivery != EDelivery::UnreliableSequenced && delivery != EDelivery::PackedSequenced;
    if (packet.Bytes().size() > settings.maxMessageSize) {
        core::Logger::LogError("Cannot send a message of {0} bytes: it is too long", packet.Bytes().size());
    } else if (link.step != Link::EStep::Open) {
        return;
    } else if (link.unacknowledgedBytes + packet.Memory() <= settings.maxPendingBytes) {
        SendPacket(link, static_cast<uint8_t>(delivery), std::move(packet), isReliable);
    } else if (isReliable) {
        Drop(link, "Too much unacknowledged data");
    }
}

void Host::SendPacket(Link& link, uint8_t channel, Packet packet, bool isReliable) {
    link.unacknowledgedBytes += packet.Memory();
    ENetPacket* sent = packet.Release();
    sent->userData = &link; // the link outlives everything that is sent over it
    sent->freeCallback = [](ENetPacket* fetched) {
        static_cast<Link*>(fetched->userData)->unacknowledgedBytes -= fetched->dataLength + Packet::Overhead;
    };
    // Without the fragment flag, unreliable messages longer than a datagram would become reliable.
    sent->flags = isReliable ? ENET_PACKET_FLAG_RELIABLE : ENET_PACKET_FLAG_UNRELIABLE_FRAGMENT;
    if (enet_peer_send(link.peer, channel, sent) != 0) {
        enet_packet_destroy(sent);
    }
}

void Host::Leave(Link& link, const std::string& reason) {
    if (link.step == Link::EStep::Leaving) {
        return;
    }
    ReportEnd(link, reason);
    if (link.peer->state == ENET_PEER_STATE_CONNECTED) {
        SendControl(link, Reason, reason, true);
        enet_peer_disconnect_later(link.peer, 0);
        Enter(link, Link::EStep::Leaving);
    } else {
        Remove(link);
    }
}

void Host::Close(const std::string& reason) {
    _isClosing = true;
    for (size_t i = _links.size(); i > 0; --i) {
        Leave(*_links[i - 1], reason);
    }
}

void Host::Serve() {
    constexpr int MaxEvents = 1000; // so that the other sockets get their turn
    _now = std::chrono::steady_clock::now();
    ENetEvent event;
    for (int left = MaxEvents; left > 0; --left) {
        const int found = enet_host_service(_host, &event, 0); // negative if a datagram is too long
        if (found == 0) {
            break;
        }
        if (found > 0) {
            OnEvent(event);
        }
    }
    LimitRequests();
    LimitUnprotected();
    CheckTimeouts();
    enet_host_flush(_host);
    _endpoint->_sentBytes += std::exchange(_host->totalSentData, 0);
    _endpoint->_receivedBytes += std::exchange(_host->totalReceivedData, 0);
    _endpoint->_sentDatagrams += std::exchange(_host->totalSentPackets, 0);
    _endpoint->_receivedDatagrams += std::exchange(_host->totalReceivedPackets, 0);
}

void Host::OnEvent(ENetEvent& event) {
    Link* link = static_cast<Link*>(event.peer->data);
    if (event.type == ENET_EVENT_TYPE_CONNECT) {
        OnConnect(*event.peer);
    } else if (event.type == ENET_EVENT_TYPE_RECEIVE) {
        Packet packet(event.packet);
        if (link && link->step != Link::EStep::Leaving) {
            OnMessage(*link, event.channelID, std::move(packet));
        }
    } else if (link) {
        Drop(*link, link->reason.empty() ? Connection::ClosedByPeer : link->reason);
    }
}

void Host::OnConnect(ENetPeer& peer) {
    // Some VPNs and mobile networks silently drop longer datagrams, which would then be resent forever.
    constexpr uint32_t LongestDatagram = 1200;
    peer.mtu = std::min(peer.mtu, LongestDatagram);
    // Prevents the library from dropping unreliable messages on purpose when the round-trip time varies.
    enet_peer_throttle_configure(&peer, ENET_PEER_PACKET_THROTTLE_INTERVAL, ENET_PEER_PACKET_THROTTLE_SCALE, 0);
    if (Link* link = static_cast<Link*>(peer.data)) {
        SendControl(*link, Name, _endpoint->Settings().application, true);
    } else if (_endpoint->Settings().port) {
        Add(peer, false);
    } else {
        enet_peer_disconnect_now(&peer, 0); // this host doesn't accept connections
    }
}

void Host::OnMessage(Link& link, uint8_t channel, Packet packet) {
    link.lastReceived = _now;
    if (channel == ControlChannel) {
        const auto bytes = packet.Bytes();
        return OnControl(link, {reinterpret_cast<const char*>(bytes.data()), bytes.size()});
    }
    if (link.step == Link::EStep::Greeting) {
        if (!link.isClient) {
            return Leave(link, "The client did not identify itself");
        }
        Open(link);
    }
    if (channel == static_cast<uint8_t>(EDelivery::PackedSequenced)) {
        constexpr size_t MaxPackedSize = 8 * 1024; // limited because decompressing takes time
        const auto bytes = _compressor.Unpack(packet.Bytes(), MaxPackedSize);
        packet = Packet(bytes.size());
        std::ranges::copy(bytes, packet.Bytes().begin());
        channel = static_cast<uint8_t>(EDelivery::UnreliableSequenced);
    }
    const size_t memory = packet.Memory();
    if (link.connection->_waitingBytes + memory > _endpoint->Settings().maxPendingBytes) {
        if (channel != static_cast<uint8_t>(EDelivery::UnreliableSequenced)) { // unreliable messages may get lost
            Leave(link, "Too much unprocessed data");
        }
        return;
    }
    link.connection->_waitingBytes += memory;
    // Only messages from clients are spaced out. Servers may send many at once, and the next world state would have to
    // wait for them.
    link.due = link.isClient ? _now : std::max(link.due + MinMessageInterval, _now);
    _endpoint->Post({.kind = ConnectionEvent::EKind::Data,
                     .connection = link.connection,
                     .data = std::move(packet),
                     .due = link.due});
}

void Host::OnControl(Link& link, std::string_view message) {
    const uint8_t kind = message.empty() ? 0 : static_cast<uint8_t>(message.front());
    const std::string_view text = message.substr(std::min<size_t>(message.size(), 1));
    if (kind == Reason) {
        link.reason = text.substr(0, MaxReasonLength);
        return;
    }
    if (link.step == Link::EStep::Greeting) {
        const std::string& application = _endpoint->Settings().application;
        if (!link.isClient && (kind != Name || text != application)) {
            return Leave(link, core::Format("Wrong application: expected '{0}'", application));
        }
        Open(link);
    }
    if (kind == PingStamp && text.size() == sizeof(Stamp)) {
        SendControl(link, PingAnswer, text, false);
    } else if (kind == PingAnswer) {
        OnAnswer(link, text);
    }
}

void Host::OnAnswer(Link& link, std::string_view stamp) {
    Stamp sent;
    if (stamp.size() != sizeof(sent)) {
        return;
    }
    std::memcpy(&sent, stamp.data(), sizeof(sent));
    const float seconds = static_cast<float>(CurrentStamp() - sent) * 1e-9f;
    if (seconds >= _endpoint->Settings().timeoutSeconds) {
        return;
    }
    constexpr float Weight = 1 / 8.0f;
    const float average = link.connection->_averageRoundTrip;
    link.connection->_loss = static_cast<float>(link.peer->packetLoss) / float{ENET_PEER_PACKET_LOSS_SCALE};
    link.connection->_lastRoundTrip = seconds;
    link.connection->_averageRoundTrip = average == 0 ? seconds : average + (seconds - average) * Weight;
    _endpoint->Post({.kind = ConnectionEvent::EKind::PingChanged, .connection = link.connection, .due = _now});
}

/// The library reserves a slot for every connection request, even if its sender never continues. Drops requests that
/// have timed out, and the oldest ones when they use more than a quarter of an address's slots, or more than half of
/// all slots.
void Host::LimitRequests() {
    const EndpointSettings& settings = _endpoint->Settings();
    std::vector<size_t> slots;
    for (size_t i = 0; i < _connectionRequests.size(); ++i) {
        const ENetPeer& peer = _host->peers[i];
        if (peer.state == ENET_PEER_STATE_ACKNOWLEDGING_CONNECT || peer.state == ENET_PEER_STATE_CONNECTION_PENDING) {
            if (_connectionRequests[i].id != peer.connectID) {
                _connectionRequests[i] = {peer.connectID, _now};
            }
            slots.push_back(i);
        }
    }
    std::ranges::sort(slots, std::greater(), [this](size_t slot) { return _connectionRequests[slot].since; });
    std::map<uint32_t, size_t> countByAddress;
    for (size_t i = 0; i < slots.size(); ++i) {
        ENetPeer& peer = _host->peers[slots[i]];
        if (i > settings.maxConnections / 2 ||
            ++countByAddress[peer.address.host] > settings.maxConnectionsPerAddress / 4 + 1 ||
            SecondsBetween(_connectionRequests[slots[i]].since, _now) > settings.timeoutSeconds) {
            enet_peer_reset(&peer);
        }
    }
}

/// Keeps a slot free for the next connection. A third of each address's slots is for protected connections, and another
/// third for new ones that haven't had time to identify themselves. Of all other connections, the oldest are closed. So
/// there is always a free slot, whatever other clients at the same address do.
void Host::LimitUnprotected() {
    constexpr float SecondsUntilProtected = 1;
    const EndpointSettings& settings = _endpoint->Settings();
    const size_t third = settings.maxConnectionsPerAddress / 3;
    std::map<uint32_t, size_t> protectedByAddress;
    std::map<uint32_t, size_t> unprotectedByAddress;
    size_t unprotected = 0;
    for (const auto& link : _links) {
        protectedByAddress[link->peer->address.host] += link->isProtected;
    }
    for (size_t i = _links.size(); i > 0; --i) { // the latest first
        Link& link = *_links[i - 1];
        const uint32_t address = link.peer->address.host;
        const bool isProtected = link.step == Link::EStep::Open && link.connection->_isProtected;
        link.isProtected = isProtected && (link.isProtected || protectedByAddress[address]++ < third);
        if (link.isProtected) {
            continue;
        }
        const size_t most = settings.maxUnprotectedPerAddress;
        const bool hadTime = SecondsBetween(link.since, _now) > SecondsUntilProtected;
        if (++unprotectedByAddress[address] > (hadTime ? most : std::max(most, third)) ||
            ++unprotected > std::max(most, settings.maxConnections / 4)) {
            Drop(link, "Too many unidentified connections");
        }
    }
}

void Host::CheckTimeouts() {
    const EndpointSettings& settings = _endpoint->Settings();
    for (size_t i = _links.size(); i > 0; --i) {
        Link& link = *_links[i - 1];
        LimitRetransmission(*link.peer);
        const bool isOpen = link.step == Link::EStep::Open;
        if (std::exchange(link.acknowledged, link.peer->lastReceiveTime) != link.peer->lastReceiveTime) {
            link.lastReceived = _now;
        }
        if (SecondsBetween(isOpen ? link.lastReceived : link.since, _now) > settings.timeoutSeconds) {
            Drop(link, isOpen ? Connection::TimedOut : "No response");
        } else if (isOpen && SecondsBetween(link.lastPing, _now) >= settings.pingSeconds) {
            Ping(link);
        }
    }
}

Link& Host::Add(ENetPeer& peer, bool isClient) {
    _links.push_back(std::make_unique<Link>(
        Link{.host = this, .peer = &peer, .isClient = isClient, .since = _now, .lastReceived = _now}));
    peer.data = _links.back().get();
    return *_links.back();
}

void Host::Remove(Link& link) {
    if (link.connection) {
        link.connection->_isOpen = false;
        link.connection->_link = nullptr;
    }
    link.peer->data = nullptr;
    enet_peer_disconnect_now(link.peer, 0); // does nothing if the connection has already ended
    std::erase_if(_links, [&](const auto& other) { return other.get() == &link; });
}

void Host::Open(Link& link) {
    ENetAddress own{};
    enet_socket_get_address(_host->socket, &own);
    link.connection = std::make_shared<Connection>(_endpoint->Thread(), link, link.peer->connectID,
                                                   TextOf(link.peer->address), own.port);
    Enter(link, Link::EStep::Open);
    _endpoint->Post({.kind = ConnectionEvent::EKind::Connected, .connection = link.connection, .due = _now});
    Ping(link);
}

void Host::Enter(Link& link, Link::EStep step) {
    link.step = step;
    link.since = std::chrono::steady_clock::now();
}

void Host::Ping(Link& link) {
    link.lastPing = _now;
    const Stamp stamp = CurrentStamp();
    SendControl(link, PingStamp, {reinterpret_cast<const char*>(&stamp), sizeof(stamp)}, false);
}

void Host::SendControl(Link& link, uint8_t kind, std::string_view text, bool isReliable) {
    Packet packet(1 + text.size());
    packet.Bytes()[0] = kind;
    std::copy(text.begin(), text.end(), packet.Bytes().begin() + 1);
    SendPacket(link, ControlChannel, std::move(packet), isReliable);
}

void Host::Drop(Link& link, const std::string& reason) {
    ReportEnd(link, reason);
    Remove(link);
}

void Host::ReportEnd(Link& link, const std::string& reason) {
    if (link.step == Link::EStep::Leaving) {
        return; // the end was reported when the reason was sent
    }
    if (link.connection) {
        link.connection->_isOpen = false;
    }
    if (link.connection || link.isClient) {
        _endpoint->Post({.kind = ConnectionEvent::EKind::Disconnected,
                         .connection = link.connection,
                         .reason = reason,
                         .due = std::max(link.due, _now)}); // after everything that arrived earlier
    }
}

} // namespace net
