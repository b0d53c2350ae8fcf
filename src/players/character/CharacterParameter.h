/*
 * Defines the numeric keys for looking up parameters in ability and attachment data, and describes
 * them to Boost so that code can list them by name. RegenerationModelBuilder, for instance, passes
 * four of them to GetParameter to turn a passive ability's row into a regeneration step.
 */
#pragma once

#include <boost/describe.hpp>

namespace players {

/// Keys of ability and attachment parameters; the data tables refer to them by number. Health levels are fractions of
/// the maximum health.
enum class ECharacterParameter {
    // The numbers are written out because the data depends on them. Renumbering or reusing one
    // would make existing rows mean something else, so a new key needs an unused number, such as
    // 48.
    None = 0,
    MovementSpeedMult = 1,
    LowHealthMovementSpeedMult = 2,
    // Regeneration starts when health is below this level and stops at TargetHealthLevel. Both are
    // compared with GetHealthPercent, so 0.3 stands for 30 percent.
    LowHealthLevel = 3,
    RangedPauseAfterFireMult = 4,
    Armor = 5,
    Health = 6,
    HealthRegain = 7,
    HealEfficiencyMult = 8,
    InvulnerabilityTime = 9,
    LowHealthInvulnerabilityTime = 10,
    EfficiencyMult = 11,
    DamageMult = 12,
    TargetHealthLevel = 13,
    HealthRecoverySpeed = 14,
    RecoilMult = 15,
    MeleePauseAfterFireMult = 16,
    AbilityCooldownMult = 17,
    DropMult = 18,
    WeaponDistanceMult = 19,
    IncomingDamageMult = 20,
    Range = 21,
    ReloadSpeedMult = 22,
    CaptureFlagSpeedMult = 23,
    ResistanceMult = 24,
    BallisticResistanceMult = 25,
    EnergyResistanceMult = 26,
    ContactResistanceMult = 27,
    ExplosionResistanceMult = 28,
    ContextDamageMult = 29,
    MeleeMovementSpeedMult = 30,
    StepsVolumeMult = 31,
    StepsDistanceMult = 32,
    MeleeAttackSoundVolumeMult = 33,
    // How long regeneration pauses after a hit, in the same time unit as the refresh's
    // `deltaTime`.
    WaitAfterDamageTime = 34,
    ChargePerSecondMult = 35,
    ChargePerKillMult = 36,
    ChargePerRespawnMult = 37,
    HandledDamagePerChargeMult = 38,
    InflictedDamagePerChargeMult = 39,
    WeaponAccuracyMult = 40,
    RunAccuracyMult = 41,
    CriticalDamageMult = 42,
    WeaponAmmunition = 43,
    RotationSpeedMult = 44,
    Angle = 45,
    Power = 46,
    StaminaCost = 47 // stamina points per second
};
// Boost.Describe knows only the enumerators named here. A key left out still compiles, but is
// missing wherever the description is used.
BOOST_DESCRIBE_ENUM(ECharacterParameter, None, MovementSpeedMult, LowHealthMovementSpeedMult, LowHealthLevel,
                    RangedPauseAfterFireMult, Armor, Health, HealthRegain, HealEfficiencyMult, InvulnerabilityTime,
                    LowHealthInvulnerabilityTime, EfficiencyMult, DamageMult, TargetHealthLevel, HealthRecoverySpeed,
                    RecoilMult, MeleePauseAfterFireMult, AbilityCooldownMult, DropMult, WeaponDistanceMult,
                    IncomingDamageMult, Range, ReloadSpeedMult, CaptureFlagSpeedMult, ResistanceMult,
                    BallisticResistanceMult, EnergyResistanceMult, ContactResistanceMult, ExplosionResistanceMult,
                    ContextDamageMult, MeleeMovementSpeedMult, StepsVolumeMult, StepsDistanceMult,
                    MeleeAttackSoundVolumeMult, WaitAfterDamageTime, ChargePerSecondMult, ChargePerKillMult,
                    ChargePerRespawnMult, HandledDamagePerChargeMult, InflictedDamagePerChargeMult, WeaponAccuracyMult,
                    RunAccuracyMult, CriticalDamageMult, WeaponAmmunition, RotationSpeedMult, Angle, Power, StaminaCost)

} // namespace players
