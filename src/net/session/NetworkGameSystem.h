#pragma once

#include "core/mediation/Lifecycle.h"
#include "core/mediation/Updatables.h"
#include "match/GameplaySignals.h"
#include "match/states/GameplayStates.h"
#include "net/session/GameNetworkService.h"
#include "net/session/Interpolation.h"
#include "net/session/PredictedPlayer.h"
#include "net/session/ReconnectTicket.h"
#include "net/session/Statistics.h"
#include "net/sync/Input.h"
#include "net/sync/WorldStateApplicator.h"
#include "players/registry/LocalPlayer.h"
#include "players/signals/PlayerListeners.h"

namespace net {

class IMatchVisibility {
public:
    virtual ~IMatchVisibility() = default;
    /// False as long as the match can't be seen on this device, as in a minimised window.
    virtual bool IsMatchVisible() const = 0;
};

/// Makes a match what its server tells, and tells the server what the own player wants. Nothing is believed before the
/// first full state; a new one is asked for whenever the player dies or returns, and when the line was lost. While the
/// player can't see the match the server hears nothing, so that a bot's mind takes over there.
class NetworkGameSystem final
    : public core::Implements<core::IUpdatable, core::IFixedUpdatable, players::IPlayerEnableListener,
                              players::IPlayerDisableListener, players::IPlayerDeadListener, core::IDisposable> {
public:
    NetworkGameSystem(IGameNetworkService& server, IWorldStateApplicator& fullStates, WorldStatesPlayer& states,
                      RemoteEventsApplicator& records, players::IPlayerInputHandler& commands,
                      const players::IPlayersInfoDatabase& infos, const players::ILocalPlayerProvider& localPlayer,
                      const InputWriter& input, PredictedPlayer& self, IRoundtripTimeProvider& lag,
                      const core::ITimeStampProvider& clock, const game::NetworkSettings& settings,
                      const match::IGameplayFsm& match, const IMatchVisibility* visibility);

    void Update(float deltaTime) override;
    void FixedUpdate(float deltaTime) override;
    void OnPlayerEnable(const players::PlayerEnableSignal& signal) override { RequestAgain(signal.Player.EntityId); }
    void OnPlayerDisable(const players::PlayerDisableSignal& signal) override { RequestAgain(signal.Player.EntityId); }
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override { RequestAgain(signal.Player.EntityId); }
    void Dispose() override { _lifetime.End(); }

private:
    void OnConnectionChanged();
    void OnFirstState(const ApplyFirstStateDtoS2C& message);
    void OnWorldState(const WorldState& state);
    void OnRecord(const EntityRecord& record);
    void OnCommand(core::EntityId playerId, const players::UnprocessedPlayerInputRudp& command);
    void OnPlayerEntered(const players::PlayerInfo& player);
    void RequestAgain(core::EntityId player);
    void SendInput();

    IGameNetworkService& _server;
    IWorldStateApplicator& _fullStates;
    WorldStatesPlayer& _states;
    RemoteEventsApplicator& _records;
    const players::IPlayersInfoDatabase& _infos;
    const players::ILocalPlayerProvider& _localPlayer;
    const InputWriter& _input;
    PredictedPlayer& _self;
    IRoundtripTimeProvider& _lag;
    const core::ITimeStampProvider& _clock;
    const game::NetworkSettings& _settings;
    const match::IGameplayFsm& _match;
    const IMatchVisibility* _visibility; // null where nobody closes them
    bool _isSeen = true;
    bool _isSceneLoaded = false;
    bool _hasWorld = false;             // since the line stands
    bool _isFirstStateReceived = false; // since it was last asked for
    bool _isApplyingFirstState = false;
    int64_t _stamp = 0;                  // of the newest state
    std::vector<EntityRecord> _awaiting; // an answer of the server, each kind once
    core::Lifetime _lifetime;
};

/// Disconnects when the match is over or the player leaves it, and forgets the stored place. Players who leave while
/// the connection is lost keep their place: the next search leads back to the match or to its result.
class NetworkServiceGameOverHandler final
    : public core::Implements<match::IGameOverListener, match::IGameLeaveListener> {
public:
    /// `place` is null where none is kept.
    NetworkServiceGameOverHandler(IGameNetworkService& server, StoredTicket* ticket)
        : _server(server), _ticket(ticket) {}

    void OnGameOver(const match::GameOverSignal&) override { HangUp(true); }
    void OnGameLeave(const match::GameLeaveSignal&) override { HangUp(_server.IsConnected()); }

private:
    void HangUp(bool forgetsPlace) {
        _server.Disconnect();
        if (_ticket && forgetsPlace) { // in the frame in which the match pays, so that both are stored or neither
            _ticket->Set({});
        }
    }

    IGameNetworkService& _server;
    StoredTicket* _ticket;
};

} // namespace net
