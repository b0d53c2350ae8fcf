#pragma once

#include "core/container/Implements.h"
#include "core/entities/EntitiesContext.h"
#include "core/time/TimestampProvider.h"
#include "inventory/ItemTables.h"
#include "inventory/Loot.h"
#include "players/input/PlayerInput.h"

#include <optional>

namespace bots {

/// Loot and its position.
struct FoundLoot {
    core::EntityId Id;
    core::Vector3 Position;
};

/// Finds loot for bots anywhere on the map, and lets them pick it up.
class IAiLootHelper {
public:
    virtual ~IAiLootHelper() = default;

    /// Makes the player pick up the loot. Returns false if the loot is too far away or the player can't take it.
    virtual bool PickUp(core::EntityId player, core::EntityId loot) = 0;
    /// Whether the player's last failed attempt to pick something up was for this loot, and less than ten seconds ago.
    /// The player should then look for something else.
    virtual bool HasGivenUp(core::EntityId player, core::EntityId loot) const = 0;
    /// Returns loot of this type that the player neither dropped nor has given up on (see HasGivenUp): the first that
    /// is found within a few metres, otherwise the nearest.
    virtual std::optional<FoundLoot> FindNearestLoot(core::EntityId player, inventory::EItemType type) const = 0;
    virtual std::optional<FoundLoot> FindNearestHealthDrop(core::EntityId player) const = 0;
    /// Returns the item, or null if there is none.
    virtual const inventory::Item* GetLootItem(core::EntityId loot) const = 0;
    virtual const inventory::Item* GetItem(const inventory::ItemInstanceId& id) const = 0;
};

class AiLootHelper final : public core::Implements<IAiLootHelper> {
public:
    AiLootHelper(core::EntitiesContext& entities, const inventory::IItemsDatabase& items,
                 const inventory::IItemLootHelper& loot, const inventory::IItemLootPickUpController& pickUps,
                 players::IPlayerInputHandler& input, const core::ITimeProvider& clock)
        : _entities(entities), _items(items), _loot(loot), _pickUps(pickUps), _input(input), _clock(clock) {}

    bool PickUp(core::EntityId player, core::EntityId loot) override;
    bool HasGivenUp(core::EntityId player, core::EntityId loot) const override;
    std::optional<FoundLoot> FindNearestLoot(core::EntityId player, inventory::EItemType type) const override;
    std::optional<FoundLoot> FindNearestHealthDrop(core::EntityId player) const override;
    const inventory::Item* GetLootItem(core::EntityId loot) const override { return _loot.GetItem(loot); }
    const inventory::Item* GetItem(const inventory::ItemInstanceId& id) const override {
        return _items.Get(id.TargetItemId);
    }

private:
    struct AbandonedLoot {
        core::EntityId Loot;
        double Since = 0; // game time of the failed attempt, in seconds
    };

    bool TryPickUp(core::EntityId player, core::EntityId loot);
    template <class F>
    std::optional<FoundLoot> FindNearest(core::EntityId player, F predicate) const;

    core::EntitiesContext& _entities;
    const inventory::IItemsDatabase& _items;
    const inventory::IItemLootHelper& _loot;
    const inventory::IItemLootPickUpController& _pickUps;
    players::IPlayerInputHandler& _input;
    const core::ITimeProvider& _clock;
    core::Dictionary<core::EntityId, AbandonedLoot> _givenUp; // by player
};

} // namespace bots
