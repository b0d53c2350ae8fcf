/*
 * Forwards attacks, damage and pickups to the remote sender as numbered, time-stamped commands the
 * moment they are signalled. Character state goes out separately in LateUpdate, and only when it
 * differs from what was last sent. Without a sender, nothing is sent or counted.
 */
#include "match/MatchTeller.h"

namespace match {

void MatchTeller::Tell(core::EntityId player, ECommand command, const CommandPayload& data) {
    if (_remote) {
        _remote->OnAddCommand(player, {_clock.TimeStamp(), ++_commands, player, command, data});
    }
}

void MatchTeller::OnWeaponAttack(const weapons::WeaponAttackSignal& signal) {
    Tell(signal.PlayerId, ECommand::Attack, AttackData{signal.IsMeleeAttack});
}

void MatchTeller::OnPlayerDamage(const players::PlayerDamageSignal& signal) {
    const players::DamageEntry& damage = signal.Damage;
    Tell(signal.TargetId, ECommand::Damage,
         DamageData{damage.Amount, damage.Dealer, damage.DamageType, damage.Limb, damage.IsQuickAttack});
}

void MatchTeller::OnItemLootPickUp(const inventory::ItemLootPickUpSignal& signal) {
    if (signal.LootId != signal.PlayerId) { // rounds that came with something else
        Tell(signal.PlayerId, ECommand::LootPickUp, LootPickUpData{signal.LootId});
    }
}

void MatchTeller::LateUpdate(float) {
    if (!_remote) {
        return;
    }
    for (auto&& [id, character] : _characters.All()) {
        const Told now{character.Health, character.Armor, character.AbilityCharge, IsDead(character),
                       character.IsRespawnActive};
        // Stores the new state and compares the old one in a single step. A new entry starts as
        // dead with zeros, so a living character is sent the first time it is seen.
        if (std::exchange(_told.GetOrAdd(id), now) != now) {
            _remote->OnUpdateCharacter(id, character);
        }
    }
}

} // namespace match
