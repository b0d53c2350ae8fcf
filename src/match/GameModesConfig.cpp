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
    if (std::ranges::count(subModes, subMode) == 0) {
        return nullptr;
    }
    if (DeathmatchSettings* deathmatch = GetDeathmatchSettings(subMode)) {
        return &deathmatch->CommonSettings;
    }
    if (DominationSettings* domination = GetDominationSettings(subMode)) {
        return &domination->CommonSettings;
    }
    GunfightSettings* gunfight = GetGunfightSettings(subMode);
    return gunfight ? &gunfight->CommonSettings : nullptr;
}

} // namespace match
