/*
 * Turns the parameter values of items and abilities into texts for the interface.
 * `AbilityValueText` and `TextOf` both ask `IsFactor` whether to show a value as a change in
 * percent. Only the first treats resistances separately, through `IsShare`, and only the second
 * uses `IsBurden` to judge whether the change is good.
 */
#include "menu/arsenal/ParameterTexts.h"

#include "core/text/EnumName.h"
#include "core/text/LocalisedText.h"
#include "shell/language/TranslatorExtensions.h"

#include <algorithm>
#include <cmath>

namespace menu {

using players::ECharacterParameter;

bool IsFactor(ECharacterParameter parameter) {
    // Depends on the enumerator's name, so renaming one can change how its value is shown.
    return std::string_view(core::EnumName(parameter)).ends_with("Mult") ||
           parameter == ECharacterParameter::HealthRegain; // a value of 1.2 restores 20% of full health
}

bool IsBurden(ECharacterParameter parameter) {
    using enum ECharacterParameter;
    constexpr ECharacterParameter Burdens[] = {RecoilMult,
                                               RangedPauseAfterFireMult,
                                               MeleePauseAfterFireMult,
                                               AbilityCooldownMult,
                                               IncomingDamageMult,
                                               StepsVolumeMult,
                                               StepsDistanceMult,
                                               MeleeAttackSoundVolumeMult,
                                               HandledDamagePerChargeMult,
                                               InflictedDamagePerChargeMult,
                                               WaitAfterDamageTime};
    return std::ranges::count(Burdens, parameter) > 0;
}

bool IsShare(ECharacterParameter parameter, float value) {
    const bool isResistance = std::string_view(core::EnumName(parameter)).ends_with("ResistanceMult");
    return isResistance && value < 1;
}

std::string AbilityValueText(ECharacterParameter parameter, float value) {
    if (!IsFactor(parameter)) {
        return core::Localized(core::Format("{0:F2}", value));
    }
    // Damage values up to this one are additions: 0.2 means 20% more damage. They can't be multipliers, because no
    // ability reduces damage this much.
    constexpr float GreatestExtra = 0.6f;
    const bool isExtra = parameter == ECharacterParameter::DamageMult && value <= GreatestExtra;
    // A resistance of 0.3 gives +70%, extra damage of 0.2 gives +20%, and a cooldown factor of 0.8
    // gives -20%. The sign is added separately below, hence the absolute value there.
    const float change = IsShare(parameter, value) ? 1 - value : isExtra ? value : value - 1;
    const std::string percent = core::Localized(core::Format("{0:F1}", std::abs(change) * 100));
    return (change < 0 ? "- " : "+ ") + core::Percent(percent).ToText();
}

ParameterText TextOf(ECharacterParameter parameter, float value) {
    const bool isFactor = IsFactor(parameter);
    // Rounding matters because 1.15 is stored as slightly less, and truncation would give 14
    // instead of 15.
    const long change = std::lround(isFactor ? (value - 1) * 100 : value);
    const std::string number = (change > 0 ? "+" : "") + std::to_string(change);
    // A recoil factor of 0.7 gives -30, which is better because recoil is a burden; the same drop
    // in a parameter that isn't a burden is worse.
    return {shell::TranslatorExtensions::GetCharacterParameter(parameter),
            isFactor ? core::Percent(number).ToText() : number, (change > 0) != IsBurden(parameter)};
}

} // namespace menu
