#pragma once

#include "game/online/NetworkHelper.h"
#include "net/transport/NetworkService.h"

namespace net {

/// The address of a matchmaking queue.
struct QueueAddress {
    std::string Name;
    int32_t Port = 0;
};

/// Asks a queue whether one of its matches is still running. The queue knows immediately if the program that ran a
/// match has crashed.
class MatchStatusQuery final : public core::Extends<AbstractNetwork, core::IDisposable> {
public:
    MatchStatusQuery(Transport& transport, const game::NetworkSettings& settings)
        : Extends(transport, settings.MatchMakingApplication) {}

    core::Event<GameRoomState> Answered;
    /// Raised if the queue doesn't answer.
    core::Event<> Failed;

    /// Asks about one match at a time. Does nothing until the previous question has been answered or has failed.
    void Ask(const QueueAddress& queue, int32_t room) {
        if (!std::exchange(_isAsking, true)) {
            _room = room;
            Reconnect(); // makes failures count as errors even if an earlier connection succeeded
            Connect(queue.Name, queue.Port);
        }
    }
    void Forget() {
        _isAsking = false;
        DisconnectSilently();
    }

    void Dispose() override { Forget(); }

private:
    void OnConnected(Session& session) override {
        session.AddMessageHandler<PlayerReconnectMessageS2C>(core::Method<&MatchStatusQuery::OnAnswer>(this));
        session.SendReliableMessage(PlayerReconnectMessageC2S{.RoomId = _room});
    }
    void OnAnswer(const PlayerReconnectMessageS2C& message) {
        _isAsking = false;
        Disconnect();
        Answered(message.GameState);
    }
    void OnError(MorvanthNetworkErrors, const std::string&) override {
        Forget();
        Failed();
    }

    int32_t _room = 0;
    bool _isAsking = false;
};

} // namespace net
