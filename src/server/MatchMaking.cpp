#include "server/MatchMaking.h"

#include "core/logging/Logger.h"

#include <algorithm>
#include <cmath>

namespace server {

static void Tell(const std::string& line) {
    core::Logger::Log(line, core::LogLevel::Info);
}

MatchMaking::MatchMaking(net::Server& server, Hosts& hosts, Offer offer, const MatchMakingSettings& settings)
    : _hosts(hosts),
      _offer(std::move(offer)),
      _settings(settings),
      _arrivals(server.Scheduler(), core::LogLevel::Info),
      _departures(server.Scheduler(), core::LogLevel::Info) {
    server.Connected.Subscribe(_lifetime, [this](const auto& session) { OnConnected(session); });
    server.Disconnected.Subscribe(
        _lifetime, [this](const auto& session, const std::string& reason) { OnDisconnected(session, reason); });
    hosts.Opened.Subscribe(_lifetime, [this](int32_t match, const Room& room) { OnOpened(match, room); });
    hosts.Added.Subscribe(_lifetime, [this](int32_t match, int32_t player) { OnAdded(match, player); });
    hosts.Lost.Subscribe(_lifetime, [this](int32_t match) { OnLost(match); });
    hosts.Ended.Subscribe(_lifetime, [this](int32_t match) { Forget(match); });
}

void MatchMaking::OnConnected(const std::shared_ptr<net::Session>& session) {
    _arrivals.Log(core::Format("{0} is here", session->Line().RemoteEndPoint()));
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
    _departures.Log(core::Format("{0} has left: {1}", session->Line().RemoteEndPoint(), reason));
    Leave(*session);
    _theirs.erase(session);
}

void MatchMaking::Enter(const std::shared_ptr<net::Session>& session, const net::FindMatchDtoC2S& wish) {
    for (const Group& group : _groups) {
        const auto asked = std::ranges::find(group.players, session, &Player::session);
        if (asked != group.players.end() && (group.asked || asked->wish == wish)) {
            return TellPlace(group, static_cast<size_t>(asked - group.players.begin()));
        }
    }
    Player player{session, wish, ++_lastPlayer};
    if (const auto own = _theirs.find(session); own != _theirs.end()) {
        if (_running.contains(own->second)) {
            return Send(player, own->second);
        }
        const auto group = std::ranges::find(_groups, own->second, &Group::asked);
        group->players.push_back(std::move(player));
        return TellPlace(*group, group->players.size() - 1);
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
    group->players.push_back(std::move(player));
    TellPlace(*group, group->players.size() - 1); // the others hear of it within a second
}

void MatchMaking::Leave(const net::Session& session) {
    for (Group& group : _groups) {
        std::erase_if(group.players, [&](const Player& player) { return player.session.get() == &session; });
    }
    ChooseAgain();
}

void MatchMaking::ChooseAgain() {
    std::erase_if(_groups, [](const Group& group) { return group.players.empty() && !group.asked; });
    for (Group& group : _groups) {
        if (!group.asked) {
            group.matches = _offer;
            for (const Player& player : group.players) {
                group.matches = Choose(std::move(group.matches), player.wish);
            }
        }
    }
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
            if (group.asked) {
                PutLast(_offer, group.matches.front());
                for (const Player& player : group.players) {
                    _theirs[player.session] = *group.asked;
                }
            }
        }
    }
}

void MatchMaking::LookForPlaces(const Group& group) {
    for (const Player& player : group.players) {
        const auto fits = [&](const auto& running) {
            return !IsFull(running.first) && Suits(running.second.match, player.wish);
        };
        if (const auto running = std::ranges::find_if(_running, fits); running != _running.end()) {
            _hosts.TryToAdd(running->first, player.number);
        }
    }
}

void MatchMaking::OnOpened(int32_t match, const Room& room) {
    _running[match] = room;
    size_t players = 0;
    if (const auto group = std::ranges::find(_groups, match, &Group::asked); group != _groups.end()) {
        for (const Player& player : group->players) {
            Send(player, match);
        }
        players = group->players.size();
        _groups.erase(group);
    }
    Tell(core::Format(players > 0 ? "A match begins at {0}:{1}, players: {2}" : "There is a match at {0}:{1}",
                      room.address, room.port, players));
}

void MatchMaking::OnAdded(int32_t match, int32_t number) {
    for (const Group& group : _groups) {
        const auto player = std::ranges::find(group.players, number, &Player::number);
        if (player != group.players.end() && !group.asked && _running.contains(match) && !IsFull(match)) {
            const auto session = player->session;
            Send(*player, match);
            return Leave(*session);
        }
    }
}

void MatchMaking::OnLost(int32_t match) {
    const bool hadBegun = _running.contains(match);
    for (const auto& [session, own] : _theirs) {
        if (hadBegun && own == match) {
            session->SendReliableMessageOrdered(
                net::ErrorDtoS2C{net::MorvanthNetworkErrors::IllegalServerState, "The match's server is gone"});
        }
    }
    Forget(match);
    if (const auto group = std::ranges::find(_groups, match, &Group::asked); group != _groups.end()) {
        group->asked.reset(); // and another host is asked

        std::vector<Player> others; // who have left and come back with another wish meanwhile
        std::erase_if(group->players, [&](const Player& player) {
            const bool isOther = !Suits(group->matches.front(), player.wish);
            if (isOther) {
                others.push_back(player);
            }
            return isOther;
        });
        ChooseAgain();
        for (const Player& player : others) {
            Enter(player.session, player.wish);
        }
    }
}

void MatchMaking::Forget(int32_t match) {
    _running.erase(match);
    std::erase_if(_theirs, [&](const auto& player) { return player.second == match; });
}

void MatchMaking::Send(const Player& player, int32_t match) {
    const Room& room = _running.at(match);
    player.session->SendReliableMessageOrdered(
        net::MatchFoundDtoS2C{room.AddressFor(*player.session), room.port, room.id, room.match, player.wish.PlayerId});
    _theirs[player.session] = match;
}

bool MatchMaking::IsFull(int32_t match) const {
    const auto players = std::ranges::count_if(_theirs, [&](const auto& player) { return player.second == match; });
    return static_cast<size_t>(players) >= _settings.matchSize;
}

void MatchMaking::TellPlace(const Group& group, size_t index) {
    const net::MatchDataDto& match = group.matches.front();
    group.players[index].session->SendReliableMessageOrdered(
        net::MatchMakingPlayerInfoDtoS2C{match.RoomMode, match.SubMode, static_cast<int32_t>(index + 1),
                                         static_cast<int32_t>(std::ceil(std::max(group.secondsLeft, 0.0f)))});
}

} // namespace server
