#include "match/states/SharedStates.h"

#include <algorithm>

namespace match {

void SharedGameStartState::Enter(GameplayContext&) {
    if (!_network.IsMasterLogic()) {
        return;
    }
    SpawnPlayers();
    if (_settings.WeaponPickMode() == inventory::EWeaponPickMode::ProcureOnSite) {
        SpawnLoot();
    }
}

void SharedGameStartState::SpawnPlayers() {
    for (const players::PlayerInfo& info : _infos.Values()) {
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

bool SharedGameStartState::Update(GameplayContext&, float) {
    const std::vector<players::PlayerInfo> infos = _infos.Values();
    const auto isThere = [&](const players::PlayerInfo& info) { return _spawner.IsPlayerSpawned(info); };
    if (!std::ranges::all_of(infos, isThere)) {
        return false;
    }
    _bus.Fire(GameStartSignal{.GameMode = _settings.CurrentGameMode(), .WeaponPickMode = _settings.WeaponPickMode()});
    _clock.Start();
    return true;
}

void SharedGameOverState::Enter(GameplayContext&) {
    const GameOverInfo info = _gameOver.GameOverInfo();
    _bus.Fire(GameOverSignal{.GameOverType = info.GameOverType, .WinnerTeam = info.WinnerTeam});
}

} // namespace match
