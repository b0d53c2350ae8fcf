/*
 * Ties loot entities to the scene objects that stand for them. The two signal handlers fill and
 * empty one table by entity id, Update reads it each frame, and Dispose destroys whatever boxes
 * are left in it.
 */
#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "inventory/Loot.h"
#include "platform/host/Host.h"
#include "sandbox/Viewpoint.h"

namespace sandbox {

/// Shows what lies on the map as boxes, named when one comes near.
class LootBoxes final
    : public core::Implements<inventory::IItemLootSpawnedListener, inventory::IItemLootDestroyingListener,
                              core::IUpdatable, core::IDisposable> {
public:
    LootBoxes(core::EntitiesContext& entities, platform::Host& host, const Viewpoint& viewpoint)
        : _entities(entities), _host(host), _viewpoint(viewpoint) {}

    void OnItemLootSpawned(const inventory::ItemLootSpawnedSignal& signal) override;
    void OnItemLootDestroying(const inventory::ItemLootDestroyingSignal& signal) override;
    void Update(float deltaTime) override;
    void Dispose() override;

private:
    struct Loot {
        // Tested before each use, since the scene object can be gone while the entry is still
        // here.
        platform::Handle<platform::SceneObject> box;
        std::string name;
    };

    core::EntitiesContext& _entities;
    platform::Host& _host;
    const Viewpoint& _viewpoint;
    // An entry lasts from the spawn signal to the destroying signal, or until Dispose.
    core::Dictionary<core::EntityId, Loot> _loot;
};

} // namespace sandbox
