#pragma once

namespace inventory {

// Declared on the player bus; nothing fires them yet.
struct ItemLootSpawnedSignal;
struct ItemLootDestroyingSignal;
struct ItemLootPickUpSignal;
struct InventoryWeaponAddedSignal;
struct InventoryWeaponRemovedSignal;

} // namespace inventory
