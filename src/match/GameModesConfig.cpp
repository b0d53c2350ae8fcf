/*
 * Finds the settings record of a sub-mode by searching the lists of GameModesConfig from front to
 * back. The pointers that the getters return lead into those vectors, so they become invalid once
 * a list grows or is replaced. GetGameSubModeSettings chooses the list by game mode, while
 * GetMatchDuration goes by the sub-mode alone.
 */
#include "match/GameModesConfig.h"

#include "core/Errors.h"
#include "match/GameModeHelper.h"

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
    // The order matters if a sub-mode occurs in several lists: a team deathmatch record wins over
    // a solo one, and that over battle royale.
    for (auto* records : {&DeathmatchSettingsList, &SoloDeathmatchSettingsList, &BattleRoyaleSettingsList}) {
        if (DeathmatchSettings* found = FindFirst(*records, subMode)) {
            return found;
        }
    }
    return nullptr;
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
    const auto subModes = GameModeHelper::GetSubModes(gameMode);
    if (subModes.empty() || gameMode == EGameMode::Tutorial) {
        throw core::ArgumentOutOfRangeError("This mode has no sub-modes.", "gameMode");
    }
    // Without this check, the default case below could return a solo deathmatch record for another
    // mode, because GetDeathmatchSettings searches three lists.
    if (std::ranges::count(subModes, subMode) == 0) {
        return nullptr;
    }
    const auto commonOf = [](auto* settings) { return settings ? &settings->CommonSettings : nullptr; };
    switch (gameMode) {
    case EGameMode::Gunfight:
        return commonOf(GetGunfightSettings(subMode));
    case EGameMode::Domination:
        return commonOf(GetDominationSettings(subMode));
    case EGameMode::SoloDeathmatch:
        return commonOf(GetSoloDeathmatchSettings(subMode));
    default:
        return commonOf(GetDeathmatchSettings(subMode)); // also finds battle royale
    }
}

float GameModesConfig::GetMatchDuration(const CommonSettings& settings) {
    const GunfightSettings* gunfight = GetGunfightSettings(settings.GameSubMode);
    // The victory condition comes from the record in the list, not from the argument. With the
    // default values, Dominate gives 40 seconds and Capture gives 240.
    const bool isWithoutBombs = gunfight && gunfight->VictoryCondition != EVictoryCondition::Dominate;
    return isWithoutBombs ? gunfight->DurationWithoutBombs : settings.MatchDuration;
}

} // namespace match
