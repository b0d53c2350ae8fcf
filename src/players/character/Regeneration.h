#pragma once

#include "inventory/DeathInsurance.h"
#include "players/auras/Buffs.h"
#include "players/character/Character.h"

namespace players {

/// One step of a health regeneration. Health levels are fractions of the maximum.
struct RegenerationModel {
    float LowHealth = 0;               // applies while health is below it
    float TargetHealth = 0;            // ends when health reaches it
    float HealthRegenerationSpeed = 0; // per second
    float WaitAfterDamageTime = 0;     // seconds
};

class RegenerationModelBuilder {
public:
    explicit RegenerationModelBuilder(const inventory::IPassiveAbilityItemsDatabase& database) : _database(database) {}

    /// The steps of the passive ability "Passive.Recuperation" at a level from 1 to 3; none for other levels.
    std::vector<RegenerationModel> BuildFromPassiveAbility(int32_t level) const;
    static std::vector<RegenerationModel> Build(const inventory::DeathInsuranceEntry& entry);

private:
    const inventory::IPassiveAbilityItemsDatabase& _database;
};

/// Chooses the step for a health: a running regeneration moves on to lower steps only.
class RegenerationModelProvider {
public:
    explicit RegenerationModelProvider(std::vector<RegenerationModel> models);

    /// The step for a health; null when that is above every step.
    const RegenerationModel* GetModel(float health, bool isRegenerationEnabled);
    const RegenerationModel& GetFirstModel() const { return _strategies.front(); }

private:
    std::vector<RegenerationModel> _strategies; // the lowest first
    size_t _current = 0;
};

/// Heals a player who has not been hurt for a while, by a buff, up to the target of the step.
class RegenerationLogicController {
public:
    /// There must be at least one step.
    RegenerationLogicController(core::EntityId playerId, std::vector<RegenerationModel> models,
                                const Character& character, ICharacterController& characterController)
        : _playerId(playerId),
          _character(character),
          _characterController(characterController),
          _provider(std::move(models)),
          _waitAfterDamageTime(_provider.GetFirstModel().WaitAfterDamageTime) {}

    void OnRefresh(float deltaTime);
    void OnDamageApplied(const PlayerDamageSignal& signal);
    /// Ends the healing for now.
    void RemoveBuff();

private:
    core::EntityId _playerId;
    const Character& _character;
    ICharacterController& _characterController;
    RegenerationModelProvider _provider;
    const RegenerationModel* _currentModel = nullptr;
    std::shared_ptr<RegenerationBuff> _buff;
    float _damageTimer = 0; // seconds until regeneration may go on
    float _waitAfterDamageTime;
    bool _isEnabled = false; // also while damage interrupts it
};

} // namespace players
