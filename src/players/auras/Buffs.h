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
using HealthBuff = StatBuff<"Health", buffs::AddAmount<&BuffedCharacter::HealthMaximum>>;
using MinimumHealthBuff = StatBuff<"MinimumHealth", buffs::Replace<&BuffedCharacter::HealthMinimum>>;
using HealthRestoreEfficiencyBuff =
    StatBuff<"HealthRestoreEfficiency", buffs::AddFactor<&BuffedCharacter::HealthRestoreMultiplier>>;
using RegenerationBuff = StatBuff<"Regeneration", buffs::AddAmount<&BuffedCharacter::HealthRegeneration>>;
using DeadlyAttackProtectionBuff =
    StatBuff<"DeadlyAttackProtection", buffs::AddAmount<&BuffedCharacter::DeadlyAttackProtection>>;
using ArmorBuff = StatBuff<"Armor", buffs::AddAmount<&BuffedCharacter::ArmorMaximum>>;
using StaminaBuff = StatBuff<"Stamina", buffs::AddAmount<&BuffedCharacter::StaminaMaximum>>;

// Movement
using RotationSpeedLimitBuff = StatBuff<"RotationSpeedLimit", buffs::MultiplyBy<&BuffedCharacter::RotationSpeedLimit>>;
using WeaponSpeedBuff =
    StatBuff<"WeaponSpeed", buffs::MultiplyBy<&BuffedCharacter::MovementSpeed, &BuffedCharacter::BackMovementSpeed,
                                              &BuffedCharacter::AsideMovementSpeed>>;
using StepsVolumeBuff = StatBuff<"StepsVolume", buffs::AddFactor<&BuffedCharacter::StepsVolume>,
                                 buffs::AddFactor<&BuffedCharacter::StepsDistanceMultiplier>>;

// Weapons
using ReloadSpeedBuff = StatBuff<"ReloadSpeed", buffs::AddFactor<&BuffedCharacter::ReloadSpeed>>;
using RecoilBuff = StatBuff<"Recoil", buffs::AddFactor<&BuffedCharacter::Recoil>>;
using RangedPauseAfterFireBuff =
    StatBuff<"RangedPauseAfterFire", buffs::AddFactor<&BuffedCharacter::RangedPauseAfterFireMultiplier>>;
using MeleePauseAfterFireBuff =
    StatBuff<"MeleePauseAfterFire", buffs::AddFactor<&BuffedCharacter::MeleePauseAfterFireMultiplier>>;
using IronGripBuff = StatBuff<"IronGrip", buffs::AddFactor<&BuffedCharacter::Recoil>,
                              buffs::AddFactor<&BuffedCharacter::MeleePauseAfterFireMultiplier>>;
using MeleeAttackVolumeBuff = StatBuff<"MeleeAttackVolume", buffs::AddFactor<&BuffedCharacter::MeleeAttackVolume>>;
using WeaponDistanceBuff = StatBuff<"WeaponDistance", buffs::AddFactor<&BuffedCharacter::WeaponDistanceMultiplier>>;
using WeaponAccuracyBuff = StatBuff<"WeaponAccuracy", buffs::AddFactor<&BuffedCharacter::BaseAccuracyMultiplier>>;
using BaseAccuracyBuff = StatBuff<"BaseAccuracy", buffs::AddFactor<&BuffedCharacter::BaseAccuracyMultiplier>>;
using RunAccuracyBuff = StatBuff<"RunAccuracy", buffs::AddFactor<&BuffedCharacter::RunAccuracyMultiplier>>;
using WeaponAmmunitionBuff =
    StatBuff<"WeaponAmmunition", buffs::AddAmount<&BuffedCharacter::WeaponMagazineMaxModifier>>;
using SharpshooterBuff =
    StatBuff<"Sharpshooter", buffs::AddAmount<&BuffedCharacter::SharpshooterDamageMultiplierPercent>>;

// Abilities, flags and loot
using ActiveAbilityBuff = StatBuff<"ActiveAbility", buffs::AddFactor<&BuffedCharacter::AbilityCooldownMultiplier>,
                                   buffs::AddFactor<&BuffedCharacter::AbilityEfficiency>>;
using ChargeEfficiencyBuff = StatBuff<"ChargeEfficiency", buffs::AddFactor<&BuffedCharacter::ChargeEfficiency>>;
using ChargePerSecondBuff = StatBuff<"ChargePerSecond", buffs::AddFactor<&BuffedCharacter::ChargePerSecond>>;
using ChargePerKillBuff = StatBuff<"ChargePerKill", buffs::AddFactor<&BuffedCharacter::ChargePerKill>>;
using ChargePerRespawnBuff = StatBuff<"ChargePerRespawn", buffs::AddFactor<&BuffedCharacter::ChargePerRespawn>>;
using InflictedDamagePerChargeBuff =
    StatBuff<"InflictedDamagePerCharge", buffs::AddFactor<&BuffedCharacter::InflictedDamagePerCharge>>;
using HandledDamagePerChargeBuff =
    StatBuff<"HandledDamagePerCharge", buffs::AddFactor<&BuffedCharacter::HandledDamagePerCharge>>;
using CaptureFlagSpeedBuff = StatBuff<"CaptureFlagSpeed", buffs::AddFactor<&BuffedCharacter::CaptureFlagSpeed>>;
using LootBuff = StatBuff<"Loot", buffs::AddFactor<&BuffedCharacter::DropMultiplier>>;

// Damage by type
using DamageBuff =
    DamageTypesBuff<"Damage", &BuffedCharacter::CriticalDamageMultiplier, &BuffedCharacter::DamageMultiplier>;
using CriticalDamageBuff = DamageTypesBuff<"CriticalDamage", &BuffedCharacter::CriticalDamageMultiplier>;

using InvisibleIndicatorBuff = MarkerBuff<"InvisibleIndicatorBuff">;
using InvisibleOutlineBuff = MarkerBuff<"InvisibleOutlineBuff">;

/// Running costs no accuracy.
class ConsistencyBuff final
    : public core::Extends<StatBuff<"Consistency", buffs::AddAmount<&BuffedCharacter::IgnoreRunAccuracyFlag>>> {
public:
    ConsistencyBuff() : Extends(1) {}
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
    /// Ready for the next start.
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
