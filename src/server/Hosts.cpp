#include "server/Hosts.h"

#include "core/logging/Logger.h"
#include "server/HostKey.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <charconv>
#include <sstream>

namespace server {

constexpr size_t MaxHosts = 500;
constexpr float MaxMatchSeconds = 300;

static bool IsLoopback(std::string_view address) {
    return address.starts_with("127.");
}

net::Text Room::AddressForPlayers() const {
    return IsLoopback(address) ? net::Text() : address;
}

static net::EndpointSettings EndpointOf(const HostsSettings& settings) {
    constexpr size_t MaxConnectionsPerAddress = 150; // a third of them reserved for accepted hosts
    constexpr size_t MaxUnprotectedPerAddress = 15;
    constexpr size_t MaxMessageSize = 16 * 1024;
    constexpr size_t MaxPendingBytes = 256 * 1024; // a returning host reports all its matches at once
    return {.application = ServersApplication,
            .port = settings.port,
            .address = settings.address,
            .maxConnections = MaxHosts,
            .maxConnectionsPerAddress = MaxConnectionsPerAddress,
            .maxUnprotectedPerAddress = MaxUnprotectedPerAddress,
            .maxMessageSize = MaxMessageSize,
            .maxPendingBytes = MaxPendingBytes};
}

/// Parses player ids in the format of TryToAdd: "7,8,9".
static std::vector<int32_t> ReadPlayers(const std::string& text) {
    std::vector<int32_t> players;
    std::istringstream words(text);
    for (std::string word; std::getline(words, word, ',');) {
        std::from_chars(word.data(), word.data() + word.size(), players.emplace_back());
    }
    return players;
}

Hosts::Hosts(net::Transport& transport, const HostsSettings& settings)
    : _server(transport, EndpointOf(settings)), _key(settings.key) {
    _server.Connected.Subscribe(_lifetime, [this](const auto& session) { OnConnected(session); });
    _server.Disconnected.Subscribe(
        _lifetime, [this](const auto& session, const std::string& reason) { OnDisconnected(*session, reason); });
    _server.Scheduler().After(_lifetime, MaxMatchSeconds, [this] { _isNew = false; });
}

void Hosts::OnConnected(const std::shared_ptr<net::Session>& session) {
    if (_key.empty() && IsLoopback(session->GetConnection().RemoteAddress())) {
        return Accept(session);
    }
    const std::string challenge = CreateSecret();
    const std::weak_ptr<net::Session> weak = session; // weak, because the session holds its handlers
    session->AddMessageHandler<net::SignatureDtoS2S>(
        _lifetime, [this, weak, challenge, isUsed = false](const net::SignatureDtoS2S& message) mutable {
            const bool isProven = !isUsed && IsSignature(message.Signature.value_or(""), _key, challenge);
            isUsed = true;
            isProven ? Accept(weak.lock()) : Refuse(*weak.lock());
        });
    session->SendReliableMessageOrdered(net::ChallengeDtoS2S{challenge});
}

void Hosts::Refuse(net::Session& session) {
    const std::string address = session.GetConnection().RemoteAddress();
    if (_refused.size() < MaxHosts && _refused.insert(address).second) {
        core::Logger::LogError("Refused the host at {0}: its key is missing or wrong", address);
    }
    session.SendReliableMessageOrdered(
        net::ErrorDtoS2C{net::MorvanthNetworkErrors::IllegalServerState, "The key is missing or wrong"});
    session.GetConnection().Close("Wrong key");
}

void Hosts::Accept(const std::shared_ptr<net::Session>& session) {
    _refused.erase(session->GetConnection().RemoteAddress());
    session->GetConnection().Protect();
    const auto host = _hosts.emplace_back(std::make_shared<Host>(Host{.session = session}));
    const std::weak_ptr<Host> weak = host; // weak, because the host holds the session and its handlers
    const auto on = [&]<class T>(void (*handle)(Hosts&, Host&, const T&)) {
        session->AddMessageHandler<T>(_lifetime, [this, weak, handle](const T& message) {
            if (const auto sender = weak.lock()) {
                handle(*this, *sender, message);
            }
        });
    };
    on(+[](Hosts&, Host& sender, const net::RegisterGameServerDtoS2S& message) {
        const std::string own = message.Address.value_or("");
        sender.address = own.empty() ? sender.session->GetConnection().RemoteAddress() : own;
        if (std::exchange(sender.port, message.Port) == 0) { // log once: the port changes with every match
            core::Logger::Log(core::Format("Host {0} registered, first match port {1}", sender.address, sender.port),
                              core::LogLevel::Info);
        }
    });
    on(+[](Hosts&, Host& sender, const net::GameServerServerInfoDtoS2C& message) { sender.room = message.Status; });
    session->AddMessageHandler<net::CreateMatchResponceDtoS2S>(
        _lifetime, [this, weak](const net::CreateMatchResponceDtoS2S& message) {
            if (const auto sender = weak.lock()) {
                OnCreated(sender, message);
            }
        });
    on(+[](Hosts& hosts, Host& sender, const net::EndMatchResponceDtoS2S& message) {
        if (const std::optional<int32_t> match = hosts.FindRoom(sender, message.RoomId)) {
            hosts._matches.erase(*match);
            hosts.Ended(*match);
        }
    });
    on(+[](Hosts& hosts, Host& sender, const net::TryToAddDtoS2S& message) {
        const std::optional<int32_t> match = hosts.FindRoom(sender, message.RoomId);
        if (message.IsFound && match) {
            hosts.Added(*match, ReadPlayers(message.PlayerId.value_or("")));
        }
    });
    session->SendReliableMessageOrdered(net::AcceptedDtoS2S());
}

void Hosts::OnDisconnected(const net::Session& session, const std::string& reason) {
    const auto host = std::ranges::find_if(_hosts, [&](const auto& other) { return other->session.get() == &session; });
    if (host == _hosts.end()) {
        return;
    }
    const auto lost = *host;
    _hosts.erase(host);
    core::Logger::Log(core::Format("Host {0}:{1} disconnected", lost->address, lost->port), core::LogLevel::Info);
    std::vector<int32_t> matches;
    for (const auto& [number, match] : _matches) {
        if (match.host == lost) {
            matches.push_back(number);
            if (match.room != 0 && reason != net::Connection::ProgramEnded) {
                _silentRooms.insert(match.room);
                _server.Scheduler().After(_lifetime, MaxMatchSeconds,
                                          [this, room = match.room] { _silentRooms.erase(room); });
            }
        }
    }
    for (const int32_t match : matches) {
        _matches.erase(match);
        Ended(match);
    }
}

void Hosts::OnCreated(const std::shared_ptr<Host>& host, const net::CreateMatchResponceDtoS2S& message) {
    int32_t number = message.MatchUid;
    // Adds a match that was already running when the host registered.
    if (number == 0 && message.RoomId != 0 && !FindRoom(*host, message.RoomId) && CanReturn(message.RoomId)) {
        _matches[number = ++_lastMatch] = {.host = host};
    }
    const auto match = _matches.find(number);
    if (match == _matches.end() || match->second.host != host || match->second.room != 0) {
        return;
    }
    if (message.RoomId == 0) {
        _matches.erase(match);
        return Ended(number);
    }
    match->second.room = message.RoomId;
    _silentRooms.erase(message.RoomId);
    Opened(number, Room{host->address, host->port, message.RoomId, message.MatchData.value_or(net::MatchDataDto())});
}

bool Hosts::CanReturn(int32_t room) const {
    // A host can return before this end has noticed that its old connection is lost.
    return _isNew || _silentRooms.contains(room) ||
           std::ranges::any_of(_matches, [&](const auto& match) { return match.second.room == room; });
}

std::optional<int32_t> Hosts::FindRoom(const Host& host, int32_t room) const {
    const auto found = std::ranges::find_if(_matches, [&](const auto& match) {
        return room != 0 && match.second.host.get() == &host && match.second.room == room;
    });
    return found != _matches.end() ? std::optional(found->first) : std::nullopt;
}

std::optional<int32_t> Hosts::RequestMatch(const net::MatchDataDto& match, size_t people) {
    const auto host = std::ranges::max_element(_hosts, {}, [](const auto& other) { return other->room; });
    if (host == _hosts.end() || (*host)->room <= 0) {
        return {};
    }
    --(*host)->room; // estimates how many more matches the host can run, until it reports the number itself
    _matches[++_lastMatch] = {.host = *host};
    (*host)->session->SendReliableMessageOrdered(net::CreateMatchRequestDtoS2S{
        _lastMatch, match.RoomMode, match.SubMode, static_cast<int32_t>(people), match.Scene});
    return _lastMatch;
}

bool Hosts::HasUnreadyHost() const {
    return std::ranges::any_of(_hosts, [](const auto& host) { return host->room == HostNotReady; });
}

void Hosts::TryToAdd(int32_t match, const std::vector<int32_t>& players) {
    const auto found = _matches.find(match);
    if (found != _matches.end() && found->second.room != 0) {
        found->second.host->session->SendReliableMessageOrdered(
            net::TryToAddDtoS2S{found->second.room, false, fmt::format("{}", fmt::join(players, ","))});
    }
}

void Hosts::Update(float deltaSeconds) {
    for (auto& [number, match] : _matches) {
        match.secondsToWait -= deltaSeconds;
        if (match.room == 0 && match.secondsToWait < 0) {
            // This ends all matches of the host, but only in a later frame.
            match.host->session->GetConnection().Close("No response to a match request");
        }
    }
}

} // namespace server
