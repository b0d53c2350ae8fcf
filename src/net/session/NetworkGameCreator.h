#pragma once

#include "match/host/NetworkStarter.h"
#include "net/session/GameNetworkService.h"
#include "net/session/MatchStatusQuery.h"
#include "net/session/ReconnectTicket.h"

namespace net {

/// The local player, as seen by the other players. The server assigns the id and the team.
class ILocalPlayerIdentity {
public:
    virtual ~ILocalPlayerIdentity() = default;
    virtual players::PlayerInfo Info() const = 0;
};

/// Connects the player to a match that has been found, and can reconnect after the connection has been lost.
class NetworkGameCreator final {
public:
    /// `storage` remembers the mode that was played, and `ticket` the player's slot in the match, for reconnecting.
    /// Both may be null.
    NetworkGameCreator(IGameNetworkService& server, match::INetworkStarter& starter, const ILocalPlayerIdentity& player,
                       game::IGameModeSettingsStorage* storage, StoredTicket* ticket);
    NetworkGameCreator(const NetworkGameCreator&) = delete;

    /// Joins a room. `proof` identifies a player who already has a slot there.
    void CreateNetworkGame(const std::string& address, int32_t port, int32_t roomId, const std::string& proof = "");
    /// Returns the stored ticket for reconnecting to a match; empty if there is none.
    ReconnectTicket Ticket() const { return _ticket ? _ticket->Get() : ReconnectTicket(); }
    /// Whether there is a ticket for a match found by this queue.
    bool HasTicket(const QueueAddress& queue) const;
    /// Returns to the match of the ticket, which this queue has found, or to its result.
    void ReturnToMatch(const QueueAddress& queue);
    void DeleteTicket();
    /// Joins the room of the last match again, after a pause.
    void Reconnect(float pauseSeconds = 0);
    void Disconnect();

    bool IsConnected() const { return _isConnected; }
    /// Whether there is a match to return to.
    bool HasMatch() const { return _step != EStep::Joining; }
    /// Returns the latest error.
    const std::pair<MorvanthNetworkErrors, std::string>& LastError() const { return _lastError; }
    /// Returns the id that identifies this run of the program to the queue.
    const std::string& GetPlayerId() const { return _playerId; }
    /// Returns the player's name, the room of the last match, and the number of people in that match.
    CompanyDtoC2S Company() const;
    int32_t RoomId() const { return _roomId; }
    /// Returns the queue that found the match. Its port is 0 if there is none.
    const QueueAddress& Queue() const { return _queue; }
    void SetQueue(const QueueAddress& queue) { _queue = queue; }

    core::Event<> Connected;
    core::Event<> Disconnected;
    /// Raised when a world state has arrived.
    core::Event<> WorldSynced;
    core::Event<MorvanthNetworkErrors, const std::string&> OnError;

private:
    /// The player's progress in joining the room.
    enum class EStep { Joining, Loading, Loaded };

    void Connect(float pauseSeconds = 0);
    void OnConnected();
    void OnMatchInfo(const players::MatchInfo& match);
    void Count(const players::PlayerInfo& player) { _areHuman.Set(player.Id, player.AiModel.empty()); }
    void OnReconnected(GameRoomState state);

    IGameNetworkService& _server;
    match::INetworkStarter& _starter;
    const ILocalPlayerIdentity& _player;
    game::IGameModeSettingsStorage* _storage;
    StoredTicket* _ticket;
    std::string _playerId;
    std::string _address;
    int32_t _port = 0;
    int32_t _roomId = 0;
    std::string _proof; // identifies a player who had a slot in this room in an earlier run
    QueueAddress _queue;
    int32_t _playedRoomId = 0; // the last room that accepted the player
    core::Dictionary<core::PlayerId, bool> _areHuman;
    EStep _step = EStep::Joining;
    bool _isConnected = false;
    bool _isReturning = false; // the match has given the player their former slot
    bool _isTooLate = false;   // the match was over when the player returned
    std::pair<MorvanthNetworkErrors, std::string> _lastError;
    core::Lifetime _lifetime;
};

} // namespace net
