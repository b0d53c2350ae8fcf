#include "server/MatchMaking.h"

#include "core/logging/Logger.h"
#include "server/Names.h"

#include <algorithm>
#include <cmath>

namespace server {

static void LogInfo(const std::string& line) {
    core::Logger::Log(line, core::LogLevel::Info);
}

static const net::FindMatchDtoC2S AnyMatch{.RoomMode = net::GameRoomMode::Unknown, .SubMode = -1, .Scene = -1};

/// Whether both players come from the same match.
static bool AreFriends(const net::CompanyDtoC2S& one, const net::CompanyDtoC2S& other) {
    return one.RoomId != 0 && one.RoomId == other.RoomId;
}

template <class TPlayer>
static size_t CountFriends(const std::vector<TPlayer>& players, const TPlayer& player) {
    return static_cast<size_t>(std::ranges::count_if(
        players, [&](const TPlayer& other) { return AreFriends(other.company, player.company); }));
}

/// Counts the slots that a group needs, including those reserved for friends who may still arrive.
template <class TPlayer>
static size_t CountSlots(const std::vector<TPlayer>& players) {
    size_t slots = 0;
    for (auto player = players.begin(); player != players.end(); ++player) {
        const auto isFriend = [&](const TPlayer& other) { return AreFriends(other.company, player->company); };
        if (std::none_of(players.begin(), player, isFriend)) { // count each circle of friends once, at its first player
            const auto there = std::max<std::ptrdiff_t>(std::count_if(player, players.end(), isFriend), 1);
            slots += static_cast<size_t>(std::max<std::ptrdiff_t>(there, player->company.People));
        }
    }
    return slots;
}

MatchMaking::MatchMaking(net::Server& server, Hosts& hosts, MatchCatalogue catalogue,
                         const MatchMakingSettings& settings)
    : _hosts(hosts),
      _catalogue(std::move(catalogue)),
      _settings(settings),
      _arrivals(server.Scheduler(), core::LogLevel::Info),
      _departures(server.Scheduler(), core::LogLevel::Info) {
    server.Connected.Subscribe(_lifetime, [this](const auto& session) { OnConnected(session); });
    server.Disconnected.Subscribe(
        _lifetime, [this](const auto& session, const std::string& reason) { OnDisconnected(session, reason); });
    hosts.Opened.Subscribe(_lifetime, [this](int32_t match, const Room& room) { OnOpened(match, room); });
    hosts.Added.Subscribe(_lifetime, [this](int32_t match, const auto& players) { OnAdded(match, players); });
    hosts.Ended.Subscribe(_lifetime, [this](int32_t match) { OnEnded(match); });
}

void MatchMaking::OnConnected(const std::shared_ptr<net::Session>& session) {
    _arrivals.Log(core::Format("{0} connected", session->GetConnection().RemoteEndPoint()));
    _clients[session] = {.id = ++_lastClient};
    const std::weak_ptr<net::Session> weak = session; // weak: a strong reference would create a cycle
    session->AddMessageHandler<net::FindMatchDtoC2S>(
        _lifetime, [this, weak](const net::FindMatchDtoC2S& request) { Enqueue(weak.lock(), request); });
    session->AddMessageHandler<net::CompanyDtoC2S>(
        _lifetime, [this, weak](const net::CompanyDtoC2S& company) { SetCompany(weak.lock(), company); });
    session->AddMessageHandler<net::LeaveQueueDtoA2A>(_lifetime, [this, weak](const net::LeaveQueueDtoA2A& message) {
        const auto leavingClient = weak.lock();
        Dequeue(*leavingClient);
        leavingClient->SendReliableMessage(message);
    });
    // Sent by players who have lost the connection to their match.
    session->AddMessageHandler<net::PlayerReconnectMessageC2S>(
        _lifetime, [this, weak](const net::PlayerReconnectMessageC2S& message) {
            const auto state = IsRunning(message.RoomId)         ? net::GameRoomState::InGame
                               : _hosts.IsSilent(message.RoomId) ? net::GameRoomState::Silent
                                                                 : net::GameRoomState::Ended;
            if (state == net::GameRoomState::Silent) {
                constexpr float SecondsToLeave = 2; // games try to reconnect once more before they ask the player
                _closedRooms.emplace(message.RoomId, SecondsToLeave);
            }
            weak.lock()->SendReliableMessageOrdered(net::PlayerReconnectMessageS2C{.GameState = state});
        });
}

void MatchMaking::OnDisconnected(const std::shared_ptr<net::Session>& session, const std::string& reason) {
    _departures.Log(core::Format("{0} disconnected: {1}", session->GetConnection().RemoteEndPoint(), reason));
    Dequeue(*session);
    _clients.erase(session);
}

void MatchMaking::SetCompany(const std::shared_ptr<net::Session>& session, const net::CompanyDtoC2S& company) {
    const int32_t most = static_cast<int32_t>(_settings.matchSize);
    _clients.at(session).company = {SanitizeName(company.Name.value_or("")), company.RoomId,
                                    std::clamp(company.People, 0, most)};
    for (const Group& group : _groups) {
        const auto player = std::ranges::find(group.players, session, &Player::session);
        // The player was grouped before their friends were known, so another group may suit them better.
        if (player != group.players.end() && !group.pendingMatch) {
            const net::FindMatchDtoC2S request = player->request;
            Dequeue(*session);
            return Enqueue(session, request);
        }
    }
}

void MatchMaking::Enqueue(const std::shared_ptr<net::Session>& session, const net::FindMatchDtoC2S& request) {
    for (const Group& group : _groups) {
        const auto waiting = std::ranges::find(group.players, session, &Player::session);
        if (waiting != group.players.end() && (group.pendingMatch || waiting->request == request)) {
            return SendQueueStatus(group, static_cast<size_t>(waiting - group.players.begin()));
        }
    }
    session->GetConnection().Protect();
    const ClientState& client = _clients.at(session);
    Player player{session, request, client.id, client.company};
    if (client.match) {
        if (_running.contains(*client.match)) {
            return SendToMatch(player, *client.match);
        }
        const auto group = std::ranges::find(_groups, client.match, &Group::pendingMatch);
        group->players.push_back(std::move(player));
        return SendQueueStatus(*group, group->players.size() - 1);
    }
    Dequeue(*session); // withdraws any earlier request
    MatchCatalogue matches = Choose(_catalogue, request);
    if (matches.empty()) {
        session->SendReliableMessageOrdered(
            net::ErrorDtoS2C{net::MorvanthNetworkErrors::IllegalServerState, "This server doesn't offer such matches"});
        return;
    }
    Group* group = FindGroup(player);
    if (!group) {
        group = &_groups.emplace_back(Group{{}, std::move(matches), _settings.waitSeconds, {}});
    }
    group->matches = Choose(group->matches, request);
    group->players.push_back(std::move(player));
    SendQueueStatus(*group, group->players.size() - 1); // the others are updated within a second
}

MatchMaking::Group* MatchMaking::FindGroup(const Player& player, const Group* own) {
    const auto slots = static_cast<size_t>(std::max(player.company.People, 1));
    Group* best = nullptr;
    size_t most = 0; // friends in the best group so far
    for (Group& group : _groups) {
        const size_t friends = CountFriends(group.players, player);
        const bool hasSlot = friends > 0 ? group.players.size() < _settings.matchSize
                                         : CountSlots(group.players) + slots <= _settings.matchSize;
        if (&group != own && !group.pendingMatch && hasSlot && (!best || friends > most) &&
            !Choose(group.matches, player.request).empty()) {
            best = &group;
            most = friends;
        }
    }
    return best;
}

void MatchMaking::Dequeue(const net::Session& session) {
    for (Group& group : _groups) {
        std::erase_if(group.players, [&](const Player& player) { return player.session.get() == &session; });
    }
    RefreshMatches();
}

void MatchMaking::RefreshMatches() {
    std::erase_if(_groups, [](const Group& group) { return group.players.empty() && !group.pendingMatch; });
    for (Group& group : _groups) {
        if (!group.pendingMatch) {
            group.matches = _catalogue;
            for (const Player& player : group.players) {
                group.matches = Choose(std::move(group.matches), player.request);
            }
        }
    }
}

void MatchMaking::Update(float deltaSeconds) {
    _hosts.Update(deltaSeconds);
    for (auto& [room, secondsToLeave] : _closedRooms) {
        secondsToLeave -= deltaSeconds;
    }
    std::erase_if(_closedRooms,
                  [&](const auto& room) { return !_hosts.IsSilent(room.first) && !IsRunning(room.first); });
    for (Group& group : _groups) {
        const float before = std::exchange(group.secondsLeft, group.secondsLeft - deltaSeconds);
        const bool isNextSecond = std::ceil(before) != std::ceil(group.secondsLeft);
        if (isNextSecond && !group.pendingMatch) {
            TryRunningMatches(group);
        }
        if (!group.pendingMatch && (group.secondsLeft <= 0 || group.players.size() >= _settings.matchSize)) {
            // The request is repeated every frame while all hosts are full.
            group.pendingMatch = _hosts.RequestMatch(group.matches.front(), group.players.size());
            if (group.pendingMatch) {
                PutLast(_catalogue, group.matches.front());
                for (const Player& player : group.players) {
                    _clients.at(player.session).match = group.pendingMatch;
                }
            }
        }
        for (size_t i = 0; isNextSecond && i < group.players.size(); ++i) {
            SendQueueStatus(group, i);
        }
    }
}

void MatchMaking::TryRunningMatches(Group& group) {
    constexpr float LastSeconds = 2;
    const auto idsOf = [&](auto condition) {
        std::vector<int32_t> ids;
        for (const Player& player : group.players) {
            if (condition(player)) {
                ids.push_back(player.id);
            }
        }
        return ids;
    };
    // Starts after the match that was tried last, which may have refused the players.
    const auto findNext = [&](auto condition) {
        const auto next = std::find_if(_running.upper_bound(group.lastTried), _running.end(), condition);
        return next != _running.end() ? next : std::ranges::find_if(_running, condition);
    };
    const auto lateFriendsOf = [&](const Running& match) {
        return idsOf(
            [&](const Player& player) { return HasFriends(match, player) && Suits(match.room.match, player.request); });
    };
    const auto withFriends = findNext(
        [&](const auto& running) { return !IsClosed(running.first) && !lateFriendsOf(running.second).empty(); });
    if (withFriends != _running.end()) {
        group.lastTried = withFriends->first;
        return _hosts.TryToAdd(withFriends->first, lateFriendsOf(withFriends->second));
    }
    if (CountSlots(group.players) > group.players.size() && group.secondsLeft > LastSeconds) {
        return; // the group waits, because friends may still arrive and join it
    }
    const auto fits = [&](const auto& running) {
        return !IsClosed(running.first) && std::ranges::all_of(group.players, [&](const Player& player) {
            return Suits(running.second.room.match, player.request);
        });
    };
    if (const auto next = findNext(fits); next != _running.end()) {
        group.lastTried = next->first;
        _hosts.TryToAdd(next->first, idsOf([](const Player&) { return true; }));
    }
}

bool MatchMaking::HasFriends(const Running& match, const Player& player) {
    return (player.company.RoomId != 0 && player.company.RoomId == match.room.id) ||
           std::ranges::any_of(match.players,
                               [&](const auto& other) { return AreFriends(other.second, player.company); });
}

void MatchMaking::OnOpened(int32_t match, const Room& room) {
    _running[match] = {room, {}};
    const auto closed = _closedRooms.find(room.id);
    if (closed != _closedRooms.end() && closed->second > 0) { // nobody can have left yet
        _closedRooms.erase(closed);
    }
    size_t players = 0;
    if (const auto group = std::ranges::find(_groups, match, &Group::pendingMatch); group != _groups.end()) {
        for (const Player& player : group->players) {
            SendToMatch(player, match);
        }
        players = group->players.size();
        _groups.erase(group);
    }
    LogInfo(core::Format(players > 0 ? "Match opened at {0}:{1} for {2} players" : "Match running at {0}:{1}",
                         room.address, room.port, players));
}

void MatchMaking::OnAdded(int32_t match, const std::vector<int32_t>& ids) {
    const auto running = _running.find(match);
    for (const int32_t id : ids) {
        for (const Group& group : _groups) {
            const auto player = std::ranges::find(group.players, id, &Player::id);
            if (player != group.players.end() && !group.pendingMatch && running != _running.end() && !IsClosed(match) &&
                Suits(running->second.room.match, player->request)) {
                const auto session = player->session;
                SendToMatch(*player, match);
                Dequeue(*session);
                break;
            }
        }
    }
}

void MatchMaking::OnEnded(int32_t match) {
    const bool hadBegun = _running.erase(match) > 0;
    for (auto& [session, client] : _clients) {
        if (client.match != match) {
            continue;
        }
        client.match.reset();
        if (hadBegun) { // otherwise the player is still queued, and gets another match
            session->SendReliableMessageOrdered(
                net::ErrorDtoS2C{net::MorvanthNetworkErrors::IllegalServerState, "The match no longer exists"});
        }
    }
    if (const auto group = std::ranges::find(_groups, match, &Group::pendingMatch); group != _groups.end()) {
        group->pendingMatch.reset(); // the next update requests a new match, possibly from the same host

        std::vector<Player> others; // players whose request has changed since they were assigned to this match
        std::erase_if(group->players, [&](const Player& player) {
            const bool isOther = !Suits(group->matches.front(), player.request);
            if (isOther) {
                others.push_back(player);
            }
            return isOther;
        });
        RefreshMatches();
        for (const Player& player : others) {
            Enqueue(player.session, player.request);
        }
    }
}

void MatchMaking::SendToMatch(const Player& player, int32_t match) {
    auto& [room, players] = _running.at(match);
    player.session->SendReliableMessageOrdered(
        net::MatchFoundDtoS2C{room.AddressForPlayers(), room.port, room.id, room.match, player.request.PlayerId});
    players[player.id] = player.company;
    _clients.at(player.session).match = match;
}

bool MatchMaking::IsRunning(int32_t room) const {
    return std::ranges::any_of(_running, [&](const auto& match) { return match.second.room.id == room; });
}

bool MatchMaking::IsClosed(int32_t match) const {
    const auto players =
        std::ranges::count_if(_clients, [&](const auto& client) { return client.second.match == match; });
    return static_cast<size_t>(players) >= _settings.matchSize || _closedRooms.contains(_running.at(match).room.id);
}

void MatchMaking::SendQueueStatus(const Group& group, size_t index) {
    net::FindMatchDtoC2S nothing = AnyMatch;
    nothing.PlayerId = group.players[index].request.PlayerId;
    if (group.players.size() > 1) {
        SendGroupMembers(group, index);
    } else if (!group.pendingMatch && group.players[index].request != nothing) {
        SendAlternative(group);
    }
    using Place = net::MatchMakingPlayerInfoDtoS2C;
    const net::MatchDataDto& match = group.matches.front();
    const int32_t soonest = group.pendingMatch ? 1 : _hosts.HasUnreadyHost() ? Place::HasNoPort : Place::IsFull;
    const auto seconds = static_cast<int32_t>(std::ceil(group.secondsLeft));
    group.players[index].session->SendReliableMessageOrdered(
        Place{match.RoomMode, match.SubMode, static_cast<int32_t>(index + 1), seconds > 0 ? seconds : soonest});
}

void MatchMaking::SendGroupMembers(const Group& group, size_t index) {
    net::OthersDtoS2C others{.Names = std::vector<net::Text>()};
    for (size_t i = 0; i < group.players.size(); ++i) {
        if (i != index) {
            others.Names->push_back(group.players[i].company.Name);
        }
    }
    group.players[index].session->SendReliableMessageOrdered(others);
}

void MatchMaking::SendAlternative(const Group& group) {
    Player player = group.players.front();
    player.request = AnyMatch;
    net::OthersDtoS2C others{.Names = std::vector<net::Text>()};
    if (const Group* waiting = FindGroup(player, &group)) {
        for (const Player& other : waiting->players) {
            others.Names->push_back(other.company.Name);
        }
        others.Match = waiting->matches.front();
    } else if (const auto running =
                   std::ranges::find_if(_running, [&](const auto& match) { return HasFriends(match.second, player); });
               running != _running.end()) {
        for (const auto& [id, other] : running->second.players) {
            if (other.Name != player.company.Name) { // the player may have left this match
                others.Names->push_back(other.Name);
            }
        }
        others.Match = running->second.room.match;
    }
    if (!others.Names->empty()) {
        player.session->SendReliableMessageOrdered(others);
    }
}

} // namespace server
