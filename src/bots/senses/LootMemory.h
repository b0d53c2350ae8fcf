#pragma once

#include "core/collections/Dictionary.h"
#include "core/container/Implements.h"
#include "core/entities/EntitiesContext.h"
#include "inventory/Loot.h"

namespace bots {

struct LootMemoryEntry {
    core::EntityId Loot;
    float SqrDistance = 0; // from the bot when last seen, in square metres
};

/// The kinds of loot that a bot can look for.
enum class ELootSearchType { PriorityWeapon, NearestWeapon, Ammo, Health };
BOOST_DESCRIBE_ENUM(ELootSearchType, PriorityWeapon, NearestWeapon, Ammo, Health)

/// Component: the loot that a bot sees, and the item that it has chosen of each kind. Each id may be null.
struct LootMemory {
    core::Dictionary<core::EntityId, LootMemoryEntry> VisibleLoot;
    core::EntityId PriorityWeapon; // the weapon that the bot wants most
    core::EntityId NearestWeapon;
    core::EntityId Health;
    core::EntityId Ammo;

    core::EntityId Get(ELootSearchType type) const {
        switch (type) {
        case ELootSearchType::PriorityWeapon:
            return PriorityWeapon;
        case ELootSearchType::NearestWeapon:
            return NearestWeapon;
        case ELootSearchType::Ammo:
            return Ammo;
        case ELootSearchType::Health:
            return Health;
        }
        return {};
    }
};

/// Makes bots forget loot that no longer exists.
class LootMemoryController final : public core::Implements<inventory::IItemLootDestroyingListener> {
public:
    explicit LootMemoryController(core::EntitiesContext& entities) : _entities(entities) {}

    void OnItemLootDestroying(const inventory::ItemLootDestroyingSignal& signal) override;

private:
    core::EntitiesContext& _entities;
};

} // namespace bots
