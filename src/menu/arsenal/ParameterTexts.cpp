#include "menu/arsenal/ParameterTexts.h"

#include "core/text/EnumName.h"
#include "shell/language/TranslatorExtensions.h"

#include <algorithm>
#include <cmath>

namespace menu {

using players::ECharacterParameter;

bool IsFactor(ECharacterParameter parameter) {
    return std::string_view(core::EnumName(parameter)).ends_with("Mult");
}

bool IsBurden(ECharacterParameter parameter) {
    using enum ECharacterParameter;
    constexpr ECharacterParameter burdens[] = {RecoilMult,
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
    return std::ranges::count(burdens, parameter) > 0;
}

ParameterText TextOf(ECharacterParameter parameter, float value) {
    const bool isFactor = IsFactor(parameter);
    const long change = std::lround(isFactor ? (value - 1) * 100 : value);
    return {shell::TranslatorExtensions::GetCharacterParameter(parameter),
            (change > 0 ? "+" : "") + std::to_string(change) + (isFactor ? " %" : ""),
            (change > 0) != IsBurden(parameter)};
}

} // namespace menu
