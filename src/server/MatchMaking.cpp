#include "server/MatchMaking.h"

#include "core/logging/Logger.h"
#include "game/modes/GameModes.h"

#include <algorithm>
#include <cmath>

namespace server {

static void Tell(const std::string& line) {
    core::Logger::Log(line, core::LogLevel::Info);
}

MatchMaking::MatchMaking(net::Server& server, Rooms& rooms, const MatchMakingSettings& settings)
    : _rooms(rooms), _settings(settings) {
    server.Connected.Subscribe(_lifetime, [this](const auto& session) { OnConnected(session); });
    server.Disconnected.Subscribe(
        _lifetime, [this](const auto& session, const std::string& reason) { OnDisconnected(session, reason); });
}

void MatchMaking::OnConnected(const std::shared_ptr<net::Session>& session) {
    Tell(core::Format("{0} is here", session->Line().RemoteEndPoint()));
    const std::weak_ptr<net::Session> weak = session; // which would otherwise hold itself
    session->AddMessageHandler<net::FindMatchDtoC2S>(
        _lifetime, [this, weak](const net::FindMatchDtoC2S& message) { Enter(weak.lock(), message); });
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

void MatchMaking::Enter(const std::shared_ptr<net::Session>& session, const net::FindMatchDtoC2S& message) {
    Leave(*session); // who asks again wants something else
    const Wish wish(message);
    if (!wish.IsPossible()) {
        session->SendReliableMessageOrdered(
            net::ErrorDtoS2C{net::MorvanthNetworkErrors::IllegalServerState, "Nobody plays such matches here"});
        return;
    }
    auto group = std::find_if(_groups.begin(), _groups.end(), [&](const Group& other) {
        return other.players.size() < _settings.matchSize && other.wish.Fits(wish);
    });
    if (group == _groups.end()) {
        group = _groups.insert(group, {wish, {}, _settings.waitSeconds});
    }
    group->wish.Narrow(wish);
    group->players.push_back({session, message.PlayerId});
    Tell(core::Format("{0} is number {1} of {2} for {3}", session->Line().RemoteEndPoint(), group->players.size(),
                      _settings.matchSize, static_cast<game::EGameMode>(group->wish.Match().RoomMode)));
    TellPlaces(*group);
}

void MatchMaking::Leave(const net::Session& session) {
    for (Group& group : _groups) {
        if (std::erase_if(group.players, [&](const Player& player) { return player.session.get() == &session; })) {
            TellPlaces(group);
        }
    }
    std::erase_if(_groups, [](const Group& group) { return group.players.empty(); });
}

void MatchMaking::Update(float deltaSeconds) {
    for (Group& group : _groups) {
        const float before = std::exchange(group.secondsLeft, group.secondsLeft - deltaSeconds);
        if (std::ceil(before) != std::ceil(group.secondsLeft)) {
            TellPlaces(group);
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
    const net::MatchDataDto match = group.wish.Match();
    const Room room = _rooms.Open();
    Tell(core::Format("A match begins at {0}:{1}, room {2}, players: {3}", room.address, room.port, room.id,
                      group.players.size()));
    for (const Player& player : group.players) {
        player.session->SendReliableMessageOrdered(
            net::MatchFoundDtoS2C{room.address, room.port, room.id, match, player.id});
    }
}

void MatchMaking::TellPlaces(const Group& group) {
    const net::MatchDataDto match = group.wish.Match();
    int32_t place = 0;
    for (const Player& player : group.players) {
        player.session->SendReliableMessageOrdered(
            net::MatchMakingPlayerInfoDtoS2C{match.RoomMode, match.SubMode, ++place,
                                             static_cast<int32_t>(std::ceil(std::max(group.secondsLeft, 0.0f)))});
    }
}

} // namespace server
