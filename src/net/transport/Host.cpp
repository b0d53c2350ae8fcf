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

/// Channels: one for each kind of delivery, so that none waits for another, and one for the two ends themselves.
constexpr uint8_t ControlChannel = 3;
constexpr size_t ChannelCount = 5;

enum EControl : uint8_t { Name = 1, Farewell, PingStamp, PingAnswer };

constexpr size_t LongestFarewell = 1024;
constexpr int ReceiveBuffer = 4 * 1024 * 1024; // of the system, which may grant less
constexpr std::chrono::milliseconds MessagePace(1);

/// Travels to the other end and back. Unsigned, since anything may come back.
using Stamp = uint64_t; // nanoseconds

Stamp StampNow() {
    const std::chrono::nanoseconds now = std::chrono::steady_clock::now().time_since_epoch();
    return static_cast<Stamp>(now.count());
}

float SecondsBetween(Line::Time earlier, Line::Time later) {
    return std::chrono::duration<float>(later - earlier).count();
}

/// The library waits twice as long after each loss, so a line that stands again would say nothing for seconds.
void SendAgainSoon(ENetPeer& peer) {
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
    throw core::Error("This machine has no IPv4 address '" + address +
                      "' to listen at; 0.0.0.0 stands for all of its own");
}

} // namespace

Host::Host(std::shared_ptr<Endpoint> endpoint, const std::optional<int32_t>& port) : _endpoint(std::move(endpoint)) {
    static const bool isReady = enet_initialize() == 0;
    const EndpointSettings& settings = _endpoint->Settings();
    ENetAddress address{.host = ENET_HOST_ANY, .port = static_cast<enet_uint16>(port.value_or(0))};
    if (!settings.address.empty() && enet_address_set_host_ip(&address, settings.address.c_str()) != 0) {
        FailAt(settings.address);
    }
    _host = isReady ? enet_host_create(port ? &address : nullptr, settings.mostLines, ChannelCount, 0, 0) : nullptr;
    if (!_host && errno == EADDRNOTAVAIL) {
        FailAt(settings.address);
    }
    if (!_host) {
        throw core::Error(port ? core::Format("The port {0} can't be had: {1}", *port, std::strerror(errno))
                               : "There is no way into the network");
    }
    fcntl(_host->socket, F_SETFD, FD_CLOEXEC);
    if (port) { // the bursts of some push out what others say
        enet_socket_set_option(_host->socket, ENET_SOCKOPT_RCVBUF, ReceiveBuffer);
    }
    _host->checksum = enet_crc32;
    _host->intercept = [](ENetHost* host, ENetEvent*) { return IsSound(*host) ? 0 : 1; };
    _host->maximumPacketSize = settings.longestMessage;
    _host->maximumWaitingData = settings.mostWaitingBytes;
    _host->duplicatePeers = settings.mostLinesPerAddress;
    _calls.resize(port ? settings.mostLines : 0);
}

Host::~Host() {
    while (!_lines.empty()) {
        Remove(*_lines.back());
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

void Host::Send(Line& line, Packet packet, EDelivery delivery) {
    const EndpointSettings& settings = _endpoint->Settings();
    const bool isReliable = delivery != EDelivery::UnreliableSequenced && delivery != EDelivery::PackedSequenced;
    if (packet.Bytes().size() > settings.longestMessage) {
        core::Logger::LogError("A message of {0} bytes is too long to be sent", packet.Bytes().size());
    } else if (line.step != Line::EStep::Open) {
        return;
    } else if (line.unfetchedBytes + packet.Memory() <= settings.mostWaitingBytes) {
        Put(line, static_cast<uint8_t>(delivery), std::move(packet), isReliable);
    } else if (isReliable) {
        Drop(line, "Too much is waiting to be fetched");
    }
}

void Host::Put(Line& line, uint8_t channel, Packet packet, bool isReliable) {
    line.unfetchedBytes += packet.Memory();
    ENetPacket* sent = packet.Release();
    sent->userData = &line; // which outlives all that is sent over it
    sent->freeCallback = [](ENetPacket* fetched) {
        static_cast<Line*>(fetched->userData)->unfetchedBytes -= fetched->dataLength + Packet::Overhead;
    };
    // What is longer than a datagram would otherwise turn reliable by itself.
    sent->flags = isReliable ? ENET_PACKET_FLAG_RELIABLE : ENET_PACKET_FLAG_UNRELIABLE_FRAGMENT;
    if (enet_peer_send(line.peer, channel, sent) != 0) {
        enet_packet_destroy(sent);
    }
}

void Host::Leave(Line& line, const std::string& farewell) {
    if (line.step == Line::EStep::Leaving) {
        return;
    }
    TellEnd(line, farewell);
    if (line.peer->state == ENET_PEER_STATE_CONNECTED) {
        SendControl(line, Farewell, farewell, true);
        enet_peer_disconnect_later(line.peer, 0);
        Enter(line, Line::EStep::Leaving);
    } else {
        Remove(line);
    }
}

void Host::Close(const std::string& farewell) {
    _isClosing = true;
    for (size_t i = _lines.size(); i > 0; --i) {
        Leave(*_lines[i - 1], farewell);
    }
}

void Host::Serve() {
    constexpr int MostEvents = 1000; // at most so many events, before the other sockets have their turn
    _now = std::chrono::steady_clock::now();
    ENetEvent event;
    for (int left = MostEvents; left > 0; --left) {
        const int found = enet_host_service(_host, &event, 0); // less than 0 for a datagram that is too long
        if (found == 0) {
            break;
        }
        if (found > 0) {
            OnEvent(event);
        }
    }
    WatchCalls();
    WatchStrangers();
    WatchTimes();
    enet_host_flush(_host);
    _endpoint->_sentBytes += std::exchange(_host->totalSentData, 0);
    _endpoint->_receivedBytes += std::exchange(_host->totalReceivedData, 0);
    _endpoint->_sentDatagrams += std::exchange(_host->totalSentPackets, 0);
    _endpoint->_receivedDatagrams += std::exchange(_host->totalReceivedPackets, 0);
}

void Host::OnEvent(ENetEvent& event) {
    Line* line = static_cast<Line*>(event.peer->data);
    if (event.type == ENET_EVENT_TYPE_CONNECT) {
        OnConnect(*event.peer);
    } else if (event.type == ENET_EVENT_TYPE_RECEIVE) {
        Packet packet(event.packet);
        if (line && line->step != Line::EStep::Leaving) {
            OnMessage(*line, event.channelID, std::move(packet));
        }
    } else if (line) {
        Drop(*line, line->farewell.empty() ? Connection::WasCut : line->farewell);
    }
}

void Host::OnConnect(ENetPeer& peer) {
    // Keeps unreliable messages from being dropped on purpose when the round trip varies.
    enet_peer_throttle_configure(&peer, ENET_PEER_PACKET_THROTTLE_INTERVAL, ENET_PEER_PACKET_THROTTLE_SCALE, 0);
    if (Line* line = static_cast<Line*>(peer.data)) {
        SendControl(*line, Name, _endpoint->Settings().application, true);
    } else if (_endpoint->Settings().port) {
        Add(peer, false);
    } else {
        enet_peer_disconnect_now(&peer, 0); // nobody calls who only calls
    }
}

void Host::OnMessage(Line& line, uint8_t channel, Packet packet) {
    line.heard = _now;
    if (channel == ControlChannel) {
        const auto bytes = packet.Bytes();
        return OnControl(line, {reinterpret_cast<const char*>(bytes.data()), bytes.size()});
    }
    if (line.step == Line::EStep::Greeting) {
        if (!line.isCaller) {
            return Leave(line, "Who are you?");
        }
        Open(line);
    }
    if (channel == static_cast<uint8_t>(EDelivery::PackedSequenced)) {
        constexpr size_t LongestPacked = 8 * 1024; // as unpacking takes time
        const auto bytes = _packing.Unpack(packet.Bytes(), LongestPacked);
        packet = Packet(bytes.size());
        std::ranges::copy(bytes, packet.Bytes().begin());
        channel = static_cast<uint8_t>(EDelivery::UnreliableSequenced);
    }
    const size_t memory = packet.Memory();
    if (line.connection->_waitingBytes + memory > _endpoint->Settings().mostWaitingBytes) {
        if (channel != static_cast<uint8_t>(EDelivery::UnreliableSequenced)) { // which may be lost
            Leave(line, "Too much has arrived at once");
        }
        return;
    }
    line.connection->_waitingBytes += memory;
    // Who was called is trusted with a volley: else each of its words would hold up the next state by as much.
    line.due = line.isCaller ? _now : std::max(line.due + MessagePace, _now);
    _endpoint->Post({.kind = ConnectionEvent::EKind::Data,
                     .connection = line.connection,
                     .data = std::move(packet),
                     .due = line.due});
}

void Host::OnControl(Line& line, std::string_view message) {
    const uint8_t kind = message.empty() ? 0 : static_cast<uint8_t>(message.front());
    const std::string_view text = message.substr(std::min<size_t>(message.size(), 1));
    if (kind == Farewell) {
        line.farewell = text.substr(0, LongestFarewell);
        return;
    }
    if (line.step == Line::EStep::Greeting) {
        const std::string& application = _endpoint->Settings().application;
        if (!line.isCaller && (kind != Name || text != application)) {
            return Leave(line, core::Format("Only '{0}' is spoken here", application));
        }
        Open(line);
    }
    if (kind == PingStamp && text.size() == sizeof(Stamp)) {
        SendControl(line, PingAnswer, text, false);
    } else if (kind == PingAnswer) {
        OnAnswer(line, text);
    }
}

void Host::OnAnswer(Line& line, std::string_view stamp) {
    Stamp sent;
    if (stamp.size() != sizeof(sent)) {
        return;
    }
    std::memcpy(&sent, stamp.data(), sizeof(sent));
    const float seconds = static_cast<float>(StampNow() - sent) * 1e-9f;
    if (seconds >= _endpoint->Settings().timeoutSeconds) {
        return;
    }
    constexpr float Weight = 1 / 8.0f;
    const float average = line.connection->_averageRoundTrip;
    line.connection->_loss = static_cast<float>(line.peer->packetLoss) / float{ENET_PEER_PACKET_LOSS_SCALE};
    line.connection->_lastRoundTrip = seconds;
    line.connection->_averageRoundTrip = average == 0 ? seconds : average + (seconds - average) * Weight;
    _endpoint->Post({.kind = ConnectionEvent::EKind::PingChanged, .connection = line.connection, .due = _now});
}

/// The library keeps a place for whoever calls, also when no further word comes. The oldest of these calls give way
/// when they hold a quarter of an address's places, or half of all.
void Host::WatchCalls() {
    const EndpointSettings& settings = _endpoint->Settings();
    std::vector<size_t> places;
    for (size_t i = 0; i < _calls.size(); ++i) {
        const ENetPeer& peer = _host->peers[i];
        if (peer.state == ENET_PEER_STATE_ACKNOWLEDGING_CONNECT || peer.state == ENET_PEER_STATE_CONNECTION_PENDING) {
            if (_calls[i].id != peer.connectID) {
                _calls[i] = {peer.connectID, _now};
            }
            places.push_back(i);
        }
    }
    std::ranges::sort(places, std::greater(), [this](size_t place) { return _calls[place].since; });
    std::map<uint32_t, size_t> countByAddress;
    for (size_t i = 0; i < places.size(); ++i) {
        ENetPeer& peer = _host->peers[places[i]];
        if (i > settings.mostLines / 2 || ++countByAddress[peer.address.host] > settings.mostLinesPerAddress / 4 + 1 ||
            SecondsBetween(_calls[places[i]].since, _now) > settings.timeoutSeconds) {
            enet_peer_reset(&peer);
        }
    }
}

/// Keeps a place free for who comes next. Of an address's places a third is for those who are known, and another for
/// who has just called and not had the time to say what he wants. So there is always one, whatever its neighbours do:
/// of all others the oldest give way.
void Host::WatchStrangers() {
    constexpr float SecondsToBecomeKnown = 1;
    const EndpointSettings& settings = _endpoint->Settings();
    const size_t third = settings.mostLinesPerAddress / 3;
    std::map<uint32_t, size_t> knownByAddress;
    std::map<uint32_t, size_t> strangersByAddress;
    size_t strangers = 0;
    for (const auto& line : _lines) {
        knownByAddress[line->peer->address.host] += line->isKnown;
    }
    for (size_t i = _lines.size(); i > 0; --i) { // the latest first
        Line& line = *_lines[i - 1];
        const uint32_t address = line.peer->address.host;
        const bool isKept = line.step == Line::EStep::Open && line.connection->_isKept;
        line.isKnown = isKept && (line.isKnown || knownByAddress[address]++ < third);
        if (line.isKnown) {
            continue;
        }
        const size_t most = settings.mostStrangersPerAddress;
        const bool hadTime = SecondsBetween(line.since, _now) > SecondsToBecomeKnown;
        if (++strangersByAddress[address] > (hadTime ? most : std::max(most, third)) ||
            ++strangers > std::max(most, settings.mostLines / 4)) {
            Drop(line, "Others want to come in, too");
        }
    }
}

void Host::WatchTimes() {
    const EndpointSettings& settings = _endpoint->Settings();
    for (size_t i = _lines.size(); i > 0; --i) {
        Line& line = *_lines[i - 1];
        SendAgainSoon(*line.peer);
        const bool isOpen = line.step == Line::EStep::Open;
        if (std::exchange(line.acknowledged, line.peer->lastReceiveTime) != line.peer->lastReceiveTime) {
            line.heard = _now;
        }
        if (SecondsBetween(isOpen ? line.heard : line.since, _now) > settings.timeoutSeconds) {
            Drop(line, isOpen ? Connection::TimedOut : "Nobody has answered");
        } else if (isOpen && SecondsBetween(line.pinged, _now) >= settings.pingSeconds) {
            Ping(line);
        }
    }
}

Line& Host::Add(ENetPeer& peer, bool isCaller) {
    _lines.push_back(
        std::make_unique<Line>(Line{.host = this, .peer = &peer, .isCaller = isCaller, .since = _now, .heard = _now}));
    peer.data = _lines.back().get();
    return *_lines.back();
}

void Host::Remove(Line& line) {
    if (line.connection) {
        line.connection->_isOpen = false;
        line.connection->_line = nullptr;
    }
    line.peer->data = nullptr;
    enet_peer_disconnect_now(line.peer, 0); // does nothing more when the line has ended
    std::erase_if(_lines, [&](const auto& other) { return other.get() == &line; });
}

void Host::Open(Line& line) {
    ENetAddress own{};
    enet_socket_get_address(_host->socket, &own);
    line.connection = std::make_shared<Connection>(_endpoint->Thread(), line, line.peer->connectID,
                                                   TextOf(line.peer->address), own.port);
    Enter(line, Line::EStep::Open);
    _endpoint->Post({.kind = ConnectionEvent::EKind::Connected, .connection = line.connection, .due = _now});
    Ping(line);
}

void Host::Enter(Line& line, Line::EStep step) {
    line.step = step;
    line.since = std::chrono::steady_clock::now();
}

void Host::Ping(Line& line) {
    line.pinged = _now;
    const Stamp stamp = StampNow();
    SendControl(line, PingStamp, {reinterpret_cast<const char*>(&stamp), sizeof(stamp)}, false);
}

void Host::SendControl(Line& line, uint8_t kind, std::string_view text, bool isReliable) {
    Packet packet(1 + text.size());
    packet.Bytes()[0] = kind;
    std::copy(text.begin(), text.end(), packet.Bytes().begin() + 1);
    Put(line, ControlChannel, std::move(packet), isReliable);
}

void Host::Drop(Line& line, const std::string& reason) {
    TellEnd(line, reason);
    Remove(line);
}

void Host::TellEnd(Line& line, const std::string& reason) {
    if (line.step == Line::EStep::Leaving) {
        return; // the end was told when the line began to leave
    }
    if (line.connection) {
        line.connection->_isOpen = false;
    }
    if (line.connection || line.isCaller) {
        _endpoint->Post({.kind = ConnectionEvent::EKind::Disconnected,
                         .connection = line.connection,
                         .reason = reason,
                         .due = std::max(line.due, _now)}); // after all that has arrived before
    }
}

} // namespace net
