#include "match/MatchRules.h"

#include "core/logging/Logger.h"

namespace match {

using game::EGameMode;

static CommonSettings FindCommon(const players::MatchInfo& match, GameModesConfig& modes,
                                 const TutorialSettings& tutorial) {
    if (match.GameMode == EGameMode::Tutorial) {
        return tutorial.CommonSettings;
    }
    if (const auto* settings = modes.GetGameSubModeSettings(match.GameMode, match.GameSubMode)) {
        return *settings;
    }
    core::Logger::LogError("CommonSettings for {0} and {1} not found!", match.GameMode, match.GameSubMode);
    return {};
}

MatchRules MakeRules(const players::MatchInfo& match, GameModesConfig& modes, const TutorialSettings& tutorial) {
    MatchRules rules{
        .Mode = match.GameMode, .SubMode = match.GameSubMode, .Common = FindCommon(match, modes, tutorial)};
    if (match.Duration > 0) {
        rules.Common.MatchDuration = match.Duration;
    }
    if (const auto* deathmatch = modes.GetDeathmatchSettings(match.GameSubMode)) {
        rules.ScorePerKill = deathmatch->ScorePerKill;
        rules.ScoreLimit = match.GameMode == EGameMode::Tutorial ? 0 : deathmatch->ScoreLimit;
    }
    if (const auto* domination = modes.GetDominationSettings(match.GameSubMode)) {
        rules.ScoreLimit = domination->ScoreLimit;
        rules.ScoreForPoint = domination->ScoreForPoint;
        rules.TimeToAddScore = domination->TimeToAddScore;
        rules.CapturePointDuration = domination->CapturePointDuration;
    }
    if (const auto* gunfight = modes.GetGunfightSettings(match.GameSubMode)) {
        rules.CaptureTheFlagDuration = gunfight->CaptureTheFlagDuration;
        rules.VictoryCondition = gunfight->VictoryCondition;
    }
    return rules;
}

void BindRules(core::Container& match) {
    match
        .BindMade<MatchRules>([](core::Container& container) {
            return std::make_unique<MatchRules>(MakeRules(container.Get<players::MatchInfo>(),
                                                          container.Get<GameModesConfig>(),
                                                          container.Get<TutorialSettings>()));
        })
        .AtOnce();
    match.Bind<CommonSettingsHelper>();
}

} // namespace match
