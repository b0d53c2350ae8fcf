#pragma once

#include "core/container/Implements.h"
#include "players/auras/Auras.h"

#include <array>
#include <initializer_list>
#include <span>
#include <string_view>
#include <utility>

// Every buff of the game. Most are one line: a name, and for each constructor argument what it does to which stats.
// A factor of 1, like an amount of 0, changes nothing.

namespace players {

using DamageTypes = std::vector<inventory::EDamageType>;

/// What weapons deal: everything but NonBlocking.
inline const DamageTypes WeaponDamageTypes = {inventory::EDamageType::Ballistic, inventory::EDamageType::Contact,
                                              inventory::EDamageType::Energy, inventory::EDamageType::Explosive};

/// Names for the read-outs: "Health (20)", "Damage (1.5; AllWpn)".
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

/// An operation that does nothing but multiply.
constexpr Operation Factor(float factor) {
    Operation operation(0);
    operation.Multiply = factor;
    return operation;
}

/// Factors of several buffs add up as percentages.
template <auto Stat>
struct AddFactor {
    static void Apply(BuffedCharacter& character, float factor) { character.*Stat = character.*Stat + Factor(factor); }
};

/// Factors of several buffs multiply each other.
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

/// Discards the base value and what earlier buffs made of it.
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

/// Takes one number for each of its changes.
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

/// Take one number for each of their stats.
template <buffs::Text Title, auto... Stats>
using FactorBuff = StatBuff<Title, buffs::AddFactor<Stats>...>;
template <buffs::Text Title, auto... Stats>
using AmountBuff = StatBuff<Title, buffs::AddAmount<Stats>...>;

/// Adds a factor to the chosen damage types of each of its damage multipliers.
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

/// Changes nothing; others ask whether a character holds it.
template <buffs::Text Title>
class MarkerBuff final : public core::Extends<ABuff> {
public:
    MarkerBuff() : Extends(std::string(std::string_view(Title))) {}

    void Apply(core::EntityId, BuffedCharacter&) override {}
};

// Life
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

/// Running costs no accuracy.
class ConsistencyBuff final : public core::Extends<AmountBuff<"Consistency", &BuffedCharacter::IgnoreRunAccuracyFlag>> {
public:
    ConsistencyBuff() : Extends(1) {}
};

/// Sees through walls.
class HuntVisionBuff final : public core::Extends<AmountBuff<"HuntVision", &BuffedCharacter::HuntVision>> {
public:
    HuntVisionBuff() : Extends("HuntVision", 1) {}
};

/// Abilities do more and last longer; their cooldown stays.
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

/// Takes off damage: with a factor of 1.2 for a type, a fifth of it.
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

/// More damage from whoever is near. The ranges of several add up.
class IncomingDamageBuff final : public core::Extends<ABuff> {
public:
    IncomingDamageBuff(float damage, float range, DamageTypes damageTypes = WeaponDamageTypes);

    void Apply(core::EntityId target, BuffedCharacter& character) override;

private:
    float _damage;
    float _range;
    DamageTypes _damageTypes;
};

/// A buff whose owner takes it away when its time is over. The time itself changes nothing about its effect.
class ATimedBuff : public core::Extends<ABuff> {
public:
    bool TimedOut = false;
    bool Enabled = false;

    void Start() { Enabled = true; }
    void Stop() { Enabled = false; }
    /// Makes the buff ready for the next start.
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
