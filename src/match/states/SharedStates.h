#pragma once

#include "core/ids/IdGenerator.h"
#include "core/time/TimestampProvider.h"
#include "game/modes/GameModeEvents.h"
#include "inventory/Loot.h"
#include "match/CommonSettings.h"
#include "match/states/GameOver.h"
#include "match/states/GameplayStates.h"
#include "players/registry/PlayerServices.h"
#include "players/respawn/Respawn.h"

// The match logic of the states that all modes have in common. GameplayStates.h explains the two halves of a state.

namespace match {

/// Waits for the map to load.
class SharedInitializeState final : public core::Implements<ISharedInitializeState, game::IGameModeLoadedListener> {
public:
    void OnSceneLoaded(game::EGameMode) override { _isLoaded = true; }
    bool Update(GameplayContext&, float) override { return _isLoaded; }

private:
    bool _isLoaded = false;
};

class SharedGameStartWaitState final : public core::Implements<ISharedGameStartWaitState> {};

/// Starts the match once all players are ready.
class AGameStartState : public core::Implements<ISharedGameStartState> {
public:
    AGameStartState(const ICommonSettingsHelper& settings, IGameplayBus& bus, core::ITimeStampProvider& clock)
        : _settings(settings), _bus(bus), _clock(clock) {}

    bool Update(GameplayContext& context, float deltaTime) override;

protected:
    virtual bool AreAllPlayersReady() const = 0;

    const ICommonSettingsHelper& _settings;

private:
    IGameplayBus& _bus;
    core::ITimeStampProvider& _clock;
};

/// Spawns all players, and the map's weapons if players have to find them there.
class SharedGameStartState : public core::Extends<AGameStartState, core::IDisposable> {
public:
    SharedGameStartState(const players::IPlayersInfoDatabase& infos, players::IPlayersSpawner& spawner,
                         players::ISpawnPointsLootProvider& lootPoints, inventory::IItemLootSpawner& loot,
                         core::IIdGenerator& ids, const ICommonSettingsHelper& settings, IGameplayBus& bus,
                         core::ITimeStampProvider& clock)
        : Extends(settings, bus, clock),
          _infos(infos),
          _spawner(spawner),
          _lootPoints(lootPoints),
          _loot(loot),
          _ids(ids) {}

    void Enter(GameplayContext& context) override;
    void Dispose() override { _isMatchOver = true; }

protected:
    virtual void SpawnPlayers();
    bool AreAllPlayersReady() const override;

private:
    void SpawnLoot();

    const players::IPlayersInfoDatabase& _infos;
    players::IPlayersSpawner& _spawner;
    players::ISpawnPointsLootProvider& _lootPoints;
    inventory::IItemLootSpawner& _loot;
    core::IIdGenerator& _ids;
    bool _isMatchOver = false; // set if a listener ends the match while players or loot are being spawned
};

/// Never ends the state. Used in the tutorial, which lasts until the player leaves, and in replicated matches, where
/// the server ends the state.
class SharedGameProcessState final : public core::Implements<ISharedGameProcessState> {};

/// Signals the end of the match and its winner.
class SharedGameOverState final : public core::Implements<ISharedGameOverState> {
public:
    SharedGameOverState(const IGameOverController& gameOver, IGameplayBus& bus) : _gameOver(gameOver), _bus(bus) {}

    void Enter(GameplayContext& context) override;

private:
    const IGameOverController& _gameOver;
    IGameplayBus& _bus;
};

} // namespace match
