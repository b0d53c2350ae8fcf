#pragma once

#include "inventory/AbilityControllers.h"
#include "players/auras/BaseAura.h"
#include "players/auras/BlasterAbilityLogicController.h"
#include "players/character/Regeneration.h"
#include "weapons/Weapons.h"
#include "weapons/WeaponsSettings.h"

// The auras of passive abilities. All begin with the buffs that their player always has; some are no more than that.
// A buff's numbers are parameters of the ability's row.

namespace players {

/// A buff and the parameters that it is made from.
template <class TBuff, ECharacterParameter... Parameters>
struct From {
    static std::shared_ptr<IBuff> Make(const inventory::PassiveAbilityItem& row) {
        return std::make_shared<TBuff>(row.GetParameter(Parameters)...);
    }
};

template <buffs::Text Title, class... Always>
class PerkAura : public core::Extends<ABasePassiveAbilityAura> {
public:
    PerkAura(IPlayerBus& bus, ICharacterController& characterController)
        : Extends(std::string(std::string_view(Title)), bus, characterController) {}

    using ABasePassiveAbilityAura::OnInitialize;
    void OnInitialize(const AuraCore& core, players::Character& character,
                      const inventory::PassiveAbilityItem& row) override {
        ABasePassiveAbilityAura::OnInitialize(core, character, row);
        _always = {Always::Make(row)...};
    }
    void OnAdd() override {
        for (const std::shared_ptr<IBuff>& buff : _always) {
            AddBuff(buff);
        }
    }
    void OnRemove() override {
        for (const std::shared_ptr<IBuff>& buff : _always) {
            RemoveBuff(buff);
        }
    }

protected:
    float Of(ECharacterParameter parameter) const { return _abilityItem.GetParameter(parameter); }

private:
    std::vector<std::shared_ptr<IBuff>> _always;
};

enum class EHealth { Low, High };

/// Adds further buffs while the health is below the ability's level, or while it isn't.
template <EHealth When, class TPerk, class... Further>
class HealthPerkAura final : public core::Extends<TPerk> {
    using Parent = core::Extends<TPerk>;

public:
    using Parent::Parent;

    void OnInitialize(const AuraCore& core, players::Character& character,
                      const inventory::PassiveAbilityItem& row) override {
        TPerk::OnInitialize(core, character, row);
        _further = {Further::Make(row)...};
    }
    void OnRefresh(float) override {
        const bool isLow = GetHealthPercent(this->Character()) < this->Of(ECharacterParameter::LowHealthLevel);
        Switch(isLow == (When == EHealth::Low));
    }
    void OnRemove() override {
        Switch(false);
        TPerk::OnRemove();
    }

private:
    void Switch(bool wanted) {
        if (std::exchange(_isOn, wanted) == wanted) {
            return;
        }
        for (const std::shared_ptr<IBuff>& buff : _further) {
            wanted ? this->AddBuff(buff) : this->RemoveBuff(buff);
        }
    }

    std::vector<std::shared_ptr<IBuff>> _further;
    bool _isOn = false;
};

namespace perks {
using enum ECharacterParameter;

using ConsistencyAura = PerkAura<"Consistency", From<ConsistencyBuff>, From<SpeedBuff, MovementSpeedMult>,
                                 From<WeaponDistanceBuff, WeaponDistanceMult>>;
using IronGripAura = PerkAura<"IronGrip", From<IronGripBuff, RecoilMult, MeleePauseAfterFireMult>>;
using ShadowAura =
    PerkAura<"Shadow", From<InvisibleOutlineBuff>, From<StepsVolumeBuff, StepsVolumeMult, StepsDistanceMult>,
             From<InvisibleIndicatorBuff>, From<MeleeAttackVolumeBuff, MeleeAttackSoundVolumeMult>,
             From<SpeedBuff, MovementSpeedMult>>;
using SharpshooterAura =
    PerkAura<"Sharpshooter", From<WeaponDistanceBuff, WeaponDistanceMult>,
             From<IncomingDamageBuff, IncomingDamageMult, Range>, From<SharpshooterBuff, DamageMult>>;
using SpecializationAura =
    PerkAura<"Specialization", From<DamageBuff, DamageMult>, From<AbilityEfficiencyBuff, EfficiencyMult>,
             From<ChargePerSecondBuff, ChargePerSecondMult>>;
using TechnicianAura = PerkAura<"TechnicianAura", From<ReloadSpeedBuff, ReloadSpeedMult>>;

/// Faster, and faster still with little health.
using AgilityAura = HealthPerkAura<
    EHealth::Low,
    PerkAura<"Agility", From<SpeedBuff, MovementSpeedMult>, From<RangedPauseAfterFireBuff, RangedPauseAfterFireMult>>,
    From<SpeedBuff, LowHealthMovementSpeedMult>>;
/// Strong for as long as it is well.
using EliteAura =
    HealthPerkAura<EHealth::High, PerkAura<"EliteAura", From<HealthRestoreEfficiencyBuff, HealEfficiencyMult>>,
                   From<DamageBuff, DamageMult>, From<ResistanceBuff, ResistanceMult>>;

using AssaultBase = PerkAura<"Assault", From<ChargePerKillBuff, ChargePerKillMult>,
                             From<ChargePerRespawnBuff, ChargePerRespawnMult>, From<LootBuff, DropMult>>;
using RageBase = PerkAura<"Rage", From<HandledDamagePerChargeBuff, HandledDamagePerChargeMult>,
                          From<InflictedDamagePerChargeBuff, InflictedDamagePerChargeMult>>;
} // namespace perks

using perks::AgilityAura;
using perks::ConsistencyAura;
using perks::EliteAura;
using perks::IronGripAura;
using perks::ShadowAura;
using perks::SharpshooterAura;
using perks::SpecializationAura;
using perks::TechnicianAura;

/// Runs and flies through fire: tougher while the kinetic ability is on.
class AerodynamicsAura final : public core::Extends<PerkAura<"Aerodynamics">> {
public:
    AerodynamicsAura(IPlayerBus& bus, ICharacterController& characterController,
                     const inventory::IKineticAbilitiesController& kineticAbilities)
        : Extends(bus, characterController), _kineticAbilities(kineticAbilities) {}

    void OnInitialize(const AuraCore& core, players::Character& character,
                      const inventory::PassiveAbilityItem& row) override;
    void OnRefresh(float deltaTime) override;
    void OnRemove() override;

private:
    const inventory::IKineticAbilitiesController& _kineticAbilities;
    std::shared_ptr<ResistanceBuff> _resistance;
    bool _isResistant = false;
};

/// A kill refills the magazine, the ability and the breath.
class AssaultAura final : public core::Extends<perks::AssaultBase, IAuraPlayerDeadListener> {
public:
    AssaultAura(IPlayerBus& bus, ICharacterController& characterController, const weapons::IPlayerWeaponHelper& weapons,
                inventory::IActiveAbilitiesController& abilities)
        : Extends(bus, characterController), _weapons(weapons), _abilities(abilities) {}

    void OnPlayerDead(const PlayerDeadSignal& signal) override;

private:
    const weapons::IPlayerWeaponHelper& _weapons;
    inventory::IActiveAbilitiesController& _abilities;
};

/// Stronger explosions, and rewards for those that reach several.
class BlasterAura final : public core::Extends<PerkAura<"BlasterAura">> {
public:
    BlasterAura(IPlayerBus& bus, ICharacterController& characterController,
                std::unique_ptr<BlasterAbilityLogicController> rewards)
        : Extends(bus, characterController), _rewards(std::move(rewards)) {}

    void OnInitialize(const AuraCore& core, players::Character& character,
                      const inventory::PassiveAbilityItem& row) override;
    void OnAdd() override { AddBuff(_damage); }
    void OnRemove() override { RemoveBuff(_damage); }
    void Clear() override { _rewards->Clear(); }

private:
    std::unique_ptr<BlasterAbilityLogicController> _rewards;
    std::shared_ptr<DamageBuff> _damage;
};

/// Begins each life with more health than others, and is protected for longer.
class DurabilityAura final : public core::Extends<PerkAura<"Durability">, IAuraPlayerEnableListener> {
public:
    DurabilityAura(IPlayerBus& bus, ICharacterController& characterController,
                   const inventory::IPassiveAbilityItemsDatabase& passiveAbilities)
        : Extends(bus, characterController), _passiveAbilities(passiveAbilities) {}

    void OnInitialize(const AuraCore& core, players::Character& character,
                      const inventory::PassiveAbilityItem& row) override;
    void OnAdd() override { Boost(); }
    void OnRefresh(float deltaTime) override { CheckTimedBuff(deltaTime, _protection); }
    void OnRemove() override;
    void OnPlayerEnable(const PlayerEnableSignal& signal) override;

private:
    void Boost();

    const inventory::IPassiveAbilityItemsDatabase& _passiveAbilities;
    std::shared_ptr<InvulnerabilityBuff> _protection;
    std::shared_ptr<HealthBuff> _health;
};

/// Hits harder the less health is left.
class RageAura final : public core::Extends<perks::RageBase> {
public:
    using Extends::Extends;

    void OnRefresh(float deltaTime) override;
    void OnRemove() override;

private:
    int32_t _lastHealthLevel = 0; // whole points
    std::shared_ptr<DamageBuff> _damage;
    std::shared_ptr<IncomingDamageBuff> _incomingDamage; // at low health
};

/// Heals a wounded player who has not been hurt for a while. Everybody has it.
class RecuperationAura final : public core::Extends<PerkAura<"Recuperation">, IAuraPlayerDamageListener> {
public:
    RecuperationAura(IPlayerBus& bus, ICharacterController& characterController,
                     const RegenerationModelBuilder& regenerationModelsBuilder)
        : Extends(bus, characterController), _regenerationModelsBuilder(regenerationModelsBuilder) {}

    void OnInitialize(const AuraCore& core, players::Character& character,
                      const inventory::PassiveAbilityItem& row) override;
    void OnRefresh(float deltaTime) override;
    void OnRemove() override;
    void OnDamageApplied(const PlayerDamageSignal& signal) override;

private:
    const RegenerationModelBuilder& _regenerationModelsBuilder;
    std::optional<RegenerationLogicController> _regeneration;
};

/// Runs with a blade in hand, and strikes hard with a gun.
class ScrapperAura final : public core::Extends<PerkAura<"ScrapperAura">, IAuraWeaponChangedListener> {
public:
    ScrapperAura(IPlayerBus& bus, ICharacterController& characterController,
                 const weapons::IPlayerWeaponHelper& weapons)
        : Extends(bus, characterController), _weapons(weapons) {}

    void OnInitialize(const AuraCore& core, players::Character& character,
                      const inventory::PassiveAbilityItem& row) override;
    void OnAdd() override;
    void OnRefresh(float deltaTime) override;
    void OnRemove() override;
    void OnWeaponChanged(const weapons::WeaponChangedSignal& signal) override;

private:
    bool HasBlade() const;
    void DropWeaponBuff();

    const weapons::IPlayerWeaponHelper& _weapons;
    std::shared_ptr<ResistanceBuff> _resistance;
    std::shared_ptr<IBuff> _withBlade;
    std::shared_ptr<IBuff> _withGun;
    std::shared_ptr<IBuff> _current; // of these two; null until the next update has seen what is in hand
};

/// Whoever aims walks slowly, sharpshooters even more so.
class SharpshooterAuraOnAimingApplicator final : public core::Implements<weapons::IWeaponAimingListener> {
public:
    SharpshooterAuraOnAimingApplicator(const weapons::WeaponsSettings& settings,
                                       ICharacterController& characterController)
        : _settings(settings), _characterController(characterController) {}

    void OnWeaponAiming(const weapons::WeaponAimingSignal& signal) override;

private:
    const weapons::WeaponsSettings& _settings;
    ICharacterController& _characterController;
    core::Dictionary<core::EntityId, std::shared_ptr<IBuff>> _aiming;
};

} // namespace players
