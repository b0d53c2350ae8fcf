#include "inventory/abilities/PassiveAbilitiesController.h"

#include "core/text/StringExtensions.h"
#include "players/auras/CharacterAuras.h"
#include "players/auras/PassiveAuras.h"

namespace inventory {

void PassiveAbilitiesController::AddAbility(core::EntityId playerId, const AbilityData& ability) {
    if (const players::AuraType* aura = players::FindPassiveAura(ability.AbilityId)) {
        _auraApplicator.ApplyPassive(playerId, ability, *aura);
    } else {
        core::Logger::LogError("Aura not found for ability: {0}", ability.AbilityId);
    }
    _entities.Get<PassiveAbilityComponent>(playerId)->Abilities.push_back(ability);
}

const std::vector<AbilityData>& PassiveAbilitiesController::GetPlayerAbilities(core::EntityId playerId) const {
    return _entities.Get<PassiveAbilityComponent>(playerId)->Abilities;
}

void PassiveAbilitiesController::SelectRandomAbilities(core::EntityId playerId, int32_t totalWins) {
    constexpr int32_t Level = 2;
    constexpr int32_t WinsForShadow = 6;
    static const AbilityId Shadow("Passive.Shadow");

    std::vector<const PassiveAbilityItem*> rows;
    for (const PassiveAbilityItem& row : _items.AllItems()) {
        const bool isEarned = row.AbilityId != Shadow || totalWins >= WinsForShadow;
        if (row.IsEnabled && !row.IsHidden && row.Level == Level && isEarned) {
            rows.push_back(&row);
        }
    }
    for (int i = 0; i < 2 && !rows.empty(); ++i) {
        const auto picked = rows.begin() + static_cast<ptrdiff_t>(PickIndex(rows));
        AddAbility(playerId, {(*picked)->AbilityId, Level});
        rows.erase(picked);
    }
}

size_t PassiveAbilitiesController::PickIndex(const std::vector<const PassiveAbilityItem*>& rows) {
    constexpr float Percent = 0.01f;
    float total = 0;
    for (const PassiveAbilityItem* row : rows) {
        total += row->ChoiceChance * Percent;
    }
    const float roll = _random.Next(0.0f, total);
    float sum = 0;
    const auto found = std::ranges::find_if(rows, [&](const PassiveAbilityItem* row) {
        sum += row->ChoiceChance * Percent;
        return roll <= sum;
    });
    return found == rows.end() ? 0 : static_cast<size_t>(found - rows.begin());
}

void PassiveAbilitiesController::OnPlayerAdded(const players::PlayerAddedSignal& signal) {
    AddAbility(signal.Player.EntityId, {AbilityId("Passive.Recuperation"), 1});
}

void PassiveAbilitiesController::OnPlayerEnable(const players::PlayerEnableSignal& signal) {
    _auraApplicator.Apply<players::InvulnerabilityOnSpawnAura>(signal.Player.EntityId);
}

void PassiveAbilitiesController::OnGameStart(const match::GameStartSignal&) {
    if (!core::Logger::IsEnabled(core::LogLevel::Warning)) {
        return;
    }
    std::string text = "Active abilities:\n";
    for (const auto& [id, ability] : _entities.All<ActiveAbility>()) {
        text += core::Format("{0}: {1}\n", id, ability);
    }
    text += "\nPassive abilities:\n";
    for (const auto& [id, passive] : _entities.All<PassiveAbilityComponent>()) {
        if (!passive.Abilities.empty()) {
            text += core::Format("{0}: {1}\n", id, core::Join(passive.Abilities, ", "));
        }
    }
    core::Logger::LogWarning("{0}", text);
}

} // namespace inventory
