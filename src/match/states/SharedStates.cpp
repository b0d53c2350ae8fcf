/*
 * Spawns players and loot on entering GameStart, then waits until all players have spawned before
 * it signals the start and starts the clock. On entering GameOver it signals the outcome.
 */
#include "match/states/SharedStates.h"

#include <algorithm>

namespace match {

void SharedGameStartState::Enter(GameplayContext&) {
    SpawnPlayers();
    // This also runs after SpawnPlayers has broken off, but SpawnLoot then returns before its
    // first point.
    if (_settings.WeaponPickMode() == inventory::EWeaponPickMode::ProcureOnSite) {
        SpawnLoot();
    }
}

void SharedGameStartState::SpawnPlayers() {
    for (const players::PlayerInfo& info : _infos.Values()) {
        // Tested before each spawn, so that the remaining players are skipped as soon as Dispose
        // has been called.
        if (_isMatchOver) {
            return;
        }
        const auto [position, rotation] = _spawner.GetNextSpawnPoint(info.Team);
        _spawner.Spawn(info, position, rotation);
    }
}

void SharedGameStartState::SpawnLoot() {
    for (const players::ItemLootPointModel& point : _lootPoints.GetRandomPoints()) {
        if (_isMatchOver) {
            return;
        }
        _loot.Spawn(_ids.GetEntityId(), point.ItemId, point.Position, {}, false);
    }
}

bool SharedGameStartState::AreAllPlayersReady() const {
    const std::vector<players::PlayerInfo> infos = _infos.Values();
    // True for an empty list, so a match without registered players doesn't wait.
    return std::ranges::all_of(infos, [&](const players::PlayerInfo& info) { return _spawner.IsPlayerSpawned(info); });
}

bool AGameStartState::Update(GameplayContext&, float) {
    if (!AreAllPlayersReady()) {
        return false;
    }
    // Listeners run before the clock starts.
    _bus.Fire(GameStartSignal{.GameMode = _settings.CurrentGameMode(), .WeaponPickMode = _settings.WeaponPickMode()});
    _clock.Start();
    return true;
}

void SharedGameOverState::Enter(GameplayContext&) {
    const GameOverInfo info = _gameOver.GameOverInfo();
    _bus.Fire(GameOverSignal{.GameOverType = info.GameOverType, .WinnerTeam = info.WinnerTeam});
}

} // namespace match
