#include "inventory/PassiveAbilities.h"

#include "players/auras/CharacterAuras.h"
#include "players/auras/PassiveAuras.h"

namespace inventory {

namespace {

template <class T>
const T* FindRow(const std::vector<T>& items, const AbilityId& id, int32_t level) {
    const auto found =
        std::ranges::find_if(items, [&](const T& item) { return item.AbilityId == id && item.Level == level; });
    return found == items.end() ? nullptr : &*found;
}

} // namespace

const AbilityItem* AbilityItemsDatabase::GetAbility(const AbilityId& id, int32_t level) const {
    return FindRow(_items, id, level);
}

const PassiveAbilityItem* PassiveAbilityItemsDatabase::GetPassiveAbility(const AbilityId& id, int32_t level) const {
    return FindRow(_items, id, level);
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
