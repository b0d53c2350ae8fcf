#pragma once

#include "core/mediation/Lifecycle.h"
#include "core/mediation/Updatables.h"
#include "match/GameplaySignals.h"
#include "match/states/GameplayStates.h"
#include "net/session/GameNetworkService.h"
#include "net/session/Interpolation.h"
#include "net/session/PredictedAttacks.h"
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
    /// False while the match isn't visible on this device, e.g. in a minimised window.
    virtual bool IsMatchVisible() const = 0;
};

/// Applies the server's updates to the match, and sends the local player's input. Until the first full state has
/// arrived, ignores all updates except new players and the match's timer, phase and scores. Requests a new full state
/// whenever the player dies, respawns, reconnects or can see the match again. Sends no movement while the player can't
/// see the match, so that the server lets AI take over.
class NetworkGameSystem final
    : public core::Implements<core::IUpdatable, core::IFixedUpdatable, players::IPlayerEnableListener,
                              players::IPlayerDisableListener, players::IPlayerDeadListener, core::IDisposable> {
public:
    NetworkGameSystem(IGameNetworkService& server, IWorldStateApplicator& fullStates, WorldStatesPlayer& states,
                      RemoteEventsApplicator& records, players::IPlayerInputHandler& commands,
                      const players::IPlayersInfoDatabase& infos, const players::ILocalPlayerProvider& localPlayer,
                      const InputWriter& input, PredictedPlayer& self, PredictedAttacks& attacks,
                      IRoundtripTimeProvider& lag, const core::ITimeStampProvider& clock,
                      const game::NetworkSettings& settings, const match::IGameplayFsm& match,
                      const IMatchVisibility* visibility, core::EntitiesContext& entities,
                      const physics::IReplicatedPoses* poses);

    void Update(float deltaTime) override;
    void FixedUpdate(float deltaTime) override;
    void OnPlayerEnable(const players::PlayerEnableSignal& signal) override {
        RequestFullState(signal.Player.EntityId);
    }
    void OnPlayerDisable(const players::PlayerDisableSignal& signal) override {
        RequestFullState(signal.Player.EntityId);
    }
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override { RequestFullState(signal.Player.EntityId); }
    void Dispose() override { _lifetime.End(); }

private:
    void OnConnectionChanged();
    void OnFirstState(const ApplyFirstStateDtoS2C& message);
    /// If this device has joined a running match, ends the protection of all players. It has just spawned them, but on
    /// the server, most of them spawned long ago.
    void EndOldSpawnProtection(const WorldState& state);
    void OnWorldState(const WorldState& state);
    void OnRecord(const EntityRecord& record);
    /// Whether the record reports another player's attack that was held up by an interrupted connection.
    bool IsMissedAttack(const EntityRecord& record) const;
    void OnCommand(core::EntityId playerId, const players::UnprocessedPlayerInputRudp& command);
    void OnPlayerEntered(const players::PlayerInfo& player);
    void RequestFullState(core::EntityId player);
    void SendCommands();
    /// Returns where the player aims in this frame. The frame's input must already have turned the player.
    PlayerClientDataDto GetAim() const;
    /// Sends the player's latest attack in every frame until the server has reported it. If it were sent like other
    /// commands and got lost, it would arrive too late.
    void SendAttack();
    void SendInput();

    IGameNetworkService& _server;
    IWorldStateApplicator& _fullStates;
    WorldStatesPlayer& _states;
    RemoteEventsApplicator& _records;
    const players::IPlayersInfoDatabase& _infos;
    const players::ILocalPlayerProvider& _localPlayer;
    const InputWriter& _input;
    PredictedPlayer& _self;
    PredictedAttacks& _attacks;
    IRoundtripTimeProvider& _lag;
    const core::ITimeStampProvider& _clock;
    const game::NetworkSettings& _settings;
    const match::IGameplayFsm& _match;
    const IMatchVisibility* _visibility; // null if the match is always visible
    core::EntitiesContext& _entities;
    const physics::IReplicatedPoses* _poses; // null without a display
    bool _isVisible = true;
    bool _isSceneLoaded = false;
    bool _hasWorld = false;             // whether a full state has arrived since connecting
    bool _isFirstStateReceived = false; // whether a full state has arrived since the last request
    bool _isApplyingFirstState = false;
    int64_t _newestTime = 0;                                    // time of the newest state
    std::vector<players::UnprocessedPlayerInputRudp> _commands; // given in this frame
    // Records that may predate the latest commands, and the end of the match; at most one per type and player.
    std::vector<EntityRecord> _delayedRecords;
    int32_t _framesSinceEnd = 0; // frames since the server reported the end of the match
    core::Lifetime _lifetime;
};

/// Disconnects when the match is over or the player leaves it, and deletes the stored ticket for rejoining the match.
/// If the connection is already lost when the player leaves, the ticket and the slot are kept: the next search returns
/// to the match or to its result.
class NetworkServiceGameOverHandler final
    : public core::Implements<match::IGameOverListener, match::IGameLeaveListener, core::IDisposable> {
public:
    /// `ticket` may be null.
    NetworkServiceGameOverHandler(IGameNetworkService& server, StoredTicket* ticket)
        : _server(server), _ticket(ticket) {
        server.WorldStateReceived().Subscribe(_lifetime, [this](const WorldState&) { _lastState = Clock::now(); });
    }

    void OnGameOver(const match::GameOverSignal&) override { EndConnection(); }
    void OnGameLeave(const match::GameLeaveSignal&) override { HasConnection() ? EndConnection() : _server.Abandon(); }
    void Dispose() override { _lifetime.End(); }

private:
    using Clock = std::chrono::steady_clock;

    /// Whether the server can learn now that the player has left. A lost connection still counts as open for some
    /// seconds, but states, which arrive many times per second, have already stopped.
    bool HasConnection() const {
        constexpr std::chrono::seconds MaxSilence(1);
        return _server.IsConnected() && Clock::now() - _lastState < MaxSilence;
    }
    void EndConnection() {
        _server.Disconnect();
        if (_ticket) {
            // All changes in one frame are saved together. When a match is over, its rewards are given in this frame,
            // so a crash can't lose them after the ticket has been deleted.
            _ticket->Set({});
        }
    }

    IGameNetworkService& _server;
    StoredTicket* _ticket;
    Clock::time_point _lastState;
    core::Lifetime _lifetime;
};

} // namespace net
