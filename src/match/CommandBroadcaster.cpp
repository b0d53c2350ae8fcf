/*
 * Turns signals into command data for Broadcast, filed under the attacker, the victim or the
 * player who picks up loot.
 */
#include "match/CommandBroadcaster.h"

#include "inventory/InventorySignals.h"
#include "players/signals/PlayerSignals.h"

namespace match {

void CommandBroadcaster::OnWeaponAttack(const weapons::WeaponAttackSignal& signal) {
    Broadcast(signal.PlayerId, AttackData{signal.IsMeleeAttack});
}

void CommandBroadcaster::OnDamageApplied(const players::PlayerDamageSignal& signal) {
    // The command belongs to the victim; the dealer travels inside the data.
    Broadcast(signal.TargetId, DamageData::From(signal.Damage));
}

void CommandBroadcaster::OnItemLootPickUp(const inventory::ItemLootPickUpSignal& signal) {
    Broadcast(signal.PlayerId, LootPickUpData{signal.LootId});
}

} // namespace match
