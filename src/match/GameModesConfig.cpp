#include "match/GameModesConfig.h"

#include "core/Errors.h"

#include <algorithm>

namespace match {

using game::EGameMode;
using game::EGameSubMode;

template <class T>
static T* FindFirst(std::vector<T>& records, EGameSubMode subMode) {
    const auto found = std::ranges::find(records, subMode, [](const T& r) { return r.CommonSettings.GameSubMode; });
    return found == records.end() ? nullptr : &*found;
}

DeathmatchSettings* GameModesConfig::GetDeathmatchSettings(EGameSubMode subMode) {
    if (subMode == EGameSubMode::BattleRoyaleCore) {
        return FindFirst(BattleRoyaleSettingsList, subMode);
    }
    const bool isSolo = subMode == EGameSubMode::SoloDeathmatchCore || subMode == EGameSubMode::SoloDeathmatchBlitz;
    return FindFirst(isSolo ? SoloDeathmatchSettingsList : DeathmatchSettingsList, subMode);
}

DeathmatchSettings* GameModesConfig::GetSoloDeathmatchSettings(EGameSubMode subMode) {
    return FindFirst(SoloDeathmatchSettingsList, subMode);
}

DominationSettings* GameModesConfig::GetDominationSettings(EGameSubMode subMode) {
    return FindFirst(DominationSettingsList, subMode);
}

GunfightSettings* GameModesConfig::GetGunfightSettings(EGameSubMode subMode) {
    return FindFirst(GunfightSettingsList, subMode);
}

CommonSettings* GameModesConfig::GetGameSubModeSettings(EGameMode gameMode, EGameSubMode subMode) {
    const auto common = [](auto* settings) { return settings ? &settings->CommonSettings : nullptr; };
    switch (gameMode) {
    case EGameMode::Gunfight:
        return common(GetGunfightSettings(subMode));
    case EGameMode::Deathmatch:
        return common(GetDeathmatchSettings(subMode));
    case EGameMode::Domination:
        return common(GetDominationSettings(subMode));
    case EGameMode::SoloDeathmatch:
        return common(GetSoloDeathmatchSettings(subMode));
    case EGameMode::BattleRoyale:
        return common(GetDeathmatchSettings(subMode));
    default:
        throw core::ArgumentOutOfRangeError("This mode has no sub-modes.", "gameMode");
    }
}

} // namespace match
