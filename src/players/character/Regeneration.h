#pragma once

#include "inventory/DeathInsurance.h"
#include "players/auras/Buffs.h"
#include "players/character/Character.h"

namespace players {

/// One step of health regeneration. Health levels are fractions of the maximum.
struct RegenerationModel {
    float LowHealth = 0;               // regeneration starts below this level of health
    float TargetHealth = 0;            // regeneration stops at this level
    float HealthRegenerationSpeed = 0; // health points per second
    float WaitAfterDamageTime = 0;     // seconds without damage before healing starts
};

class RegenerationModelBuilder {
public:
    explicit RegenerationModelBuilder(const inventory::IPassiveAbilityItemsDatabase& database) : _database(database) {}

    /// Returns the steps of health regeneration that the passive ability "Passive.Recuperation" gives at levels 1 to 3,
    /// or an empty list for other levels.
    std::vector<RegenerationModel> BuildFromPassiveAbility(int32_t level) const;
    static std::vector<RegenerationModel> Build(const inventory::DeathInsuranceEntry& entry);

private:
    const inventory::IPassiveAbilityItemsDatabase& _database;
};

/// Selects the regeneration step for the current health. A running regeneration only switches to steps for lower
/// health.
class RegenerationModelProvider {
public:
    explicit RegenerationModelProvider(std::vector<RegenerationModel> models);

    /// Returns the step for this health. Returns null if no regeneration is running and health isn't below any step's
    /// level.
    const RegenerationModel* GetModel(float health, bool isRegenerationEnabled);
    const RegenerationModel& GetFirstModel() const { return _strategies.front(); }

private:
    std::vector<RegenerationModel> _strategies; // sorted by LowHealth
    size_t _current = 0;
};

/// Gives a player a healing buff once they have taken no damage for a while. Each regeneration step ends at its own
/// target health.
class RegenerationLogicController {
public:
    /// Throws if `models` is empty.
    RegenerationLogicController(core::EntityId playerId, std::vector<RegenerationModel> models,
                                const Character& character, ICharacterController& characterController)
        : _playerId(playerId),
          _character(character),
          _characterController(characterController),
          _provider(std::move(models)),
          _waitAfterDamageTime(_provider.GetFirstModel().WaitAfterDamageTime) {}

    void OnRefresh(float deltaTime);
    void OnDamageApplied(const PlayerDamageSignal& signal);
    /// Removes the healing buff, if there is one.
    void RemoveBuff();

private:
    core::EntityId _playerId;
    const Character& _character;
    ICharacterController& _characterController;
    RegenerationModelProvider _provider;
    const RegenerationModel* _currentModel = nullptr;
    std::shared_ptr<RegenerationBuff> _buff;
    float _damageTimer = 0; // seconds until regeneration may continue
    float _waitAfterDamageTime;
    bool _isEnabled = false; // stays true while damage interrupts the regeneration
};

} // namespace players
