#pragma once

#include "core/ids/TextId.h"
#include "inventory/ParameterLists.h"
#include "players/character/CharacterParameter.h"

#include <cstdint>
#include <vector>

namespace inventory {

/// Passive abilities begin with "Passive.".
using AbilityId = core::TextId<struct AbilityIdTag>;

/// An ability chosen in a loadout.
struct AbilityData {
    inventory::AbilityId AbilityId;
    int32_t Level = 0;

    std::string ToText() const { return AbilityId.ToText() + " [" + std::to_string(Level) + "]"; }
};
BOOST_DESCRIBE_STRUCT(AbilityData, (), (AbilityId, Level))

/// One row of an ability table. Value i belongs to parameter i.
struct ABaseAbilityItem {
    inventory::AbilityId AbilityId;
    int32_t Level = 0;
    std::vector<players::ECharacterParameter> Parameters;
    std::vector<float> ParameterValues;

    /// The value of the parameter's first occurrence; 0 when the row does not list it.
    float GetParameter(players::ECharacterParameter parameter) const {
        const float* value = FindParameter(Parameters, ParameterValues, parameter);
        return value ? *value : 0;
    }
};
BOOST_DESCRIBE_STRUCT(ABaseAbilityItem, (), (AbilityId, Level, Parameters, ParameterValues))

struct PassiveAbilityItem : ABaseAbilityItem {};
BOOST_DESCRIBE_STRUCT(PassiveAbilityItem, (ABaseAbilityItem), ())

/// A row of an active or kinetic ability. Times are in seconds.
struct AbilityItem : ABaseAbilityItem {
    float FsmStateTime = 0; // for which the hands are busy
    float PreActionTime = 0;
    float ActionTime = 0;
    float Cooldown = 0;
    float CooldownForBots = 0;
    int32_t ChargeToActivate = 0;
    int32_t ChargeToActivateForBots = 0;
};
BOOST_DESCRIBE_STRUCT(AbilityItem, (ABaseAbilityItem),
                      (FsmStateTime, PreActionTime, ActionTime, Cooldown, CooldownForBots, ChargeToActivate,
                       ChargeToActivateForBots))

class IAbilityItemsDatabase {
public:
    virtual ~IAbilityItemsDatabase() = default;
    /// The ability's first row of that level, or null.
    virtual const AbilityItem* GetAbility(const AbilityId& id, int32_t level) const = 0;
};

class IPassiveAbilityItemsDatabase {
public:
    virtual ~IPassiveAbilityItemsDatabase() = default;
    /// The ability's first row of that level, or null.
    virtual const PassiveAbilityItem* GetPassiveAbility(const AbilityId& id, int32_t level) const = 0;
};

/// What a losing player is granted.
struct DeathInsuranceEntry {
    bool ResistanceBuffEnabled = true;
    float ResistanceBuffMinValue = 0.2f;
    float ResistanceBuffMaxValue = 0.9f;
    float ResistanceBuffStep = 0.01f;
    bool RegenerationBuffEnabled = true;
    float RegenerationBuffDamageTimer = 4;
    float RegenerationBuffSpeed = 15;
    float RegenerationBuffMaxHealth = 0.5f;
    bool InvulnerabilityBuffEnabled = true;
    float InvulnerabilityBuffDuration = 3;
    float InvulnerabilityBuffMinHealth = 0.05f;
    bool DeadlyAttackProtectionEnabled = true;
    float DeadlyAttackProtectionHealthPercent = 0.15f;
};
BOOST_DESCRIBE_STRUCT(DeathInsuranceEntry, (),
                      (ResistanceBuffEnabled, ResistanceBuffMinValue, ResistanceBuffMaxValue, ResistanceBuffStep,
                       RegenerationBuffEnabled, RegenerationBuffDamageTimer, RegenerationBuffSpeed,
                       RegenerationBuffMaxHealth, InvulnerabilityBuffEnabled, InvulnerabilityBuffDuration,
                       InvulnerabilityBuffMinHealth, DeadlyAttackProtectionEnabled,
                       DeadlyAttackProtectionHealthPercent))

/// The state of a running Berserk ability; its factors already carry the player's ability efficiency.
struct BerserkAbility {
    float ResistanceMult = 1;
    float MovementSpeedMult = 1;
    float ReloadSpeedMult = 1;
    float LowHealthLevel = 0; // a fraction of the maximum
    float LastHealth = 0;
};

} // namespace inventory
