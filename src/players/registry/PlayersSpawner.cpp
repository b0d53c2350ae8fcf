/*
 * Registers a participant in two steps: the factory stores the Player and Profile and has the
 * manager announce them, then the spawner moves the body to its place. Spawn without an entity id
 * first gets one for the player's id and then follows the same path. Placing is a separate method,
 * so a respawn can reuse it for an existing entity.
 */
#include "players/registry/PlayersSpawner.h"

#include "core/math/QuaternionUtility.h"
#include "players/bodies/Body.h"

namespace players {

void PlayerFactory::Create(core::EntityId entityId, const PlayerInfo& info) {
    if (info.Type == EPlayerType::Local && _localPlayer) {
        _localPlayer->SetLocal(info.Id, entityId); // before Add, so that its listeners can recognise the local player
    }
    _players.Add(entityId, std::make_shared<Player>(Player{.Id = info.Id, .EntityId = entityId, .Type = info.Type}));
    _profiles.Add(entityId, std::make_shared<Profile>(Profile{.Id = info.Id,
                                                              .EntityId = entityId,
                                                              .Skin = SkinId(info.Skin),
                                                              .Nickname = info.Name,
                                                              .PlayerTeam = info.Team,
                                                              .AiModel = info.AiModel}));
    // Must come last: PlayersManager::Add looks up both records and does nothing if either is
    // missing, so the player would never be announced or enabled.
    _manager.Add(entityId);
}

std::pair<core::Vector3, core::Quaternion> PlayersSpawner::GetNextSpawnPoint(EPlayerTeam team) {
    const ISpawnPointInfo& point = _spawnPoints.GetNextSpawnPoints(team);
    return {point.Position(), point.Rotation()};
}

core::EntityId PlayersSpawner::Spawn(const PlayerInfo& info, const core::Vector3& position,
                                     const core::Quaternion& rotation) {
    const core::EntityId entityId = _ids.GetEntityId(info.Id);
    Spawn(entityId, info, position, rotation);
    return entityId;
}

void PlayersSpawner::Spawn(core::EntityId entityId, const PlayerInfo& info, const core::Vector3& position,
                           const core::Quaternion& rotation) {
    // Creation comes first because its signal lets listeners attach components, and placing turns
    // the view only if the entity already has a Body.
    _factory.Create(entityId, info);
    PlacePlayerToPosition(entityId, position, rotation);
}

bool PlayersSpawner::IsPlayerSpawned(const PlayerInfo& info) const {
    for (const Player& player : _entities.Values<Player>()) {
        // Compares player ids, not entity ids, so a participant is found whichever entity id the
        // caller chose for the spawn.
        if (player.Id == info.Id) {
            return true;
        }
    }
    return false;
}

void PlayersSpawner::PlacePlayerToPosition(core::EntityId playerId, const core::Vector3& position,
                                           const core::Quaternion& rotation) {
    _bodies.Teleport(playerId, position, rotation);
    if (const auto body = _entities.Get<Body>(playerId)) {
        // Keeps only the y angle, in degrees, and levels the view: a y of 90 gives a Look of {90,
        // 0}, whatever the other two angles are.
        body->Look = {core::QuaternionUtility::GetYawPitchRollDeg(rotation).y(), 0};
    }
}

} // namespace players
