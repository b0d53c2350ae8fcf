/*
 * Searches all loot for something a bot wants, and turns a pick-up into an input command. A failed
 * attempt is remembered for a while, and the searches skip that loot, so a bot doesn't keep
 * returning to something it can't take. Only one failure is kept per player, so a new one replaces
 * the last.
 */
#include "bots/AiLootHelper.h"

#include "inventory/ItemsConst.h"
#include "physics/PhysTransform.h"

namespace bots {

bool AiLootHelper::PickUp(core::EntityId player, core::EntityId loot) {
    const bool isPickedUp = TryPickUp(player, loot);
    if (!isPickedUp) {
        _givenUp.Set(player, {loot, _clock.Realtime()});
    }
    return isPickedUp;
}

bool AiLootHelper::HasGivenUp(core::EntityId player, core::EntityId loot) const {
    constexpr double Seconds = 10;
    const AbandonedLoot* last = _givenUp.Find(player);
    return last && last->Loot == loot && _clock.Realtime() - last->Since < Seconds;
}

bool AiLootHelper::TryPickUp(core::EntityId player, core::EntityId loot) {
    constexpr float Reach = 2; // metres
    // The loot may have disappeared while the bot was on its way. This check comes first because
    // the distance needs the loot's transform.
    if (!_entities.Has<inventory::ItemLoot>(loot)) {
        return false;
    }
    const auto placeOf = [this](core::EntityId id) { return _entities.Get<physics::PhysTransform>(id)->Position(); };
    if (placeOf(player).distance(placeOf(loot)) > Reach) {
        core::Logger::LogWarning("Player {0} trying to pickup the item, but it is too far !", player);
        return false;
    }
    if (!_pickUps.CanPickUp(player, loot)) {
        return false;
    }
    // Only issues the command, as a human player's input would; true means that it was issued, not
    // that the item is already in the inventory.
    _input.SetInputCommand(player, players::EInputCommand::LootPickUp, loot.Value);
    return true;
}

std::optional<FoundLoot> AiLootHelper::FindNearestLoot(core::EntityId player, inventory::EItemType type) const {
    return FindNearest(player, [&](core::EntityId id, const inventory::ItemLoot& loot) {
        const inventory::Item* item = _loot.GetItem(id);
        return item && item->Type == type && loot.PreviousOwner != player;
    });
}

std::optional<FoundLoot> AiLootHelper::FindNearestHealthDrop(core::EntityId player) const {
    // Unlike FindNearestLoot, this doesn't exclude what the player dropped.
    return FindNearest(player, [](core::EntityId, const inventory::ItemLoot& loot) {
        return loot.ItemId == inventory::ItemsConst::HealthDrop;
    });
}

template <class F>
std::optional<FoundLoot> AiLootHelper::FindNearest(core::EntityId player, F predicate) const {
    constexpr float NearEnough = 5; // metres; close enough to stop searching
    const core::Vector3& feet = _entities.Get<physics::PhysTransform>(player)->Position();
    std::optional<FoundLoot> best;
    float nearest = std::numeric_limits<float>::max();
    for (auto [id, loot] : _entities.All<inventory::ItemLoot>()) {
        const core::Vector3& position = _entities.Get<physics::PhysTransform>(id)->Position();
        const float distance = feet.distance(position);
        // The cheap comparison comes first, so the predicate and the memory of failures are
        // consulted only for loot that would become the new best.
        if (distance < nearest && predicate(id, loot) && !HasGivenUp(player, id)) {
            best = {id, position};
            nearest = distance;
        }
        // Loot at 8, 4 and 1 metres, visited in this order, gives the one at 4, as the search ends
        // there. Rejected loot doesn't change `nearest`, so it can't end the search, however close
        // it is.
        if (nearest < NearEnough) {
            break;
        }
    }
    return best;
}

} // namespace bots
