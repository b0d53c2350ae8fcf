#include "net/transport/MatchMakingNetworkService.h"

namespace net {

void MatchMakingNetworkService::EnterQueue(game::EGameMode gameMode, game::EGameSubMode gameSubMode, game::EScene scene,
                                           const std::string& playerId) {
    if (CurrentSession()) {
        core::Logger::Log("Sending Find Match message");
        CurrentSession()->SendReliableMessage(FindMatchDtoC2S{.RoomMode = static_cast<GameRoomMode>(gameMode),
                                                              .PlayerId = playerId,
                                                              .SubMode = static_cast<int32_t>(gameSubMode),
                                                              .Scene = static_cast<int32_t>(scene)});
    }
}

void MatchMakingNetworkService::Introduce(const CompanyDtoC2S& company) {
    if (CurrentSession()) {
        CurrentSession()->SendReliableMessageOrdered(company);
    }
}

void MatchMakingNetworkService::LeaveQueue() {
    if (CurrentSession()) {
        CurrentSession()->SendMessage(LeaveQueueDtoA2A());
    }
}

void MatchMakingNetworkService::AskForMatchStatus(int32_t roomId) {
    if (CurrentSession()) {
        CurrentSession()->SendReliableMessage(PlayerReconnectMessageC2S{.RoomId = roomId});
    }
}

void MatchMakingNetworkService::OnConnected(Session& session) {
    core::Logger::Log("Match Making server Connected.");
    _makingPlayerInfo.reset(); // left over from an earlier connection
    _others.reset();
    session.AddMessageHandler<MatchFoundDtoS2C>(core::Method<&MatchMakingNetworkService::OnMatchFound>(this));
    session.AddMessageHandler<OthersDtoS2C>(core::Method<&MatchMakingNetworkService::OnOthers>(this));
    session.AddMessageHandler<MatchMakingPlayerInfoDtoS2C>(
        core::Method<&MatchMakingNetworkService::OnPlayerInfo>(this));
    session.AddMessageHandler<PlayerReconnectMessageS2C>(core::Method<&MatchMakingNetworkService::OnMatchStatus>(this));
}

void MatchMakingNetworkService::OnDisconnected(const Session* session) {
    core::Logger::Log("Match Making server Disconnected. Session {0}", session ? core::ToText(session->Id()) : "");
}

void MatchMakingNetworkService::OnError(MorvanthNetworkErrors code, const std::string& text) {
    DisconnectSilently(); // first, because a listener may open a new connection
    AbstractNetwork::OnError(code, text);
}

void MatchMakingNetworkService::OnPlayerInfo(const MatchMakingPlayerInfoDtoS2C& message) {
    _makingPlayerInfo = message;
    _others = std::exchange(_newOthers, {});
}

void MatchMakingNetworkService::OnMatchStatus(const PlayerReconnectMessageS2C& message) {
    MainThreadScheduler::ScheduleOnMainThread([&] { _matchStatus(message.GameState); });
}

void MatchMakingNetworkService::OnMatchFound(const MatchFoundDtoS2C& message) {
    MainThreadScheduler::ScheduleOnMainThread([&] {
        _matchFound(message.ServerAddress.value_or(RemoteAddress()), message.ServerPort, message.RoomId,
                    message.MatchData.value_or(MatchDataDto()));
    });
}

} // namespace net
