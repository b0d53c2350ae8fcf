#include "server/MatchMaking.h"

#include "core/logging/Logger.h"

#include <algorithm>
#include <cmath>

namespace server {

static void Tell(const std::string& line) {
    core::Logger::Log(line, core::LogLevel::Info);
}

MatchMaking::MatchMaking(net::Server& server, Hosts& hosts, Offer offer, const MatchMakingSettings& settings)
    : _hosts(hosts), _offer(std::move(offer)), _settings(settings) {
    server.Connected.Subscribe(_lifetime, [this](const auto& session) { OnConnected(session); });
    server.Disconnected.Subscribe(
        _lifetime, [this](const auto& session, const std::string& reason) { OnDisconnected(session, reason); });
    hosts.Opened.Subscribe(_lifetime, [this](int32_t match, const Room& room) { OnOpened(match, room); });
    hosts.Added.Subscribe(_lifetime, [this](int32_t match, int32_t player) { OnAdded(match, player); });
    hosts.Lost.Subscribe(_lifetime, [this](int32_t match) { OnLost(match); });
    hosts.Ended.Subscribe(_lifetime, [this](int32_t match) { _running.erase(match); });
}

void MatchMaking::OnConnected(const std::shared_ptr<net::Session>& session) {
    Tell(core::Format("{0} is here", session->Line().RemoteEndPoint()));
    const std::weak_ptr<net::Session> weak = session; // which would otherwise hold itself
    session->AddMessageHandler<net::FindMatchDtoC2S>(
        _lifetime, [this, weak](const net::FindMatchDtoC2S& wish) { Enter(weak.lock(), wish); });
    session->AddMessageHandler<net::LeaveQueueDtoA2A>(_lifetime, [this, weak](const net::LeaveQueueDtoA2A& message) {
        const auto leaver = weak.lock();
        Leave(*leaver);
        leaver->SendReliableMessage(message);
    });
}

void MatchMaking::OnDisconnected(const std::shared_ptr<net::Session>& session, const std::string& reason) {
    Tell(core::Format("{0} has left: {1}", session->Line().RemoteEndPoint(), reason));
    Leave(*session);
}

void MatchMaking::Enter(const std::shared_ptr<net::Session>& session, const net::FindMatchDtoC2S& wish) {
    for (const Group& group : _groups) {
        const auto asked = std::ranges::find(group.players, session, &Player::session);
        if (asked != group.players.end() && asked->wish == wish) {
            return TellPlace(group, static_cast<size_t>(asked - group.players.begin()));
        }
    }
    Leave(*session); // who asks for something else
    Offer matches = Choose(_offer, wish);
    if (matches.empty()) {
        session->SendReliableMessageOrdered(
            net::ErrorDtoS2C{net::MorvanthNetworkErrors::IllegalServerState, "Nobody plays such matches here"});
        return;
    }
    auto group = std::ranges::find_if(_groups, [&](const Group& other) {
        return !other.asked && other.players.size() < _settings.matchSize && !Choose(other.matches, wish).empty();
    });
    if (group == _groups.end()) {
        group = _groups.insert(group, {{}, std::move(matches), _settings.waitSeconds, {}});
    }
    group->matches = Choose(group->matches, wish);
    group->players.push_back({session, wish, ++_lastPlayer});
    TellPlace(*group, group->players.size() - 1); // the others hear of it within a second
}

void MatchMaking::Leave(const net::Session& session) {
    for (Group& group : _groups) {
        if (std::erase_if(group.players, [&](const Player& player) { return player.session.get() == &session; })) {
            group.matches = _offer;
            for (const Player& player : group.players) {
                group.matches = Choose(std::move(group.matches), player.wish);
            }
        }
    }
    std::erase_if(_groups, [](const Group& group) { return group.players.empty(); });
}

void MatchMaking::Update(float deltaSeconds) {
    _hosts.Update(deltaSeconds);
    for (Group& group : _groups) {
        const float before = std::exchange(group.secondsLeft, group.secondsLeft - deltaSeconds);
        if (std::ceil(before) != std::ceil(group.secondsLeft)) {
            for (size_t i = 0; i < group.players.size(); ++i) {
                TellPlace(group, i);
            }
            if (!group.asked) {
                LookForPlaces(group);
            }
        }
        if (!group.asked && (group.secondsLeft <= 0 || group.players.size() >= _settings.matchSize)) {
            group.asked = _hosts.Ask(group.matches.front(), group.players.size()); // again and again when all are full
        }
    }
}

void MatchMaking::LookForPlaces(const Group& group) {
    for (const Player& player : group.players) {
        const auto fits = [&](const auto& running) {
            return running.second.players.size() < _settings.matchSize && Suits(running.second.room.match, player.wish);
        };
        if (const auto running = std::ranges::find_if(_running, fits); running != _running.end()) {
            _hosts.TryToAdd(running->first, player.number);
        }
    }
}

void MatchMaking::OnOpened(int32_t match, const Room& room) {
    Running& running = _running[match] = {room, {}};
    if (const auto group = std::ranges::find(_groups, match, &Group::asked); group != _groups.end()) {
        for (const Player& player : group->players) {
            Send(player, running);
        }
        _groups.erase(group);
    }
    Tell(core::Format("A match begins at {0}:{1}, players: {2}", room.address, room.port, running.players.size()));
}

void MatchMaking::OnAdded(int32_t match, int32_t number) {
    const auto running = _running.find(match);
    for (const Group& group : _groups) {
        const auto player = std::ranges::find(group.players, number, &Player::number);
        if (player != group.players.end() && !group.asked && running != _running.end() &&
            running->second.players.size() < _settings.matchSize) {
            const auto session = player->session;
            Send(*player, running->second);
            return Leave(*session);
        }
    }
}

void MatchMaking::OnLost(int32_t match) {
    if (const auto group = std::ranges::find(_groups, match, &Group::asked); group != _groups.end()) {
        group->asked.reset(); // and another host is asked
    }
    if (const auto running = _running.extract(match)) {
        for (const auto& player : running.mapped().players) {
            if (const auto session = player.lock()) {
                session->SendReliableMessageOrdered(
                    net::ErrorDtoS2C{net::MorvanthNetworkErrors::IllegalServerState, "The match's server is gone"});
            }
        }
    }
}

void MatchMaking::Send(const Player& player, Running& running) {
    const Room& room = running.room;
    player.session->SendReliableMessageOrdered(
        net::MatchFoundDtoS2C{room.AddressFor(*player.session), room.port, room.id, room.match, player.wish.PlayerId});
    running.players.push_back(player.session);
}

void MatchMaking::TellPlace(const Group& group, size_t index) {
    const net::MatchDataDto& match = group.matches.front();
    group.players[index].session->SendReliableMessageOrdered(
        net::MatchMakingPlayerInfoDtoS2C{match.RoomMode, match.SubMode, static_cast<int32_t>(index + 1),
                                         static_cast<int32_t>(std::ceil(std::max(group.secondsLeft, 0.0f)))});
}

} // namespace server
