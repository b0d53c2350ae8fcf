#pragma once

#include "net/transport/Broadcast.h"
#include "server/room/MatchResourceUsage.h"
#include "server/room/OnlineMatch.h"
#include "server/room/PlayerSlots.h"

namespace server {

/// Sends the match's state and events to the clients, and the full state to those who join or return.
class MatchBroadcaster final {
public:
    MatchBroadcaster(OnlineMatch& match, const PlayerSlots& slots, MatchResourceUsage& usage);

    /// Sends everything a client needs before it loads the map.
    void SendMatchInfo(Participant& participant);
    /// Sends a client the players and bots who have joined since the match info or the last call. A client that has
    /// reconnected receives all newcomers again.
    void SendNewPlayers(Participant& participant);
    void SendEverything(Participant& participant);
    /// Notifies a client that the match has started, once per connection.
    void SendStart(Participant& participant);
    void SendReconnect(Participant& participant, net::GameRoomState state);
    void SendEnd(Participant& participant);

    /// Announces a new player or bot to all clients, and sends them the full state again.
    void Announce(const players::PlayerInfo& newcomer);
    /// Sends the players' movement after each step and, several times a second, the changes to the match status.
    void SendStep(float stepSeconds);

private:
    void SendFullState(Participant& participant);
    template <class T>
    void Send(Participant& participant, const T& message) {
        participant.session->SendReliableMessageOrdered(message);
        _usage.OnMessage();
    }
    /// Sends a message to every client that receives match updates.
    template <class T>
    void SendToAll(const T& message, net::EDelivery delivery = net::EDelivery::ReliableOrdered);
    bool ShouldSend(const net::EntityRecord& record);

    OnlineMatch& _match;
    const PlayerSlots& _slots;
    MatchResourceUsage& _usage;
    net::Broadcast _broadcast;
    std::vector<players::PlayerInfo> _newcomers; // players and bots who have joined since the match was created
    int32_t _sentState = -1;                     // last match state sent
    float _sentSeconds = -1;                     // last clock value sent
    float _secondsToMatchState = 0;              // until the clock is sent again, even if nothing else has changed
    float _secondsToStatus = 0;
    core::Lifetime _lifetime;
};

} // namespace server
