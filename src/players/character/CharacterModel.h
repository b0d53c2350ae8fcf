#pragma once

#include "core/config/JsonRange.h"
#include "players/damage/DamageMultiplier.h"

#include <boost/describe.hpp>

#include <memory>
#include <type_traits>

namespace players {

/// Character stats, either as plain numbers (CharacterModel) or as operations that buffs modify (BuffedCharacter).
template <class TStat>
struct CharacterStats {
    TStat Invulnerability = Initial(0); // above 0, the character takes no damage
    TStat HealthMaximum = Initial(0);
    TStat HealthMinimum = Initial(0); // damage can't reduce health below this
    TStat HealthRestoreMultiplier = Initial(1);
    TStat HealthRegeneration = Initial(0); // health points per second
    TStat ArmorMaximum = Initial(0);
    TStat ArmorRegeneration = Initial(0);
    TStat StaminaMaximum = Initial(0);
    TStat StaminaRegeneration = Initial(0); // stamina points per second
    TStat CriticalChanceModifier = Initial(1);
    TStat CriticalChanceResistance = Initial(0);
    TStat CaptureFlagSpeed = Initial(1);
    TStat DropMultiplier = Initial(1);
    TStat StepsVolume = Initial(1);
    TStat StepsDistanceMultiplier = Initial(1);
    TStat MeleeAttackVolume = Initial(1);
    std::shared_ptr<players::DamageMultiplier> ResistanceMultiplier = std::make_shared<players::DamageMultiplier>(1.0f);
    std::shared_ptr<players::DamageMultiplier> DamageMultiplier = std::make_shared<players::DamageMultiplier>(1.0f);
    std::shared_ptr<players::DamageMultiplier> IncomingDamageMultiplier =
        std::make_shared<players::DamageMultiplier>(1.0f);
    std::shared_ptr<players::DamageMultiplier> CriticalDamageMultiplier =
        std::make_shared<players::DamageMultiplier>(1.0f);
    TStat IncomingDamageRange = Initial(0); // metres; IncomingDamageMultiplier ignores attackers farther away
    TStat SharpshooterDamageMultiplierPercent = Initial(0); // percent of extra damage per metre of distance
    // If health is above this fraction, a lethal hit leaves one point of health; 0 for no protection.
    TStat DeadlyAttackProtection = Initial(0);
    TStat MovementSpeed = Initial(70);
    TStat BackMovementSpeed = Initial(50);
    TStat AsideMovementSpeed = Initial(40);
    TStat JumpForce = Initial(450);
    TStat RotationSpeedLimit = Initial(1000);
    TStat ReloadSpeed = Initial(1);
    TStat RangedPauseAfterFireMultiplier = Initial(1);
    TStat MeleePauseAfterFireMultiplier = Initial(1);
    TStat WeaponDistanceMultiplier = Initial(1);
    TStat BaseAccuracyMultiplier = Initial(1);
    TStat RunAccuracyMultiplier = Initial(1);
    TStat IgnoreRunAccuracyFlag = Initial(0); // above 0, running costs no accuracy
    TStat Recoil = Initial(1);
    TStat WeaponMagazineMaxModifier = Initial(0); // extra rounds
    TStat AbilityCooldownMultiplier = Initial(1);
    TStat AbilityEfficiency = Initial(1);
    TStat ChargeEfficiency = Initial(1); // at 0 or less, the ability doesn't charge
    TStat ChargePerSecond = Initial(1);
    TStat ChargePerKill = Initial(5);
    TStat ChargePerRespawn = Initial(20);
    TStat InflictedDamagePerCharge = Initial(10);
    TStat HandledDamagePerCharge = Initial(5);
    TStat MaxCharge = Initial(100);
    TStat ChargeToActivate = Initial(50);
    TStat HuntVision = Initial(0);

    CharacterStats() = default;
    CharacterStats(CharacterStats&&) = default;
    CharacterStats& operator=(CharacterStats&&) = default;

private:
    /// Returns a stat's initial value. Operations start empty, because a model is copied into them later.
    static constexpr TStat Initial(float value) {
        if constexpr (std::is_same_v<TStat, float>) {
            return value;
        } else {
            return TStat();
        }
    }

    BOOST_DESCRIBE_CLASS(CharacterStats, (),
                         (Invulnerability, HealthMaximum, HealthMinimum, HealthRestoreMultiplier, HealthRegeneration,
                          ArmorMaximum, ArmorRegeneration, StaminaMaximum, StaminaRegeneration, CriticalChanceModifier,
                          CriticalChanceResistance, CaptureFlagSpeed, DropMultiplier, StepsVolume,
                          StepsDistanceMultiplier, MeleeAttackVolume, ResistanceMultiplier, DamageMultiplier,
                          IncomingDamageMultiplier, CriticalDamageMultiplier, IncomingDamageRange,
                          SharpshooterDamageMultiplierPercent, DeadlyAttackProtection, MovementSpeed, BackMovementSpeed,
                          AsideMovementSpeed, JumpForce, RotationSpeedLimit, ReloadSpeed,
                          RangedPauseAfterFireMultiplier, MeleePauseAfterFireMultiplier, WeaponDistanceMultiplier,
                          BaseAccuracyMultiplier, RunAccuracyMultiplier, IgnoreRunAccuracyFlag, Recoil,
                          WeaponMagazineMaxModifier, AbilityCooldownMultiplier, AbilityEfficiency, ChargeEfficiency,
                          ChargePerSecond, ChargePerKill, ChargePerRespawn, InflictedDamagePerCharge,
                          HandledDamagePerCharge, MaxCharge, ChargeToActivate, HuntVision),
                         (), ())
};

struct BuffedCharacter;

/// A character's stats as plain numbers. Game rules read the character's current model.
struct CharacterModel : CharacterStats<float> {
    static constexpr core::JsonRange Ranges[] = {{"HealthMaximum", 0, 1000}, // nobody could kill players with more
                                                 {"DropMultiplier", 0, 100},
                                                 {"MovementSpeed", 1, 1000},
                                                 {"BackMovementSpeed", 1, 1000},
                                                 {"AsideMovementSpeed", 1, 1000}};

    /// Copies all stats. Each object keeps its own damage multipliers, and only their base values are copied.
    void CopyTo(CharacterModel& other) const;
    /// Copies all stats, which discards the effects of buffs on `other`.
    void CopyTo(BuffedCharacter& other) const;
};
BOOST_DESCRIBE_STRUCT(CharacterModel, (CharacterStats<float>), ())

struct BuffedCharacter : CharacterStats<Operation> {
    /// Writes the buffed values to the character. The damage multipliers aren't copied, but shared by both objects from
    /// then on.
    void ApplyTo(CharacterModel& character) const;
};

class ICharacterModelDatabase {
public:
    virtual ~ICharacterModelDatabase() = default;
    /// Returns the stats that every character starts with.
    virtual const CharacterModel& First() const = 0;
};

} // namespace players
