#pragma once

#include "net/transport/Broadcast.h"
#include "server/room/MatchResourceUsage.h"
#include "server/room/OnlineMatch.h"
#include "server/room/PlayerSlots.h"

namespace server {

/// Tells people of their match: each what is new to this one, and all what happens.
class MatchBroadcaster final {
public:
    MatchBroadcaster(OnlineMatch& match, const PlayerSlots& slots, MatchResourceUsage& usage);

    /// Tells what must be known before the map is loaded.
    void SendMatchInfo(Participant& participant);
    /// Tells who has entered since this person was told of the match.
    void SendNewPlayers(Participant& participant);
    void SendEverything(Participant& participant);
    /// Tells that the match begins, once over each line.
    void SendStart(Participant& participant);
    void SendReconnect(Participant& participant, net::GameRoomState state);
    void SendEnd(Participant& participant);

    /// Tells everybody of the newcomer, and how the match stands.
    void Announce(const players::PlayerInfo& newcomer);
    /// Tells what a step has changed.
    void SendStep(float stepSeconds);

private:
    void SendFullState(Participant& participant);
    template <class T>
    void Send(Participant& participant, const T& message) {
        participant.session->SendReliableMessageOrdered(message);
        _usage.OnMessage();
    }
    /// Tells all who are told of the match at all.
    template <class T>
    void SendToAll(const T& message, net::EDelivery delivery = net::EDelivery::ReliableOrdered);
    bool ShouldSend(const net::EntityRecord& record);

    OnlineMatch& _match;
    const PlayerSlots& _slots;
    MatchResourceUsage& _usage;
    net::Broadcast _broadcast;
    std::vector<players::PlayerInfo> _newcomers; // who have entered late
    int32_t _sentState = -1;                     // of the match
    float _sentSeconds = -1;                     // of its clock
    float _secondsToMatchState = 0;              // until the time alone is told again
    float _secondsToStatus = 0;
    core::Lifetime _lifetime;
};

} // namespace server
