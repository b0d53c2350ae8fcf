/*
 * Turns attack, damage and loot signals into command data and passes each on through Tell, with
 * the player it concerns.
 */
#include "match/CommandTeller.h"

#include "inventory/InventorySignals.h"
#include "players/signals/PlayerSignals.h"

namespace match {

void CommandTeller::OnWeaponAttack(const weapons::WeaponAttackSignal& signal) {
    Tell(signal.PlayerId, AttackData{signal.IsMeleeAttack});
}

void CommandTeller::OnDamageApplied(const players::PlayerDamageSignal& signal) {
    // Filed under the victim, because DamageData already names the dealer.
    Tell(signal.TargetId, DamageData::From(signal.Damage));
}

void CommandTeller::OnItemLootPickUp(const inventory::ItemLootPickUpSignal& signal) {
    Tell(signal.PlayerId, LootPickUpData{signal.LootId});
}

} // namespace match
