#pragma once

#include "core/mediation/Updatables.h"
#include "game/online/NetworkHelper.h"
#include "match/CommonSettings.h"
#include "match/GameplaySignals.h"
#include "match/RemoteEventsSender.h"
#include "players/character/Character.h"
#include "players/registry/PlayerServices.h"
#include "players/respawn/Respawn.h"
#include "players/signals/PlayerSignalBus.h"

namespace players {

/// Brings the dead back after the mode's wait. Only the authority does so by itself; elsewhere the wait runs for show.
class PlayerRespawner final
    : public core::Implements<IPlayerRespawner, match::IGameOverListener, match::IGameLeaveListener, core::IUpdatable> {
public:
    PlayerRespawner(IPlayersManager& manager, IPlayersSpawner& spawner, const match::ICommonSettingsHelper& settings,
                    core::EntitiesContext& entities, const game::INetworkHelper& network, IPlayerBus& bus,
                    match::IRemoteEventsSender* remoteEvents)
        : _manager(manager),
          _spawner(spawner),
          _settings(settings),
          _entities(entities),
          _network(network),
          _bus(bus),
          _remoteEvents(remoteEvents) {}

    void StartRespawn(core::EntityId playerId) override;
    void Respawn(core::EntityId playerId) override;
    void Update(float deltaTime) override;
    void OnGameOver(const match::GameOverSignal&) override { StopAll(); }
    void OnGameLeave(const match::GameLeaveSignal&) override { StopAll(); }

private:
    /// One who can't come back waits anew, and holds up nobody else.
    void TryToRespawn(core::EntityId playerId);
    void StopAll();

    IPlayersManager& _manager;
    IPlayersSpawner& _spawner;
    const match::ICommonSettingsHelper& _settings;
    core::EntitiesContext& _entities;
    const game::INetworkHelper& _network;
    IPlayerBus& _bus;
    match::IRemoteEventsSender* _remoteEvents;
};

} // namespace players
