/*
 * Limits how many dropped weapons lie around, and for how long. A spawn signal starts a countdown
 * and sets a flag, and Update does the removing. Destroying loot sends a signal back to this
 * class, which then forgets the countdown, so weapons removed by others are covered too.
 */
#include "inventory/loot/DroppedWeapons.h"

namespace inventory {

bool ItemLootOnSceneLimiter::IsDroppedWeapon(core::EntityId lootId, const ItemLoot& loot) const {
    return loot.Dropped && _loot.GetItem(lootId)->Type == EItemType::Weapon;
}

void ItemLootOnSceneLimiter::OnItemLootSpawned(const ItemLootSpawnedSignal& signal) {
    if (_mode.CurrentGameSubMode() != game::EGameSubMode::GunfightKillZone &&
        IsDroppedWeapon(signal.LootId, *_entities.Get<ItemLoot>(signal.LootId))) {
        // Only noted here, so that no loot is destroyed while the spawn signal is still being
        // delivered. Several spawns before one Update lead to a single check.
        _hasNew = true;
        _secondsLeft.Set(signal.LootId, static_cast<float>(_settings.WeaponLootLifeTime));
    }
}

void ItemLootOnSceneLimiter::Update(float deltaTime) {
    if (std::exchange(_hasNew, false)) {
        RemoveOldest();
    }
    // Collected first, because Destroy leads to OnItemLootDestroying, which removes the entry from
    // the dictionary that the loop is walking through.
    std::vector<core::EntityId> outdated;
    for (auto& [id, seconds] : _secondsLeft) {
        seconds -= deltaTime;
        if (seconds <= 0) {
            outdated.push_back(id);
        }
    }
    for (const core::EntityId id : outdated) {
        _spawner.Destroy(id);
    }
}

void ItemLootOnSceneLimiter::RemoveOldest() {
    size_t count = 0;
    std::pair<core::EntityId, const ItemLoot*> oldest;
    for (auto [id, loot] : _entities.All<ItemLoot>()) {
        if (IsDroppedWeapon(id, loot)) {
            ++count;
            if (!oldest.second || loot.SpawnTime < oldest.second->SpawnTime) {
                oldest = {id, &loot};
            }
        }
    }
    // With eight players the limit is four, so a fifth weapon removes the oldest. With two or
    // three players it is one.
    if (count > std::max<size_t>(1, _players / 2)) {
        _spawner.Destroy(oldest.first);
    }
}

} // namespace inventory
