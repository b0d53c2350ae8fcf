#pragma once

#include <boost/describe.hpp>

#include <cstdint>
#include <vector>

namespace inventory {

/// The protection for players who are new or keep losing. Times are in seconds. Health levels are fractions of the
/// maximum.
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

/// Protects a player after LosesAmount defeats in a row, until ActiveAmount wins in a row.
struct DeathInsuranceActivationModel {
    DeathInsuranceEntry Entry;
    int32_t LosesAmount = 2;
    int32_t ActiveAmount = 1;
};
BOOST_DESCRIBE_STRUCT(DeathInsuranceActivationModel, (), (Entry, LosesAmount, ActiveAmount))

/// The config record "DeathInsurance": which players are protected, and how.
struct DeathInsuranceAuraConfig {
    static constexpr const char* ConfigName = "DeathInsurance";

    // For the local player: Fight1 applies before the first win, Fight2 after one win, and so on.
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
    std::vector<DeathInsuranceEntry> BotEntries; // for allied bots; the index is the local player's number of wins
    // For the local player after 12 or more wins; the first that applies is used.
    std::vector<DeathInsuranceActivationModel> ActivationModels;

    std::vector<DeathInsuranceEntry> GetPlayerEntries() const {
        return {Fight1, Fight2, Fight3, Fight4, Fight5, Fight6, Fight7, Fight8, Fight9, Fight10, Fight11, Fight12};
    }
};
BOOST_DESCRIBE_STRUCT(DeathInsuranceAuraConfig, (),
                      (Fight1, Fight2, Fight3, Fight4, Fight5, Fight6, Fight7, Fight8, Fight9, Fight10, Fight11,
                       Fight12, BotEntries, ActivationModels))

} // namespace inventory
