#pragma once

#include "game/online/NetworkHelper.h"
#include "server/room/MatchBroadcaster.h"

namespace server {

struct MatchRoomSettings {
    int32_t id = 0; // a secret: only players sent here know it
    players::MatchInfo match;
    size_t people = 1; // number of players sent here
    int32_t port = 0;
    std::string application = game::NetworkSettings().GameApplication;
    float secondsToGather = 5; // after the first player has arrived
    float secondsToLoad = 20;
    bool isForTesters = false; // players may use debug commands
};

/// Runs one match and its connections: waits for the players, sends them updates, and disconnects them at the end. A
/// player who loses the connection keeps their slot; after a few seconds a bot controls their character until they
/// return.
class MatchRoom final {
public:
    MatchRoom(net::Transport& transport, const MatchRoomSettings& settings);

    int32_t Port() const { return _slots.Port(); }
    /// The match; null until all players have arrived or the waiting time is up.
    OnlineMatch* Match() const { return _match.get(); }
    /// Advances the room by one step of the match. Doesn't catch exceptions, but closes the room after 100 failed steps
    /// in a row.
    void Update(float stepSeconds);
    /// Whether the match has ended or was cancelled. Until the room closes, disconnected players may still come back
    /// for the result.
    bool IsOver() const { return _stage >= EStage::Over; }
    /// Whether all connections have been closed.
    bool IsClosed() const { return _stage == EStage::Closed; }

    /// Disconnects all players and closes the room. Does nothing if the room is already closed.
    void Close(const std::string& reason);

    /// Reserves slots for this many additional players. Returns false if there aren't enough, or if nobody can join at
    /// the moment. Once a player has died for good and left, nobody can: it may be this player who comes back.
    bool TryToAdd(size_t people = 1);

private:
    enum class EStage { Gathering, Loading, Playing, Over, Closed };

    template <class T>
    void AddHandler(ClientConnection& client, bool (MatchRoom::*handle)(ClientConnection&, const T&));
    bool OnLoaded(ClientConnection& client, const net::PlayerMatchLoadedDtoC2S& message);
    bool OnStateRequested(ClientConnection& client, const net::ApplyFirstStateDtoS2C& message);
    bool OnInput(ClientConnection& client, const net::PlayerInputMessageDtoC2S& message);
    bool OnDebugCommand(ClientConnection& client, const net::DebugCommandDtoC2S& message);

    void OnJoined(Participant& participant);
    void OnReturned(Participant& participant);

    void Step(float seconds);
    void Gather();
    void CreateMatch();
    void Load();
    void Play(float stepSeconds);
    /// If a player has left for good, brings in a bot instead. Replaces at most one player per call.
    void ReplaceAbsentPlayers();
    void End();
    void SendEnd(Participant& participant);
    void WaitForDisconnects();

    MatchRoomSettings _settings;
    PlayerSlots _slots;
    EStage _stage = EStage::Gathering;
    float _secondsLeft = PlayerSlots::SecondsToArrive; // in the current stage
    float _secondsToReceiveResult = 0; // until the result has certainly reached the last player it was sent to
    std::unique_ptr<OnlineMatch> _match;
    std::unique_ptr<MatchBroadcaster> _broadcaster; // null until there is a match
    int32_t _failures = 0;                          // consecutive steps that threw
    size_t _droppedDebugCommands = 0;
    MatchResourceUsage _usage;
    core::Lifetime _lifetime;
};

} // namespace server
