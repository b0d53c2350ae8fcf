/*
 * Answers questions about the current match from the record that fits its mode and sub-mode,
 * looked up anew on each call. Find serves the settings that all modes share, and the setters
 * write straight into the record it returns. The mode-specific getters go through ValueOf instead.
 * A missing record is no failure: reads give a default and setters do nothing.
 */
#include "match/CommonSettingsHelper.h"

#include "core/logging/Logger.h"

namespace match {

using game::EGameMode;

// The tutorial has a single record, so its sub-mode plays no part. Callers must expect null, which
// has already been logged here.
CommonSettings* CommonSettingsHelper::Find() const {
    const EGameMode mode = CurrentGameMode();
    switch (mode) {
    case EGameMode::Tutorial:
        return &_tutorial.CommonSettings;
    case EGameMode::Gunfight:
    case EGameMode::Deathmatch:
    case EGameMode::Domination:
    case EGameMode::SoloDeathmatch:
    case EGameMode::BattleRoyale: {
        auto* settings = _config.GetGameSubModeSettings(mode, CurrentGameSubMode());
        if (!settings) {
            core::Logger::LogError("CommonSettings for {0} and {1} not found!", mode, CurrentGameSubMode());
        }
        return settings;
    }
    default:
        core::Logger::LogWarning("CommonSettings for {0} not implemented!", mode);
        return nullptr;
    }
}

const CommonSettings& CommonSettingsHelper::CommonSettings() const {
    // Static, because the method returns a reference that must outlive the call. Without a record,
    // MatchDuration reads as 180, and it still does after SetMatchDuration, which never touches
    // these defaults.
    static const match::CommonSettings defaults;
    const auto* settings = Find();
    return settings ? *settings : defaults;
}

void CommonSettingsHelper::SetWeaponPickMode(inventory::EWeaponPickMode mode) {
    if (auto* settings = Find()) {
        settings->WeaponPickMode = mode;
    }
}

void CommonSettingsHelper::SetMatchDuration(float seconds) {
    if (auto* settings = Find()) {
        settings->MatchDuration = seconds;
    }
}

void CommonSettingsHelper::SetTeamSize(int32_t size) {
    if (auto* settings = Find()) {
        settings->PlayersTeamSettings.TeamSize = size;
    }
}

/// One setting of a mode's record, or nothing when there is no record.
template <class TSettings, class T>
static T ValueOf(const TSettings* settings, T TSettings::*field) {
    // T() is zero for numbers, so callers can't tell a missing record from a setting of 0.
    return settings ? settings->*field : T();
}

int32_t CommonSettingsHelper::ScorePerKill() const {
    // Goes by the sub-mode alone and doesn't ask which mode is running.
    return ValueOf(_config.GetDeathmatchSettings(CurrentGameSubMode()), &DeathmatchSettings::ScorePerKill);
}

// Each of these modes keeps its limit in its own record. The others, such as Gunfight, report 0.
int32_t CommonSettingsHelper::ScoreLimit() const {
    switch (CurrentGameMode()) {
    case EGameMode::SoloDeathmatch:
        return ValueOf(_config.GetSoloDeathmatchSettings(CurrentGameSubMode()), &DeathmatchSettings::ScoreLimit);
    case EGameMode::Domination:
        return ValueOf(_config.GetDominationSettings(CurrentGameSubMode()), &DominationSettings::ScoreLimit);
    case EGameMode::Deathmatch:
        return ValueOf(_config.GetDeathmatchSettings(CurrentGameSubMode()), &DeathmatchSettings::ScoreLimit);
    default:
        return 0;
    }
}

// Like the next two getters, gives 0 if the sub-mode has no Domination record.
float CommonSettingsHelper::CapturePointDuration() const {
    return ValueOf(_config.GetDominationSettings(CurrentGameSubMode()), &DominationSettings::CapturePointDuration);
}

float CommonSettingsHelper::TimeToAddScore() const {
    return ValueOf(_config.GetDominationSettings(CurrentGameSubMode()), &DominationSettings::TimeToAddScore);
}

int32_t CommonSettingsHelper::ScoreForPoint() const {
    return ValueOf(_config.GetDominationSettings(CurrentGameSubMode()), &DominationSettings::ScoreForPoint);
}

float CommonSettingsHelper::CaptureTheFlagDuration() const {
    return ValueOf(_config.GetGunfightSettings(CurrentGameSubMode()), &GunfightSettings::CaptureTheFlagDuration);
}

EVictoryCondition CommonSettingsHelper::VictoryCondition() const {
    const auto* settings = _config.GetGunfightSettings(CurrentGameSubMode());
    // Doesn't use ValueOf, so that a missing record gives Unknown whatever the number behind that
    // enumerator.
    return settings ? settings->VictoryCondition : EVictoryCondition::Unknown;
}

} // namespace match
