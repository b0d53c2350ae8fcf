#include "match/modes/GunfightBombs.h"

#include "physics/PhysTransform.h"

namespace match {

void GunfightBombsManager::Create() {
    for (int32_t i = 0; i < _settings.BombCount; ++i) {
        const game::ISpawnPointInfo* place = _places.GetNext();
        if (!place) {
            core::Logger::LogError("The map has no spawn points for bombs.");
            return;
        }
        const core::EntityId id = _ids.GetEntityId();
        physics::PhysTransform& body = *_creator.CreatePhysObject(_settings.Template, id).front();
        body.SetPositionAndRotation(place->Position(), place->Rotation());
        body.SetActive(true);
        _entities.Add(id, std::make_shared<Bomb>(Bomb{.IsPutted = true, .ExplosiveItemId = _settings.ItemId}));
    }
}

template <class F>
void GunfightBombsManager::TakeAway(F follow) {
    for (auto [id, bomb] : _entities.All<Bomb>()) {
        if (std::exchange(bomb.IsPutted, false)) {
            auto& body = *_entities.Get<physics::PhysTransform>(id);
            body.SetActive(false);
            follow(bomb, body.Position());
        }
    }
}

void GunfightBombsManager::BlowUp() {
    TakeAway([this](const Bomb& bomb, const core::Vector3& place) {
        _explosions.MakeExplosion(core::EntityId::Null, place, {}, {}, bomb.ExplosiveItemId, nullptr);
    });
}

void GunfightBombsManager::Remove() {
    TakeAway([](const Bomb&, const core::Vector3&) {});
}

} // namespace match
