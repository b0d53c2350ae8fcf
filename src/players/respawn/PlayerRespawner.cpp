/*
 * Handles the time between death and return: StartRespawn sets a delay on the Character, Update
 * counts it down and Respawn brings the player back. The base class only counts and leaves Respawn
 * to be called from outside. The derived class also calls Respawn itself when the delay is over,
 * chooses the place and reports changes to the remote events sender if there is one. Both share
 * their state through the Character component.
 */
#include "players/respawn/PlayerRespawner.h"

#include "physics/PhysTransform.h"

namespace players {

void ReplicatedRespawner::StartRespawn(core::EntityId playerId) {
    if (const auto character = _entities.Get<Character>(playerId)) {
        character->IsRespawnActive = true;
        character->RespawnDelay = static_cast<float>(_settings.CommonSettings().WaitForRespawn);
    }
}

void ReplicatedRespawner::Update(float deltaTime) {
    for (Character& character : _entities.Values<Character>()) {
        if (character.IsRespawnActive) {
            // With a delay of 3 and updates of 0.5, the sixth update reaches 0. The value goes on
            // below 0 until the player respawns or the countdown is stopped.
            character.RespawnDelay -= deltaTime;
        }
    }
}

void ReplicatedRespawner::Respawn(core::EntityId playerId) {
    const auto character = _entities.GetShared<Character>(playerId); // shared, because a listener may remove the player
    if (!character) {
        return;
    }
    // Disabled before placing, because SoloDeathmatchSpawnPointsProvider measures distances to
    // enabled players only and would otherwise count this player's own old position.
    _manager.Disable(playerId);
    Place(playerId, *character);
    _manager.Enable(playerId);
    character->RespawnDelay = 0;
    character->IsRespawnActive = false;
    _bus.Fire(PlayerRespawnSignal{.PlayerId = playerId});
}

void ReplicatedRespawner::StopAll() {
    for (Character& character : _entities.Values<Character>()) {
        character.RespawnDelay = 0;
        character.IsRespawnActive = false;
    }
}

void PlayerRespawner::StartRespawn(core::EntityId playerId) {
    Extends::StartRespawn(playerId);
    auto* character = _entities.TryGet<Character>(playerId);
    if (_remoteEvents && character) {
        _remoteEvents->OnUpdateCharacter(playerId, *character);
    }
}

void PlayerRespawner::Update(float deltaTime) {
    Extends::Update(deltaTime);
    const auto isDue = [](const Character& character) {
        return character.IsRespawnActive && character.RespawnDelay <= 0;
    };
    // Ids are collected first, because respawning fires signals whose listeners may add or remove
    // characters, which mustn't happen during the iteration.
    std::vector<core::EntityId> returning;
    for (auto [id, character] : _entities.All<Character>()) {
        if (isDue(character)) {
            returning.push_back(id);
        }
    }
    for (const core::EntityId id : returning) {
        const auto* character = _entities.TryGet<Character>(id);
        if (character && isDue(*character)) { // checked again: respawning others may have ended the match
            TryToRespawn(id);
        }
    }
}

void PlayerRespawner::TryToRespawn(core::EntityId playerId) {
    try {
        Respawn(playerId);
    } catch (const core::Error& error) {
        core::Logger::LogError("Cannot respawn player {0}: {1}", playerId, error.what());
        // Placing can throw when the map has no usable spawn points. The player is then already
        // disabled and stays so until a later attempt succeeds; without a new delay, the next
        // update would try again at once.
        StartRespawn(playerId);
    }
}

void PlayerRespawner::Respawn(core::EntityId playerId) {
    // Runs the whole base sequence, including the Place override below, so the transform and
    // character sent afterwards hold the new state. Both are looked up again because listeners may
    // have removed the player.
    Extends::Respawn(playerId);
    auto* character = _entities.TryGet<Character>(playerId);
    auto* transform = _entities.TryGet<physics::PhysTransform>(playerId);
    if (_remoteEvents && character && transform) {
        _remoteEvents->OnUpdateTransform(playerId, *transform);
        _remoteEvents->OnUpdateCharacter(playerId, *character);
    }
}

void PlayerRespawner::Place(core::EntityId playerId, const Character& character) {
    // Uses the team stored in the Character, not the one in the Profile.
    const auto [position, rotation] = _spawner.GetNextSpawnPoint(character.Team);
    _spawner.PlacePlayerToPosition(playerId, position, rotation);
}

} // namespace players
