#include "players/respawn/PlayerRespawner.h"

#include "physics/PhysTransform.h"

namespace players {

void PlayerRespawner::StartRespawn(core::EntityId playerId) {
    auto* character = _entities.Get<Character>(playerId);
    if (!character) {
        return;
    }
    character->IsRespawnActive = true;
    character->RespawnDelay = static_cast<float>(_settings.CommonSettings().WaitForRespawn);
    if (_remoteEvents) {
        _remoteEvents->OnUpdateCharacter(playerId, *character);
    }
}

void PlayerRespawner::Update(float deltaTime) {
    std::vector<core::EntityId> returning;
    for (auto [id, character] : _entities.All<Character>()) {
        if (!character.IsRespawnActive) {
            continue;
        }
        character.RespawnDelay -= deltaTime;
        if (character.RespawnDelay <= 0 && _network.IsMasterLogic()) {
            returning.push_back(id);
        }
    }
    for (const core::EntityId id : returning) {
        const auto* character = _entities.TryGet<Character>(id);
        if (character && character->IsRespawnActive) { // the return of another may have ended the match
            TryToRespawn(id);
        }
    }
}

void PlayerRespawner::TryToRespawn(core::EntityId playerId) {
    try {
        Respawn(playerId);
    } catch (const core::Error& error) {
        core::Logger::LogError("{0} can't come back: {1}", playerId, error.what());
        StartRespawn(playerId);
    }
}

void PlayerRespawner::Respawn(core::EntityId playerId) {
    const auto character = _entities.GetShared<Character>(playerId); // which may be removed meanwhile
    if (!character) {
        return;
    }
    _manager.Disable(playerId);
    if (_network.IsMasterLogic()) {
        const auto [position, rotation] = _spawner.GetNextSpawnPoint(character->Team);
        _spawner.PlacePlayerToPosition(playerId, position, rotation);
    }
    _manager.Enable(playerId);
    character->RespawnDelay = 0;
    character->IsRespawnActive = false;
    _bus.Fire(PlayerRespawnSignal{.PlayerId = playerId});

    auto* transform = _entities.TryGet<physics::PhysTransform>(playerId);
    if (_remoteEvents && transform) {
        _remoteEvents->OnUpdateTransform(playerId, *transform);
        _remoteEvents->OnUpdateCharacter(playerId, *character);
    }
}

void PlayerRespawner::StopAll() {
    for (Character& character : _entities.Values<Character>()) {
        character.RespawnDelay = 0;
        character.IsRespawnActive = false;
    }
}

} // namespace players
