/*
 * Rebuilds a bot's loot memory on every refresh, first by collecting the items in sight and then
 * by picking favourites among them. The choice reads only the collected items, so it can't name
 * one that the bot doesn't see. Between refreshes, the handler for destroyed loot removes single
 * ids from the memories of all bots.
 */
#include "bots/senses/LootVisionAiSensor.h"

#include "bots/WeaponsState.h"
#include "bots/aiming/Viewpoint.h"

namespace bots {

void LootMemoryController::OnItemLootDestroying(const inventory::ItemLootDestroyingSignal& signal) {
    for (LootMemory& memory : _entities.Values<LootMemory>()) {
        memory.VisibleLoot.Remove(signal.LootId);
        // The chosen ids are stored apart from the visible loot, and one weapon can be both the
        // priority and the nearest one, so all four are compared.
        for (core::EntityId* known : {&memory.PriorityWeapon, &memory.NearestWeapon, &memory.Health, &memory.Ammo}) {
            if (*known == signal.LootId) {
                *known = {};
            }
        }
    }
}

void LootVisionAiSensor::Refresh(AiComponent& owner) {
    LootMemory& memory = *owner.LootMemory;
    memory = {};
    Look(owner, memory);
    Choose(owner, memory);
}

void LootVisionAiSensor::Look(const AiComponent& owner, LootMemory& memory) {
    // In square metres. If bot and item are at the same height, raising the point by half a metre
    // uses up 0.25 of it, which leaves a radius of about 1.3 metres.
    constexpr float SqrAlwaysSensedDistance = 2;
    const core::Vector3 middle(0, 0.5f, 0);
    const float range = owner.CurrentProperties.LootVisionDistance;
    const core::Vector3& feet = owner.Transform->Position();
    const core::Vector3 eye = AimPointOver(feet, _bodies);
    const weapons::HorizontalVisionCone view = ViewOf(owner);
    for (auto [id, loot] : _entities.All<inventory::ItemLoot>()) {
        if (_clock.Time() - loot.SpawnTime < _settings.LootHotTimeDelay) {
            continue;
        }
        const core::Vector3 point = _entities.Get<physics::PhysTransform>(id)->Position() + middle;
        const float sqrDistance = feet.distance2(point);
        const bool isInView = sqrDistance < SqrAlwaysSensedDistance || view.IsInCone(point);
        // Loot at the bot's feet skips only the view cone, not the range and the line of sight.
        // The ray comes last, so it is cast only for loot that passed the other tests.
        if (isInView && sqrDistance <= range * range && _line.IsUnobstructed(eye, point)) {
            memory.VisibleLoot.Add(id, {id, sqrDistance});
        }
    }
}

void LootVisionAiSensor::Choose(const AiComponent& owner, LootMemory& memory) const {
    int32_t highestPriority = 0;
    float nearest = std::numeric_limits<float>::max();
    for (const auto& [id, seen] : memory.VisibleLoot) {
        const inventory::Item* item = _loot.GetItem(id);
        if (!item) {
            continue;
        }
        if (item->Type == inventory::EItemType::Ammunition) {
            // Ammo and health aren't compared by distance: the last one visited wins.
            memory.Ammo = id;
        } else if (item->Type == inventory::EItemType::Consumable) {
            memory.Health = id;
        } else if (item->Type == inventory::EItemType::Weapon &&
                   _entities.Get<inventory::ItemLoot>(id)->PreviousOwner != owner.EntityId) {
            // A weapon needs a priority above 0 to be wanted, but any can be the nearest. In a
            // tie, the first one visited stays.
            if (const int32_t priority = GetWeaponPriority(owner, *item); priority > highestPriority) {
                highestPriority = priority;
                memory.PriorityWeapon = id;
            }
            if (seen.SqrDistance < nearest) {
                nearest = seen.SqrDistance;
                memory.NearestWeapon = id;
            }
        }
    }
}

} // namespace bots
