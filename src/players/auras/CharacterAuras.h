#pragma once

#include "inventory/AbilityControllers.h"
#include "inventory/DeathInsurance.h"
#include "players/auras/BaseAura.h"
#include "players/auras/IAuraApplicator.h"
#include "players/character/Regeneration.h"
#include "players/registry/PlayerServices.h"

namespace players {

/// Heals the character at the rate of the model's HealthRegeneration, in whole points.
class HealthRegenerationAura final : public core::Extends<ABaseAura> {
public:
    HealthRegenerationAura(IPlayerBus& bus, ICharacterController& characterController)
        : Extends("HealthRegeneration", bus, characterController) {}

    void OnRefresh(float deltaTime) override;

private:
    float _accumulatedHealth = 0;
};

/// Regenerates stamina in whole points while none is being spent. After running out, a player regenerates none for a
/// few seconds.
class StaminaRegenerationAura final : public core::Extends<ABaseAura> {
public:
    StaminaRegenerationAura(IPlayerBus& bus, ICharacterController& characterController)
        : Extends("StaminaRegeneration", bus, characterController) {}

    void OnRefresh(float deltaTime) override;

    bool IsOverdrive = false;

private:
    float _accumulatedStamina = 0;
    float _overdriveTimer = 0;
    float _previousStamina = 0;
};

/// Makes players invulnerable for a short time after spawning.
class InvulnerabilityOnSpawnAura final : public core::Extends<ABaseAura> {
public:
    InvulnerabilityOnSpawnAura(IPlayerBus& bus, ICharacterController& characterController,
                               const inventory::IPassiveAbilityItemsDatabase& passiveAbilities,
                               IAuraApplicator& auraApplicator);

    void OnAdd() override;
    void OnRefresh(float deltaTime) override;

private:
    IAuraApplicator& _auraApplicator;
    std::shared_ptr<InvulnerabilityBuff> _buff;
};

/// Heals and protects players who are new or keep losing, so that they survive longer.
class DeathInsuranceAura final : public core::Extends<ABaseAura, IAuraPlayerDamageListener> {
public:
    DeathInsuranceAura(IPlayerBus& bus, ICharacterController& characterController)
        : Extends("DeathInsurance", bus, characterController) {}

    /// Must be called once, right after the aura has been applied.
    void Init(const inventory::DeathInsuranceEntry& entry);

    void OnRefresh(float deltaTime) override;
    void OnRemove() override;
    void OnDamageApplied(const PlayerDamageSignal& signal) override;

private:
    void UpdateResistance();

    inventory::DeathInsuranceEntry _entry;
    std::shared_ptr<DeadlyAttackProtectionBuff> _deadlyAttackProtectionBuff;
    std::shared_ptr<ResistanceBuff> _resistanceBuff;
    std::optional<RegenerationLogicController> _regeneration;
    std::optional<TimedBuffController> _invulnerability;
    int32_t _lastHealthLevel = 0;
};

/// Gives players buffs that get stronger as their health drops. The ability applies a new aura whenever health changes.
class BerserkAura final : public core::Extends<ABaseAura> {
public:
    BerserkAura(IPlayerBus& bus, ICharacterController& characterController, IAuraApplicator& auraApplicator,
                const inventory::IActiveAbilitiesController& abilities)
        : Extends("BerserkAura", bus, characterController), _auraApplicator(auraApplicator), _abilities(abilities) {}

    /// Must be called once, right after the aura has been applied.
    void Init(const inventory::BerserkAbility& ability);

    /// Removes the aura if the ability is no longer active, e.g. because the player died before the aura was applied.
    void OnRefresh(float deltaTime) override;
    void OnRemove() override;

private:
    IAuraApplicator& _auraApplicator;
    const inventory::IActiveAbilitiesController& _abilities;
    std::vector<std::shared_ptr<IBuff>> _buffs;
};

/// Makes a player invulnerable while the aura is active.
class GodModeAura final : public core::Extends<ABaseAura> {
public:
    GodModeAura(IPlayerBus& bus, ICharacterController& characterController)
        : Extends("GodMode", bus, characterController) {}

    void OnAdd() override { AddBuff(_buff); }
    void OnRemove() override { RemoveBuff(_buff); }

private:
    std::shared_ptr<InvulnerabilityBuff> _buff = std::make_shared<InvulnerabilityBuff>(99.0f);
};

/// Marks a player whom bots ignore.
class InvisibleForBotsAura final : public core::Extends<ABaseAura> {
public:
    InvisibleForBotsAura(IPlayerBus& bus, ICharacterController& characterController)
        : Extends("InvisibilityAura", bus, characterController) {}
};

/// Regenerates stamina in replicated matches, where the server only corrects it for the local player.
class StaminaAuraFiller final : public core::Implements<IPlayerFiller> {
public:
    explicit StaminaAuraFiller(IAuraApplicator& auraApplicator) : _auraApplicator(auraApplicator) {}

    void OnAdded(const PlayerAddedSignal& signal) override {
        _auraApplicator.Apply<StaminaRegenerationAura>(signal.Player.EntityId);
    }
    void OnRemoved(const PlayerRemovedSignal&) override {}

private:
    IAuraApplicator& _auraApplicator;
};

/// Gives every new player health and stamina regeneration.
class PlayerAuraFiller final : public core::Implements<IPlayerFiller> {
public:
    explicit PlayerAuraFiller(IAuraApplicator& auraApplicator) : _auraApplicator(auraApplicator) {}

    void OnAdded(const PlayerAddedSignal& signal) override;
    void OnRemoved(const PlayerRemovedSignal&) override {}

private:
    IAuraApplicator& _auraApplicator;
};

} // namespace players
