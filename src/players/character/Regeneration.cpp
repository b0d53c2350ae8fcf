/*
 * Heals a wounded player over time by adding and removing a RegenerationBuff. The builder turns
 * ability rows or an insurance entry into steps, the provider picks the step for the current
 * health, and the logic controller swaps the buff to match on refresh. Damage removes the buff and
 * starts a wait, after which the refresh adds a new one.
 */
#include "players/character/Regeneration.h"

namespace players {

std::vector<RegenerationModel> RegenerationModelBuilder::BuildFromPassiveAbility(int32_t level) const {
    // The index is the ability's level and the entries are the rows to read, so level 3 uses rows
    // 3 and 4. Level 0 gives an empty list, which RegenerationModelProvider rejects.
    static const std::vector<int32_t> RowsOfLevels[] = {{}, {1}, {1, 2}, {3, 4}};
    static const inventory::AbilityId Recuperation("Passive.Recuperation");

    std::vector<RegenerationModel> models;
    if (level < 0 || level >= static_cast<int32_t>(std::size(RowsOfLevels))) {
        return models;
    }
    for (const int32_t rowLevel : RowsOfLevels[level]) {
        const inventory::PassiveAbilityItem* row = _database.GetPassiveAbility(Recuperation, rowLevel);
        if (!row) {
            core::Logger::LogError("{0} has no row for level {1}.", Recuperation, rowLevel);
            continue;
        }
        models.push_back({.LowHealth = row->GetParameter(ECharacterParameter::LowHealthLevel),
                          .TargetHealth = row->GetParameter(ECharacterParameter::TargetHealthLevel),
                          .HealthRegenerationSpeed = row->GetParameter(ECharacterParameter::HealthRecoverySpeed),
                          .WaitAfterDamageTime = row->GetParameter(ECharacterParameter::WaitAfterDamageTime)});
    }
    return models;
}

std::vector<RegenerationModel> RegenerationModelBuilder::Build(const inventory::DeathInsuranceEntry& entry) {
    return {{.LowHealth = 1,
             .TargetHealth = entry.RegenerationBuffMaxHealth,
             .HealthRegenerationSpeed = entry.RegenerationBuffSpeed,
             .WaitAfterDamageTime = entry.RegenerationBuffDamageTimer}};
}

RegenerationModelProvider::RegenerationModelProvider(std::vector<RegenerationModel> models)
    : _strategies(std::move(models)) {
    if (_strategies.empty()) {
        throw core::ArgumentOutOfRangeError("A regeneration needs at least one step.", "models");
    }
    // Ascending order makes the first match in GetModel the step with the lowest threshold above
    // the current health.
    std::ranges::stable_sort(_strategies, {}, &RegenerationModel::LowHealth);
}

const RegenerationModel* RegenerationModelProvider::GetModel(float health, bool isRegenerationEnabled) {
    // While regenerating, only steps before the current one are searched, so rising health doesn't
    // end a step early. With thresholds 0.3 and 0.6, health 0.5 selects the second step and a drop
    // to 0.2 the first, which then stays selected at 0.4.
    const size_t end = isRegenerationEnabled ? _current : _strategies.size();
    for (size_t i = 0; i < end; ++i) {
        if (health < _strategies[i].LowHealth) {
            _current = i;
            return &_strategies[i];
        }
    }
    return isRegenerationEnabled ? &_strategies[_current] : nullptr;
}

void RegenerationLogicController::OnRefresh(float deltaTime) {
    _damageTimer -= deltaTime;
    if (_damageTimer > 0) {
        return;
    }
    const float health = GetHealthPercent(_character);
    const RegenerationModel* model = _provider.GetModel(health, _isEnabled);
    if (!model) {
        return;
    }
    // Stored for OnDamageApplied, which doesn't select a step itself.
    _waitAfterDamageTime = model->WaitAfterDamageTime;
    if (health >= model->TargetHealth) {
        _isEnabled = false;
        _currentModel = nullptr;
        RemoveBuff();
    } else if (model != _currentModel) {
        RemoveBuff();
        _buff = std::make_shared<RegenerationBuff>(model->HealthRegenerationSpeed);
        _characterController.AddBuff(_playerId, _buff);
        _isEnabled = true;
        _currentModel = model;
    }
}

void RegenerationLogicController::OnDamageApplied(const PlayerDamageSignal& signal) {
    if (signal.TargetId == _playerId) {
        // Forgetting the step makes the first refresh after the wait add a new buff. `_isEnabled`
        // is left as it is, so an interrupted regeneration continues to its target even if health
        // is above LowHealth.
        _currentModel = nullptr;
        _damageTimer = _waitAfterDamageTime;
        RemoveBuff();
    }
}

void RegenerationLogicController::RemoveBuff() {
    if (_buff) {
        // The exchange empties `_buff`, so a repeated call doesn't queue the same removal twice.
        _characterController.RemoveBuff(_playerId, std::exchange(_buff, nullptr));
    }
}

} // namespace players
