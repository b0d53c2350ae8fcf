#pragma once

#include <boost/describe.hpp>

#include <cstdint>
#include <vector>

namespace inventory {

/// What is granted to a player who is new or loses. Times are in seconds, health levels fractions of the maximum.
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

    bool AllAreDisabled() const {
        return !ResistanceBuffEnabled && !RegenerationBuffEnabled && !InvulnerabilityBuffEnabled &&
               !DeadlyAttackProtectionEnabled;
    }
};
BOOST_DESCRIBE_STRUCT(DeathInsuranceEntry, (),
                      (ResistanceBuffEnabled, ResistanceBuffMinValue, ResistanceBuffMaxValue, ResistanceBuffStep,
                       RegenerationBuffEnabled, RegenerationBuffDamageTimer, RegenerationBuffSpeed,
                       RegenerationBuffMaxHealth, InvulnerabilityBuffEnabled, InvulnerabilityBuffDuration,
                       InvulnerabilityBuffMinHealth, DeadlyAttackProtectionEnabled,
                       DeadlyAttackProtectionHealthPercent))

/// Insures a player from so many matches lost in a row until so many are won in a row.
struct DeathInsuranceActivationModel {
    DeathInsuranceEntry Entry;
    int32_t LosesAmount = 2;
    int32_t ActiveAmount = 1;
};
BOOST_DESCRIBE_STRUCT(DeathInsuranceActivationModel, (), (Entry, LosesAmount, ActiveAmount))

/// The record "DeathInsurance": who is insured, and how.
struct DeathInsuranceAuraConfig {
    static constexpr const char* ConfigName = "DeathInsurance";

    // The player of this device, by the number of its wins so far.
    DeathInsuranceEntry Fight1;
    DeathInsuranceEntry Fight2;
    DeathInsuranceEntry Fight3;
    DeathInsuranceEntry Fight4;
    DeathInsuranceEntry Fight5;
    DeathInsuranceEntry Fight6;
    DeathInsuranceEntry Fight7;
    DeathInsuranceEntry Fight8;
    DeathInsuranceEntry Fight9;
    DeathInsuranceEntry Fight10;
    DeathInsuranceEntry Fight11;
    DeathInsuranceEntry Fight12;
    std::vector<DeathInsuranceEntry> BotEntries;                 // the bots at its side, by the same number
    std::vector<DeathInsuranceActivationModel> ActivationModels; // later, the first that applies

    std::vector<DeathInsuranceEntry> GetPlayerEntries() const {
        return {Fight1, Fight2, Fight3, Fight4, Fight5, Fight6, Fight7, Fight8, Fight9, Fight10, Fight11, Fight12};
    }
};
BOOST_DESCRIBE_STRUCT(DeathInsuranceAuraConfig, (),
                      (Fight1, Fight2, Fight3, Fight4, Fight5, Fight6, Fight7, Fight8, Fight9, Fight10, Fight11,
                       Fight12, BotEntries, ActivationModels))

} // namespace inventory
