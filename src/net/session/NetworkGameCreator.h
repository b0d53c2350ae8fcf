#pragma once

#include "match/host/NetworkStarter.h"
#include "net/session/GameNetworkService.h"
#include "net/session/MatchStatusQuery.h"
#include "net/session/ReconnectTicket.h"

namespace net {

/// The player of this device, as others are to see it. Number and team are the server's.
class ILocalPlayerIdentity {
public:
    virtual ~ILocalPlayerIdentity() = default;
    virtual players::PlayerInfo Info() const = 0;
};

/// Leads the player into a match that was found, and back into it when the line was lost.
class NetworkGameCreator final {
public:
    /// The storage keeps what was played, and the place the way back into the match; without them nobody does.
    NetworkGameCreator(IGameNetworkService& server, match::INetworkStarter& starter, const ILocalPlayerIdentity& player,
                       game::IGameModeSettingsStorage* storage, StoredTicket* ticket);
    NetworkGameCreator(const NetworkGameCreator&) = delete;

    /// Leads into a room. The proof is that of a place there, for who has one already.
    void CreateNetworkGame(const std::string& address, int32_t port, int32_t roomId, const std::string& proof = "");
    /// Leads back into the match, or to its result, in which the program was killed. False when that queue has found
    /// none for the player.
    bool ComeBack(const QueueAddress& queue);
    /// Forgets the stored place in a match of that queue.
    void ForgetPlace(const QueueAddress& queue);
    /// Leads into the room of the last match, after a rest.
    void Reconnect(float restSeconds = 0);
    void Disconnect();

    bool IsConnected() const { return _isConnected; }
    /// Whether there is a match to come back to.
    bool HasMatch() const { return _step != EStep::Joining; }
    /// What went wrong last.
    const std::pair<MorvanthNetworkErrors, std::string>& LastError() const { return _lastError; }
    /// Names this program to the queue; a new one at each start.
    const std::string& GetPlayerId() const { return _playerId; }
    /// Who the player is, and with how many others the last match was played.
    CompanyDtoC2S Company() const;
    int32_t RoomId() const { return _roomId; }
    /// The queue that has named the match. Without a port none has.
    const QueueAddress& Queue() const { return _queue; }
    void SetQueue(const QueueAddress& queue) { _queue = queue; }

    core::Event<> Connected;
    core::Event<> Disconnected;
    /// A state of the world has arrived.
    core::Event<> WorldSynced;
    core::Event<MorvanthNetworkErrors, const std::string&> OnError;

private:
    /// How far the player has come in the room.
    enum class EStep { Joining, Loading, Loaded };

    bool HasPlace(const QueueAddress& queue) const;
    void Connect(float restSeconds = 0);
    void OnConnected();
    void OnMatchInfo(const players::MatchInfo& match);
    void Count(const players::PlayerInfo& player) { _arePeople.Set(player.Id, player.AiModel.empty()); }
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
    std::string _proof; // of the place there, from a former start of the program
    QueueAddress _queue;
    int32_t _playedRoomId = 0; // where the player was let in last
    core::Dictionary<core::PlayerId, bool> _arePeople;
    EStep _step = EStep::Joining;
    bool _isConnected = false;
    bool _isTooLate = false; // the match was over when the player came back
    std::pair<MorvanthNetworkErrors, std::string> _lastError;
    core::Lifetime _lifetime;
};

} // namespace net
