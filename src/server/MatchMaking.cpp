#include "server/MatchMaking.h"

#include "core/logging/Logger.h"

#include <algorithm>
#include <cmath>

namespace server {

static void Tell(const std::string& line) {
    core::Logger::Log(line, core::LogLevel::Info);
}

MatchMaking::MatchMaking(net::Server& server, Rooms& rooms, Offer offer, const MatchMakingSettings& settings)
    : _rooms(rooms), _offer(std::move(offer)), _settings(settings) {
    server.Connected.Subscribe(_lifetime, [this](const auto& session) { OnConnected(session); });
    server.Disconnected.Subscribe(
        _lifetime, [this](const auto& session, const std::string& reason) { OnDisconnected(session, reason); });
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
        return other.players.size() < _settings.matchSize && !Choose(other.matches, wish).empty();
    });
    if (group == _groups.end()) {
        group = _groups.insert(group, {{}, std::move(matches), _settings.waitSeconds});
    }
    group->matches = Choose(group->matches, wish);
    group->players.push_back({session, wish});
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
    for (Group& group : _groups) {
        const float before = std::exchange(group.secondsLeft, group.secondsLeft - deltaSeconds);
        if (std::ceil(before) != std::ceil(group.secondsLeft)) {
            for (size_t i = 0; i < group.players.size(); ++i) {
                TellPlace(group, i);
            }
        }
    }
    const auto isReady = [this](const Group& group) {
        return group.secondsLeft <= 0 || group.players.size() >= _settings.matchSize;
    };
    std::for_each(_groups.begin(), _groups.end(), [&](const Group& group) {
        if (isReady(group)) {
            Begin(group);
        }
    });
    std::erase_if(_groups, isReady);
}

void MatchMaking::Begin(const Group& group) {
    const Room room = _rooms.Open();
    Tell(core::Format("A match begins at {0}:{1}, room {2}, players: {3}", room.address, room.port, room.id,
                      group.players.size()));
    for (const Player& player : group.players) {
        player.session->SendReliableMessageOrdered(
            net::MatchFoundDtoS2C{room.address, room.port, room.id, group.matches.front(), player.wish.PlayerId});
    }
}

void MatchMaking::TellPlace(const Group& group, size_t index) {
    const net::MatchDataDto& match = group.matches.front();
    group.players[index].session->SendReliableMessageOrdered(
        net::MatchMakingPlayerInfoDtoS2C{match.RoomMode, match.SubMode, static_cast<int32_t>(index + 1),
                                         static_cast<int32_t>(std::ceil(std::max(group.secondsLeft, 0.0f)))});
}

} // namespace server
