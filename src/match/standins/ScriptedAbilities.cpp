/*
 * Equips players with abilities as they join and has bots fire the active one in a fight. The
 * choice made in OnPlayerAdded is what OnDamageApplied later finds ready or not.
 */
#include "match/standins/ScriptedAbilities.h"

#include "inventory/ItemsConst.h"
#include "players/registry/Players.h"

#include <iterator>

namespace match {

void ScriptedAbilities::OnPlayerAdded(const players::PlayerAddedSignal& signal) {
    constexpr const char* kinds[] = {"Hunt", "Shield", "Discharge", "Berserk"};
    constexpr int32_t wins = 10; // enough for every perk
    // Ids count from 1: player 1 gets "Hunt", player 4 "Berserk", and player 5 "Hunt" again.
    const auto kind = static_cast<size_t>(signal.Player.Id.Value - 1) % std::size(kinds);
    _active.SelectAbility(signal.Player.EntityId, {inventory::AbilityId(kinds[kind]), 1});
    _passive.SelectRandomAbilities(signal.Player.EntityId, wins);
    _kinetic.SelectAbility(signal.Player.EntityId, inventory::ItemsConst::SprintAbility);
}

void ScriptedAbilities::OnDamageApplied(const players::PlayerDamageSignal& signal) {
    for (const core::EntityId id : {signal.Damage.Dealer, signal.TargetId}) {
        const auto* player = _entities.TryGet<players::Player>(id);
        // Waiting for Ready keeps bots from sending the command at hits in between.
        if (player && player->Type == players::EPlayerType::Bot &&
            _active.GetAbilityState(id) == inventory::EAbilityState::Ready) {
            _input.SetInputCommand(id, players::EInputCommand::UseActiveAbility);
        }
    }
}

} // namespace match
