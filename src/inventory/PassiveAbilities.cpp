#include "inventory/PassiveAbilities.h"

#include "players/auras/CharacterAuras.h"
#include "players/auras/PassiveAuras.h"

namespace inventory {

const PassiveAbilityItem* PassiveAbilityItemsDatabase::GetPassiveAbility(const AbilityId& id, int32_t level) const {
    const auto found = std::ranges::find_if(
        _items, [&](const PassiveAbilityItem& item) { return item.AbilityId == id && item.Level == level; });
    return found == _items.end() ? nullptr : &*found;
}

void PassiveAbilitiesController::AddAbility(core::EntityId player, const AbilityData& data) {
    const players::AuraType* aura = players::FindPassiveAura(data.AbilityId);
    if (!aura) {
        core::Logger::LogError("Aura not found for ability: {0}", data.AbilityId);
        return;
    }
    _auraApplicator.ApplyPassive(player, data, *aura);
}

void PassiveAbilitiesController::OnPlayerAdded(const players::PlayerAddedSignal& signal) {
    AddAbility(signal.Player.EntityId, {AbilityId("Passive.Recuperation"), 1});
}

void PassiveAbilitiesController::OnPlayerEnable(const players::PlayerEnableSignal& signal) {
    _auraApplicator.Apply<players::InvulnerabilityOnSpawnAura>(signal.Player.EntityId);
}

} // namespace inventory
