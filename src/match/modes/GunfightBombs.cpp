/*
 * Places bombs on the map and later takes them off again, either with an explosion or silently.
 * Create gives each bomb an entity with a physics body and a Bomb component. BlowUp and Remove
 * both go through RemovePlaced, which walks those components, so they differ only in the callback.
 */
#include "match/modes/GunfightBombs.h"

#include "physics/PhysTransform.h"

namespace match {

void GunfightBombsManager::Create() {
    for (int32_t i = 0; i < _settings.BombCount; ++i) {
        const game::ISpawnPointInfo* spawnPoint = _spawnPoints.GetNext();
        if (!spawnPoint) {
            core::Logger::LogError("The map has no spawn points for bombs.");
            return;
        }
        const core::EntityId id = _ids.GetEntityId();
        physics::PhysTransform& body = *_creator.CreatePhysObject(_settings.Template, id).front();
        body.SetPositionAndRotation(spawnPoint->Position(), spawnPoint->Rotation());
        body.SetActive(true);
        _entities.Add(id, std::make_shared<Bomb>(Bomb{.IsPutted = true, .ExplosiveItemId = _settings.ItemId}));
    }
}

template <class F>
void GunfightBombsManager::RemovePlaced(F callback) {
    for (auto [id, bomb] : _entities.All<Bomb>()) {
        // Clears the mark in the same step as testing it, so a bomb that has already exploded or
        // been removed is skipped by later calls.
        if (std::exchange(bomb.IsPutted, false)) {
            auto& body = *_entities.Get<physics::PhysTransform>(id);
            body.SetActive(false);
            callback(bomb, body.Position());
        }
    }
}

void GunfightBombsManager::BlowUp() {
    RemovePlaced([this](const Bomb& bomb, const core::Vector3& position) {
        _explosions.MakeExplosion(core::EntityId::Null, position, {}, {}, bomb.ExplosiveItemId, nullptr);
    });
}

void GunfightBombsManager::Remove() {
    RemovePlaced([](const Bomb&, const core::Vector3&) {});
}

} // namespace match
