#pragma once

#include "core/container/Implements.h"
#include "players/auras/Auras.h"

#include <array>
#include <initializer_list>
#include <span>
#include <string_view>
#include <utility>

// All buffs in the game. Most are one line: a name, and the stat change for each constructor argument. A factor of 1
// and an amount of 0 change nothing.

namespace players {

using DamageTypes = std::vector<inventory::EDamageType>;

/// The damage types that weapons deal: all except NonBlocking.
inline const DamageTypes WeaponDamageTypes = {inventory::EDamageType::Ballistic, inventory::EDamageType::Contact,
                                              inventory::EDamageType::Energy, inventory::EDamageType::Explosive};

/// Builds buff names for debug displays, e.g. "Health (20)" or "Damage (1.5; AllWpn)".
namespace BuffNames {
std::string Build(std::string_view name, std::span<const float> values);
std::string Build(std::string_view name, float modifier, const DamageTypes& types);
std::string Build(std::string_view name, std::span<const std::pair<inventory::EDamageType, float>> factors);
} // namespace BuffNames

class ABuff : public core::Implements<IBuff> {
public:
    const std::string& Name() const override { return _name; }

protected:
    explicit ABuff(std::string name) : _name(std::move(name)) {}

private:
    std::string _name;
};

namespace buffs {

/// Returns an operation that only multiplies.
constexpr Operation Factor(float factor) {
    Operation operation(0);
    operation.Multiply = factor;
    return operation;
}

/// Factors of several buffs are added as percentages: 1.2 and 1.2 give 1.4.
template <auto Stat>
struct AddFactor {
    static void Apply(BuffedCharacter& character, float factor) { character.*Stat = character.*Stat + Factor(factor); }
};

/// Factors of several buffs are multiplied: 1.2 and 1.2 give 1.44.
template <auto... Stats>
struct MultiplyBy {
    static void Apply(BuffedCharacter& character, float factor) {
        ((character.*Stats = character.*Stats * Factor(factor)), ...);
    }
};

template <auto Stat>
struct AddAmount {
    static void Apply(BuffedCharacter& character, float amount) {
        Operation operation(0);
        operation.Add = amount;
        character.*Stat = character.*Stat + operation;
    }
};

/// Replaces the value, including the effect of earlier buffs.
template <auto Stat>
struct Replace {
    static void Apply(BuffedCharacter& character, float amount) { character.*Stat = Operation(amount); }
};

template <size_t N>
struct Text {
    char characters[N];

    constexpr Text(const char (&text)[N]) { std::copy_n(text, N, characters); }
    constexpr operator std::string_view() const { return {characters, N - 1}; }
};

template <class>
using Value = float;

} // namespace buffs

/// A buff whose constructor takes one number per stat change.
template <buffs::Text Title, class... Changes>
class StatBuff : public core::Extends<ABuff> {
public:
    explicit StatBuff(buffs::Value<Changes>... values)
        : StatBuff(BuffNames::Build(Title, std::array{values...}), values...) {}

    void Apply(core::EntityId, BuffedCharacter& character) final {
        size_t i = 0;
        (Changes::Apply(character, _values[i++]), ...);
    }

protected:
    StatBuff(std::string name, buffs::Value<Changes>... values) : Extends(std::move(name)), _values{values...} {}

private:
    std::array<float, sizeof...(Changes)> _values;
};

/// Buffs whose constructors take one number per stat.
template <buffs::Text Title, auto... Stats>
using FactorBuff = StatBuff<Title, buffs::AddFactor<Stats>...>;
template <buffs::Text Title, auto... Stats>
using AmountBuff = StatBuff<Title, buffs::AddAmount<Stats>...>;

/// Adds a factor to each of the given damage multipliers, for the chosen damage types.
template <buffs::Text Title, auto... Multipliers>
class DamageTypesBuff final : public core::Extends<ABuff> {
public:
    explicit DamageTypesBuff(float multiplier, DamageTypes damageTypes = WeaponDamageTypes)
        : Extends(BuffNames::Build(Title, multiplier, damageTypes)),
          _multiplier(multiplier),
          _damageTypes(std::move(damageTypes)) {}

    void Apply(core::EntityId, BuffedCharacter& character) override {
        ((character.*Multipliers)->ApplyOperation(_damageTypes, buffs::Factor(_multiplier)), ...);
    }

private:
    float _multiplier;
    DamageTypes _damageTypes;
};

/// A buff without any effect; other code checks whether a character has it.
template <buffs::Text Title>
class MarkerBuff final : public core::Extends<ABuff> {
public:
    MarkerBuff() : Extends(std::string(std::string_view(Title))) {}

    void Apply(core::EntityId, BuffedCharacter&) override {}
};

// Health
using HealthBuff = AmountBuff<"Health", &BuffedCharacter::HealthMaximum>;
using MinimumHealthBuff = StatBuff<"MinimumHealth", buffs::Replace<&BuffedCharacter::HealthMinimum>>;
using HealthRestoreEfficiencyBuff = FactorBuff<"HealthRestoreEfficiency", &BuffedCharacter::HealthRestoreMultiplier>;
using RegenerationBuff = AmountBuff<"Regeneration", &BuffedCharacter::HealthRegeneration>;
using DeadlyAttackProtectionBuff = AmountBuff<"DeadlyAttackProtection", &BuffedCharacter::DeadlyAttackProtection>;
using ArmorBuff = AmountBuff<"Armor", &BuffedCharacter::ArmorMaximum>;
using StaminaBuff = AmountBuff<"Stamina", &BuffedCharacter::StaminaMaximum>;

// Movement
using RotationSpeedLimitBuff = StatBuff<"RotationSpeedLimit", buffs::MultiplyBy<&BuffedCharacter::RotationSpeedLimit>>;
using WeaponSpeedBuff =
    StatBuff<"WeaponSpeed", buffs::MultiplyBy<&BuffedCharacter::MovementSpeed, &BuffedCharacter::BackMovementSpeed,
                                              &BuffedCharacter::AsideMovementSpeed>>;
using HuntSpeedBuff =
    StatBuff<"HuntSpeed", buffs::MultiplyBy<&BuffedCharacter::MovementSpeed, &BuffedCharacter::BackMovementSpeed,
                                            &BuffedCharacter::AsideMovementSpeed>>;
using StepsVolumeBuff =
    FactorBuff<"StepsVolume", &BuffedCharacter::StepsVolume, &BuffedCharacter::StepsDistanceMultiplier>;

// Weapons
using ReloadSpeedBuff = FactorBuff<"ReloadSpeed", &BuffedCharacter::ReloadSpeed>;
using RecoilBuff = FactorBuff<"Recoil", &BuffedCharacter::Recoil>;
using RangedPauseAfterFireBuff = FactorBuff<"RangedPauseAfterFire", &BuffedCharacter::RangedPauseAfterFireMultiplier>;
using MeleePauseAfterFireBuff = FactorBuff<"MeleePauseAfterFire", &BuffedCharacter::MeleePauseAfterFireMultiplier>;
using IronGripBuff = FactorBuff<"IronGrip", &BuffedCharacter::Recoil, &BuffedCharacter::MeleePauseAfterFireMultiplier>;
using MeleeAttackVolumeBuff = FactorBuff<"MeleeAttackVolume", &BuffedCharacter::MeleeAttackVolume>;
using WeaponDistanceBuff = FactorBuff<"WeaponDistance", &BuffedCharacter::WeaponDistanceMultiplier>;
using WeaponAccuracyBuff = FactorBuff<"WeaponAccuracy", &BuffedCharacter::BaseAccuracyMultiplier>;
using BaseAccuracyBuff = FactorBuff<"BaseAccuracy", &BuffedCharacter::BaseAccuracyMultiplier>;
using RunAccuracyBuff = FactorBuff<"RunAccuracy", &BuffedCharacter::RunAccuracyMultiplier>;
using WeaponAmmunitionBuff = AmountBuff<"WeaponAmmunition", &BuffedCharacter::WeaponMagazineMaxModifier>;
using SharpshooterBuff = AmountBuff<"Sharpshooter", &BuffedCharacter::SharpshooterDamageMultiplierPercent>;

// Abilities, flags and loot
using ActiveAbilityBuff =
    FactorBuff<"ActiveAbility", &BuffedCharacter::AbilityCooldownMultiplier, &BuffedCharacter::AbilityEfficiency>;
using ChargeEfficiencyBuff = FactorBuff<"ChargeEfficiency", &BuffedCharacter::ChargeEfficiency>;
using ChargePerSecondBuff = FactorBuff<"ChargePerSecond", &BuffedCharacter::ChargePerSecond>;
using ChargePerKillBuff = FactorBuff<"ChargePerKill", &BuffedCharacter::ChargePerKill>;
using ChargePerRespawnBuff = FactorBuff<"ChargePerRespawn", &BuffedCharacter::ChargePerRespawn>;
using InflictedDamagePerChargeBuff = FactorBuff<"InflictedDamagePerCharge", &BuffedCharacter::InflictedDamagePerCharge>;
using HandledDamagePerChargeBuff = FactorBuff<"HandledDamagePerCharge", &BuffedCharacter::HandledDamagePerCharge>;
using CaptureFlagSpeedBuff = FactorBuff<"CaptureFlagSpeed", &BuffedCharacter::CaptureFlagSpeed>;
using LootBuff = FactorBuff<"Loot", &BuffedCharacter::DropMultiplier>;

// Damage by type
using DamageBuff =
    DamageTypesBuff<"Damage", &BuffedCharacter::CriticalDamageMultiplier, &BuffedCharacter::DamageMultiplier>;
using CriticalDamageBuff = DamageTypesBuff<"CriticalDamage", &BuffedCharacter::CriticalDamageMultiplier>;

using InvisibleIndicatorBuff = MarkerBuff<"InvisibleIndicatorBuff">;
using InvisibleOutlineBuff = MarkerBuff<"InvisibleOutlineBuff">;

/// Removes the accuracy penalty for running.
class ConsistencyBuff final : public core::Extends<AmountBuff<"Consistency", &BuffedCharacter::IgnoreRunAccuracyFlag>> {
public:
    ConsistencyBuff() : Extends(1) {}
};

/// Active while the hunt ability lets the character see enemies through walls. It has no effect of its own.
class HuntVisionBuff final : public core::Extends<AmountBuff<"HuntVision", &BuffedCharacter::HuntVision>> {
public:
    HuntVisionBuff() : Extends("HuntVision", 1) {}
};

/// Makes abilities stronger and longer-lasting, without changing their cooldown.
class AbilityEfficiencyBuff final : public core::Extends<ActiveAbilityBuff> {
public:
    explicit AbilityEfficiencyBuff(float efficiency) : Extends(1, efficiency) {}
};

class SpeedBuff final : public core::Extends<StatBuff<"Speed", buffs::MultiplyBy<&BuffedCharacter::MovementSpeed>,
                                                      buffs::MultiplyBy<&BuffedCharacter::AsideMovementSpeed>,
                                                      buffs::MultiplyBy<&BuffedCharacter::BackMovementSpeed>>> {
public:
    explicit SpeedBuff(float common) : Extends(BuffNames::Build("Speed", std::array{common}), common, common, common) {}
    SpeedBuff(float forward, float aside, float back) : Extends(forward, aside, back) {}
};

/// Reduces damage: a factor of 1.2 for a damage type removes a fifth of that damage.
class ResistanceBuff final : public core::Extends<ABuff> {
public:
    using Factors = std::vector<std::pair<inventory::EDamageType, float>>;

    explicit ResistanceBuff(Factors factors);
    explicit ResistanceBuff(float multiplier, const DamageTypes& damageTypes = WeaponDamageTypes);
    ResistanceBuff(float multiplier, inventory::EDamageType damageType)
        : ResistanceBuff(multiplier, DamageTypes{damageType}) {}

    void Apply(core::EntityId target, BuffedCharacter& character) override;

private:
    Factors _factors;
};

/// Increases damage from nearby attackers. The ranges of several such buffs add up.
class IncomingDamageBuff final : public core::Extends<ABuff> {
public:
    IncomingDamageBuff(float damage, float range, DamageTypes damageTypes = WeaponDamageTypes);

    void Apply(core::EntityId target, BuffedCharacter& character) override;

private:
    float _damage;
    float _range;
    DamageTypes _damageTypes;
};

/// A buff with a timer. The buff doesn't end by itself: its owner must remove it when TimedOut is true.
class ATimedBuff : public core::Extends<ABuff> {
public:
    bool TimedOut = false;
    bool Enabled = false;

    void Start() { Enabled = true; }
    void Stop() { Enabled = false; }
    /// Resets the timer, so that the buff can be used again.
    void Reset();
    void Refresh(float deltaTime);

protected:
    ATimedBuff(std::string name, float seconds) : Extends(std::move(name)), _baseTime(seconds), _timer(seconds) {}

private:
    float _baseTime;
    float _timer;
};

class InvulnerabilityBuff final : public core::Extends<ATimedBuff> {
public:
    explicit InvulnerabilityBuff(float seconds);

    void Apply(core::EntityId target, BuffedCharacter& character) override;
};

} // namespace players
