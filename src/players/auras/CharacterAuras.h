#pragma once

#include "inventory/AbilityControllers.h"
#include "inventory/DeathInsurance.h"
#include "players/auras/BaseAura.h"
#include "players/auras/IAuraApplicator.h"
#include "players/character/Regeneration.h"
#include "players/registry/PlayerServices.h"

namespace players {

/// Turns the health regeneration of the model into whole points.
class HealthRegenerationAura final : public core::Extends<ABaseAura> {
public:
    HealthRegenerationAura(IPlayerBus& bus, ICharacterController& characterController)
        : Extends("HealthRegeneration", bus, characterController) {}

    void OnRefresh(float deltaTime) override;

private:
    float _accumulatedHealth = 0;
};

/// Stamina comes back in whole points while none is spent. Who runs out of it gets nothing for a while.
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

/// Nobody is hurt in the first moments after a spawn.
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

/// Helps a losing player stay alive.
class DeathInsuranceAura final : public core::Extends<ABaseAura, IAuraPlayerDamageListener> {
public:
    DeathInsuranceAura(IPlayerBus& bus, ICharacterController& characterController)
        : Extends("DeathInsurance", bus, characterController) {}

    /// Called once, right after the aura was applied.
    void Init(const inventory::DeathInsuranceEntry& entry);

    void OnRefresh(float deltaTime) override;
    void OnRemove() override;
    void OnDamageApplied(const PlayerDamageSignal& signal) override;

private:
    void FitResistance();

    inventory::DeathInsuranceEntry _entry;
    std::shared_ptr<DeadlyAttackProtectionBuff> _deadlyAttackProtectionBuff;
    std::shared_ptr<ResistanceBuff> _resistanceBuff;
    std::optional<RegenerationLogicController> _regeneration;
    std::optional<TimedBuffController> _invulnerability;
    int32_t _lastHealthLevel = 0;
};

/// Stronger the lower the health. The ability puts a new one on whenever the health changes.
class BerserkAura final : public core::Extends<ABaseAura> {
public:
    BerserkAura(IPlayerBus& bus, ICharacterController& characterController, IAuraApplicator& auraApplicator,
                const inventory::IActiveAbilitiesController& abilities)
        : Extends("BerserkAura", bus, characterController), _auraApplicator(auraApplicator), _abilities(abilities) {}

    /// Called once, right after the aura was applied.
    void Init(const inventory::BerserkAbility& ability);

    /// Goes when the ability ended before the aura became active, as by death.
    void OnRefresh(float deltaTime) override;
    void OnRemove() override;

private:
    IAuraApplicator& _auraApplicator;
    const inventory::IActiveAbilitiesController& _abilities;
    std::vector<std::shared_ptr<IBuff>> _buffs;
};

/// Invulnerable for as long as the aura is held.
class GodModeAura final : public core::Extends<ABaseAura> {
public:
    GodModeAura(IPlayerBus& bus, ICharacterController& characterController)
        : Extends("GodMode", bus, characterController) {}

    void OnAdd() override { AddBuff(_buff); }
    void OnRemove() override { RemoveBuff(_buff); }

private:
    std::shared_ptr<InvulnerabilityBuff> _buff = std::make_shared<InvulnerabilityBuff>(99.0f);
};

/// Bots look for this aura and pass its player over.
class InvisibleForBotsAura final : public core::Extends<ABaseAura> {
public:
    InvisibleForBotsAura(IPlayerBus& bus, ICharacterController& characterController)
        : Extends("InvisibilityAura", bus, characterController) {}
};

/// Lets stamina come back where the match is told: nobody tells stamina, and health comes as it is.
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

/// Lets every new player regenerate.
class PlayerAuraFiller final : public core::Implements<IPlayerFiller> {
public:
    explicit PlayerAuraFiller(IAuraApplicator& auraApplicator) : _auraApplicator(auraApplicator) {}

    void OnAdded(const PlayerAddedSignal& signal) override;
    void OnRemoved(const PlayerRemovedSignal&) override {}

private:
    IAuraApplicator& _auraApplicator;
};

} // namespace players
