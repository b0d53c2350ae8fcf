#pragma once

#include "core/mediation/Updatables.h"
#include "match/CommonSettings.h"
#include "match/GameplaySignals.h"
#include "match/RemoteEventsSender.h"
#include "players/character/Character.h"
#include "players/registry/PlayerServices.h"
#include "players/respawn/Respawn.h"
#include "players/signals/PlayerSignalBus.h"

namespace players {

/// Counts down the respawn delay of dead players. The server decides when and where they respawn.
class ReplicatedRespawner
    : public core::Implements<IPlayerRespawner, match::IGameOverListener, match::IGameLeaveListener, core::IUpdatable> {
public:
    ReplicatedRespawner(const match::ICommonSettingsHelper& settings, core::EntitiesContext& entities,
                        IPlayersManager& manager, IPlayerBus& bus)
        : _entities(entities), _settings(settings), _manager(manager), _bus(bus) {}

    void StartRespawn(core::EntityId playerId) override;
    void Respawn(core::EntityId playerId) override;
    void Update(float deltaTime) override;
    void OnGameOver(const match::GameOverSignal&) override { StopAll(); }
    void OnGameLeave(const match::GameLeaveSignal&) override { StopAll(); }

protected:
    virtual void Place(core::EntityId, const Character&) {}

    core::EntitiesContext& _entities;

private:
    void StopAll();

    const match::ICommonSettingsHelper& _settings;
    IPlayersManager& _manager;
    IPlayerBus& _bus;
};

/// Respawns dead players after their delay, at their team's spawn points.
class PlayerRespawner final : public core::Extends<ReplicatedRespawner> {
public:
    PlayerRespawner(const match::ICommonSettingsHelper& settings, core::EntitiesContext& entities,
                    IPlayersManager& manager, IPlayersSpawner& spawner, IPlayerBus& bus,
                    match::IRemoteEventsSender* remoteEvents)
        : Extends(settings, entities, manager, bus), _spawner(spawner), _remoteEvents(remoteEvents) {}

    void StartRespawn(core::EntityId playerId) override;
    void Respawn(core::EntityId playerId) override;
    void Update(float deltaTime) override;

private:
    /// Respawns a player. If that fails, logs the error and restarts the player's delay, so that other players can
    /// still respawn.
    void TryToRespawn(core::EntityId playerId);
    void Place(core::EntityId playerId, const Character& character) override;

    IPlayersSpawner& _spawner;
    match::IRemoteEventsSender* _remoteEvents;
};

} // namespace players
