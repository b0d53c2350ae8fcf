#pragma once

#include "core/mediation/Updatables.h"
#include "inventory/Loot.h"
#include "match/CommonSettings.h"
#include "players/signals/PlayerListeners.h"

namespace inventory {

/// Removes each dropped weapon after a while. If a new one brings their number above half the number of players, and
/// there is more than one, the oldest is removed at once. In GunfightKillZone, all dropped weapons stay.
class ItemLootOnSceneLimiter final
    : public core::Implements<core::IUpdatable, IItemLootSpawnedListener, IItemLootDestroyingListener,
                              players::IPlayerAddedListener> {
public:
    ItemLootOnSceneLimiter(core::EntitiesContext& entities, const IItemLootHelper& loot, IItemLootSpawner& spawner,
                           const LootSettings& settings, const match::ICommonSettingsHelper& mode)
        : _entities(entities), _loot(loot), _spawner(spawner), _settings(settings), _mode(mode) {}

    void OnPlayerAdded(const players::PlayerAddedSignal&) override { ++_players; }
    void OnItemLootSpawned(const ItemLootSpawnedSignal& signal) override;
    void OnItemLootDestroying(const ItemLootDestroyingSignal& signal) override { _secondsLeft.Remove(signal.LootId); }
    void Update(float deltaTime) override;

private:
    bool IsDroppedWeapon(core::EntityId lootId, const ItemLoot& loot) const;
    /// Removes the oldest dropped weapon if there are too many.
    void RemoveOldest();

    core::EntitiesContext& _entities;
    const IItemLootHelper& _loot;
    IItemLootSpawner& _spawner;
    const LootSettings& _settings;
    const match::ICommonSettingsHelper& _mode;
    size_t _players = 0; // number of players who have joined so far
    bool _hasNew = false;
    core::Dictionary<core::EntityId, float> _secondsLeft;
};

} // namespace inventory
