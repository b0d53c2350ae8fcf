/*
 * Carries loot from the ground into a player's inventory. A trigger contact leads to an attempt at
 * once; if that fails, the contact is kept and Update repeats the attempt until the player steps
 * off or the loot is gone. Each attempt asks IsPickUpOnContact and CanPickUp before it calls
 * PickUp, which gives the item, copies a weapon's state, announces the result and destroys the
 * loot, in that order. PickUp checks neither life nor reach itself, so callers must ask CanPickUp
 * first.
 */
#include "inventory/loot/PickUp.h"

#include "inventory/ItemsConst.h"
#include "physics/PhysTransform.h"
#include "players/character/Character.h"
#include "weapons/Weapons.h"

namespace inventory {

bool ItemLootPickUpController::CanPickUp(core::EntityId playerId, core::EntityId lootId) const {
    const auto* loot = _entities.TryGet<ItemLoot>(lootId);
    if (!loot) {
        core::Logger::LogError("CanPickUp loot == null lootId {0}", lootId);
        return false;
    }
    const auto* character = _entities.TryGet<players::Character>(playerId);
    // The checks stop at the first failure, so the giver is asked only about a living player
    // within reach.
    return character && IsAlive(*character) && IsInReach(playerId, lootId) &&
           _giver.CanGive(playerId, loot->ItemId, loot->Amount);
}

bool ItemLootPickUpController::IsInReach(core::EntityId playerId, core::EntityId lootId) const {
    const auto* player = _entities.TryGet<physics::PhysTransform>(playerId);
    const auto* loot = _entities.TryGet<physics::PhysTransform>(lootId);
    // A player exactly at the limit still reaches the loot. If either side has no transform, it
    // counts as out of reach.
    return player && loot && player->Position().distance(loot->Position()) <= _settings.DistanceToGetLootWeapons;
}

bool ItemLootPickUpController::IsPickUpOnContact(core::EntityId playerId, core::EntityId lootId) const {
    const auto* loot = _entities.TryGet<ItemLoot>(lootId);
    if (!loot) {
        core::Logger::LogError("IsPickUpOnContact loot == null lootId {0}", lootId);
        return false;
    }
    const Item& item = *_items.Get(loot->ItemId);
    return item.TakeOnContact || (item.Type == EItemType::Weapon && !HasWeapons(playerId));
}

bool ItemLootPickUpController::HasWeapons(core::EntityId playerId) const {
    const auto inventory = _entities.Get<PlayerInventory>(playerId);
    return inventory && inventory->FindIndexOfWeapon([](const ItemInstanceId& weapon) {
        // Empty slots and fists don't count as weapons. The search gives an index, and 0 is a
        // valid one, hence the comparison with >= 0.
        return !weapon.IsNone() && weapon.TargetItemId != ItemsConst::Fist;
    }) >= 0;
}

void ItemLootPickUpController::PickUp(core::EntityId playerId, core::EntityId lootId) {
    // Held as shared, because the item id and amount are still read after TryGive has run other
    // code.
    const auto loot = _entities.GetShared<ItemLoot>(lootId);
    // If the giver refuses, the loot stays on the ground, which is how TryPickUp recognises a
    // failed attempt.
    if (!loot || !_giver.TryGive(playerId, loot->ItemId, loot->Amount)) {
        return;
    }
    const Item& item = *_items.Get(loot->ItemId);
    const auto* weapon = _entities.TryGet<WeaponLoot>(lootId);
    if (weapon && item.Type == EItemType::Weapon) {
        ApplyWeaponLoot(playerId, item.Id, *weapon);
    }
    if (item.Type != EItemType::Ammunition) { // AmmunitionGiveHandler reports the rounds itself
        Announce(playerId, lootId, item, loot->Amount);
    }
    // Comes last, so that the weapon state and the announcement are handled while the loot still
    // exists.
    _spawner.Destroy(lootId);
}

// Relies on TryGive having made the new weapon the player's next weapon. If the next weapon is
// missing or a different item, nothing is copied.
void ItemLootPickUpController::ApplyWeaponLoot(core::EntityId playerId, const ItemId& itemId, const WeaponLoot& loot) {
    const auto held = _entities.Get<weapons::Weapon>(playerId);
    if (!held || !held->NextWeaponInstance || held->NextWeaponInstance->ItemId != itemId) {
        return;
    }
    WeaponInstance& weapon = *held->NextWeaponInstance;
    weapon.Attachments = loot.Attachments;
    weapon.UpgradeLevel = loot.UpgradeLevel;
    if (weapon.Type == EWeaponType::Melee) {
        return;
    }
    // A maximum of 0 means that the loot has none of its own. With 0 and 12 rounds on the ground,
    // a weapon with a maximum of 30 keeps 30 and holds 12 rounds.
    weapon.MagazineMax = loot.MagazineMax != 0 ? loot.MagazineMax : weapon.MagazineMax;
    weapon.MagazineAmount = loot.CurrentMagazine;
    weapon.MagazineStorage = loot.CurrentStorage;
}

// Only announces the pick-up: it gives nothing and leaves the loot in place. The loot must still
// exist, because the item and amount are read from it. Unlike PickUp, it announces ammunition too.
void ItemLootPickUpController::PickUp_Network(core::EntityId playerId, core::EntityId lootId) {
    const auto* loot = _entities.TryGet<ItemLoot>(lootId);
    if (!loot) {
        core::Logger::LogWarning("Loot {0} not found !", lootId);
        return;
    }
    Announce(playerId, lootId, *_items.Get(loot->ItemId), loot->Amount);
}

void ItemLootPickUpController::Announce(core::EntityId playerId, core::EntityId lootId, const Item& item,
                                        int32_t amount) {
    _bus.Fire(ItemLootPickUpSignal{playerId, lootId, item.Id, item.Type, amount});
}

bool PlayerTriggerWithLootHandler::OnInteractableTriggerEnter(core::EntityId playerId, core::EntityId interactableId,
                                                              physics::APhysCollisionObject&) {
    const auto* loot = _entities.TryGet<ItemLoot>(interactableId);
    // This contact isn't remembered either, so Update won't hand the item back while its former
    // owner stands on it.
    if (!loot || IsJustDropped(*loot, playerId)) {
        return false;
    }
    if (TryPickUp({playerId, interactableId})) {
        return true;
    }
    _touches.push_back({playerId, interactableId});
    return false;
}

bool PlayerTriggerWithLootHandler::OnInteractableTriggerExit(core::EntityId playerId, core::EntityId interactableId,
                                                             physics::APhysCollisionObject&) {
    if (const auto touch = std::ranges::find(_touches, Touch{playerId, interactableId}); touch != _touches.end()) {
        touch->Loot = {}; // not erased, because Update may be iterating over the list
    }
    return false;
}

bool PlayerTriggerWithLootHandler::IsJustDropped(const ItemLoot& loot, core::EntityId playerId) const {
    constexpr float SecondsToLetGo = 1;
    // Loot dropped at 10.0 s ignores its previous owner at 10.6 s but not at 11.0 s. Other players
    // can take it at once.
    return loot.PreviousOwner == playerId && _clock.Time() - loot.SpawnTime < SecondsToLetGo;
}

bool PlayerTriggerWithLootHandler::TryPickUp(const Touch& touch) {
    if (!_loot.IsPickUpOnContact(touch.Player, touch.Loot) || !_loot.CanPickUp(touch.Player, touch.Loot)) {
        return false;
    }
    _loot.PickUp(touch.Player, touch.Loot);
    // False if the player had no use for it, e.g. for a health drop at full health.
    return !_entities.Has<ItemLoot>(touch.Loot);
}

void PlayerTriggerWithLootHandler::Update(float) {
    // Also clears out the contacts that OnInteractableTriggerExit has blanked.
    std::erase_if(_touches, [this](const Touch& touch) {
        return !_entities.Has<ItemLoot>(touch.Loot) || !_entities.Has<PlayerInventory>(touch.Player);
    });
    // Uses an index and a copy, because a pick-up can lead to new contacts that grow the list and
    // move its elements. The loot is checked again, because a player earlier in the list may just
    // have taken it.
    for (size_t i = 0; i < _touches.size(); ++i) {
        if (const Touch touch = _touches[i]; _entities.Has<ItemLoot>(touch.Loot)) {
            TryPickUp(touch);
        }
    }
}

} // namespace inventory
