#pragma once

#include "inventory/AbilityControllers.h"
#include "players/auras/BaseAura.h"
#include "players/auras/BlasterAbilityLogicController.h"
#include "players/character/Regeneration.h"
#include "weapons/Weapons.h"
#include "weapons/WeaponsSettings.h"

// The auras of passive abilities (perks). PerkAura applies permanent buffs, and many perks need nothing else. The
// buffs' numbers are parameters from the ability's table row.

namespace players {

/// Creates a buff from parameters of the ability's table row.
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

/// Adds further buffs while health is below the ability's threshold (Low), or while it isn't (High).
template <EHealth When, class TPerk, class... Conditional>
class HealthPerkAura final : public core::Extends<TPerk> {
    using Parent = core::Extends<TPerk>;

public:
    using Parent::Parent;

    void OnInitialize(const AuraCore& core, players::Character& character,
                      const inventory::PassiveAbilityItem& row) override {
        TPerk::OnInitialize(core, character, row);
        _conditional = {Conditional::Make(row)...};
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
        for (const std::shared_ptr<IBuff>& buff : _conditional) {
            wanted ? this->AddBuff(buff) : this->RemoveBuff(buff);
        }
    }

    std::vector<std::shared_ptr<IBuff>> _conditional;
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

/// Increases speed and rate of fire. At low health, increases speed even further.
using AgilityAura = HealthPerkAura<
    EHealth::Low,
    PerkAura<"Agility", From<SpeedBuff, MovementSpeedMult>, From<RangedPauseAfterFireBuff, RangedPauseAfterFireMult>>,
    From<SpeedBuff, LowHealthMovementSpeedMult>>;
/// Makes healing more effective. Also increases damage and resistance while health isn't low.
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

/// Increases resistance while the player's kinetic ability is active.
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

/// Increases the ability charge for kills and respawns, and the loot that victims drop. After a kill, refills the
/// magazine and stamina, and ends the ability's cooldown.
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

/// Makes the player's explosions stronger, and rewards explosions that hit several targets.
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

/// Gives the player extra health and longer invulnerability after each spawn.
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

/// Increases the player's damage as health drops. At low health, the player also takes more damage. Also changes how
/// quickly damage charges the ability.
class RageAura final : public core::Extends<perks::RageBase> {
public:
    using Extends::Extends;

    void OnRefresh(float deltaTime) override;
    void OnRemove() override;

private:
    int32_t _lastHealthLevel = 0; // whole health points
    std::shared_ptr<DamageBuff> _damage;
    std::shared_ptr<IncomingDamageBuff> _incomingDamage; // null unless health is low
};

/// Heals wounded players who have taken no damage for a while. All players have this aura.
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

/// Increases resistance to melee damage. Also increases speed while the player holds a melee weapon, and melee damage
/// while the player holds a gun.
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
    bool HoldsMeleeWeapon() const;
    void RemoveWeaponBuff();

    const weapons::IPlayerWeaponHelper& _weapons;
    std::shared_ptr<ResistanceBuff> _resistance;
    std::shared_ptr<IBuff> _meleeBuff;
    std::shared_ptr<IBuff> _gunBuff;
    // _meleeBuff or _gunBuff, whichever is active; null until the first update after a weapon change.
    std::shared_ptr<IBuff> _current;
};

/// Slows players down while they aim, and those with the Sharpshooter perk even more.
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
