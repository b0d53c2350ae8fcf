#include "content/Insurance.h"

namespace content {

using inventory::DeathInsuranceEntry;

namespace {

/// Returns the settings for an amount of help from 1 (most) to 0 (only slow recovery at low health). Enemies must not
/// seem to miss, so hits do less damage instead, especially at low health. After a pause in the fight, players also
/// recover faster.
DeathInsuranceEntry Help(float share) {
    return {.ResistanceBuffMinValue = 0.25f * share,
            .ResistanceBuffMaxValue = 0.7f * share,
            .ResistanceBuffStep = 0.006f * share,
            .RegenerationBuffDamageTimer = 7 - 3 * share,
            .RegenerationBuffSpeed = 4 + 8 * share,
            .RegenerationBuffMaxHealth = 0.3f + 0.3f * share,
            .InvulnerabilityBuffEnabled = false,
            .DeadlyAttackProtectionEnabled = false};
}

constexpr DeathInsuranceEntry None{.ResistanceBuffEnabled = false,
                                   .RegenerationBuffEnabled = false,
                                   .InvulnerabilityBuffEnabled = false,
                                   .DeadlyAttackProtectionEnabled = false};

} // namespace

/// New players only get help until they have won a few matches. Later it would mostly help those who don't need it.
inventory::DeathInsuranceAuraConfig Insurance() {
    return {.Fight1 = Help(0.6f),
            .Fight2 = Help(0.45f),
            .Fight3 = Help(0.3f),
            .Fight4 = Help(0.2f),
            .Fight5 = Help(0.1f),
            .Fight6 = None,
            .Fight7 = None,
            .Fight8 = None,
            .Fight9 = None,
            .Fight10 = None,
            .Fight11 = None,
            .Fight12 = None,
            .BotEntries = {Help(0.3f), Help(0.2f), Help(0.1f)},
            .ActivationModels = {{.Entry = Help(0.5f), .LosesAmount = 3, .ActiveAmount = 1}}};
}

} // namespace content
