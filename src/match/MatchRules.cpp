/*
 * Turns the description of a match and the configured settings into one MatchRules object.
 * MakeRules first settles the sub-mode, then copies the common settings for it, and finally adds
 * the numbers of the modes that have settings for that sub-mode. BindRules registers the result
 * together with the helper that exposes it through the settings interfaces.
 */
#include "match/MatchRules.h"

#include "core/logging/Logger.h"
#include "match/GameModeHelper.h"

namespace match {

using game::EGameMode;
using game::EGameSubMode;

/// Returns the match's sub-mode, or the mode's default if the sub-mode has no settings.
static EGameSubMode VariantOf(const players::MatchInfo& match, GameModesConfig& modes) {
    const auto isThere = [&](EGameSubMode subMode) { return modes.GetGameSubModeSettings(match.GameMode, subMode); };
    const EGameSubMode usual = GameModeHelper::GetFirstSubMode(match.GameMode);
    // The default steps in only if it has settings and the requested sub-mode has none. If both
    // lack them, the requested one stays, so the error in FindCommon names it.
    return match.GameMode == EGameMode::Tutorial || isThere(match.GameSubMode) || !isThere(usual) ? match.GameSubMode
                                                                                                  : usual;
}

static CommonSettings FindCommon(const players::MatchInfo& match, EGameSubMode subMode, GameModesConfig& modes,
                                 const TutorialSettings& tutorial) {
    if (match.GameMode == EGameMode::Tutorial) {
        return tutorial.CommonSettings;
    }
    if (subMode != match.GameSubMode) {
        core::Logger::LogWarning("There are no settings for {0}: {1} is played", match.GameSubMode, subMode);
    }
    if (const auto* settings = modes.GetGameSubModeSettings(match.GameMode, subMode)) {
        return *settings;
    }
    core::Logger::LogError("CommonSettings for {0} and {1} not found!", match.GameMode, subMode);
    return {};
}

MatchRules MakeRules(const players::MatchInfo& match, GameModesConfig& modes, const TutorialSettings& tutorial) {
    const EGameSubMode subMode = VariantOf(match, modes);
    MatchRules rules{.Mode = match.GameMode, .SubMode = subMode, .Common = FindCommon(match, subMode, modes, tutorial)};
    // Needs Common to be filled already, because the fallback reads it. A duration of 300 in
    // MatchInfo is used as it is, while 0 or a negative one gives way to the configured value.
    rules.Common.MatchDuration = match.Duration > 0 ? match.Duration : modes.GetMatchDuration(rules.Common);
    if (const auto* deathmatch = modes.GetDeathmatchSettings(subMode)) {
        rules.ScorePerKill = deathmatch->ScorePerKill;
        rules.ScoreLimit = match.GameMode == EGameMode::Tutorial ? 0 : deathmatch->ScoreLimit;
    }
    // Each lookup may return null, which leaves the fields at 0. Domination comes after
    // deathmatch, so its ScoreLimit would replace the one set above.
    if (const auto* domination = modes.GetDominationSettings(subMode)) {
        rules.ScoreLimit = domination->ScoreLimit;
        rules.ScoreForPoint = domination->ScoreForPoint;
        rules.TimeToAddScore = domination->TimeToAddScore;
        rules.CapturePointDuration = domination->CapturePointDuration;
    }
    if (const auto* gunfight = modes.GetGunfightSettings(subMode)) {
        rules.CaptureTheFlagDuration = gunfight->CaptureTheFlagDuration;
        rules.VictoryCondition = gunfight->VictoryCondition;
    }
    return rules;
}

void BindRules(core::Container& match) {
    match
        .BindFactory<MatchRules>([](core::Container& container) {
            return std::make_unique<MatchRules>(MakeRules(container.Get<players::MatchInfo>(),
                                                          container.Get<GameModesConfig>(),
                                                          container.Get<TutorialSettings>()));
        })
        .Eager();
    // Its setters write to the MatchRules it refers to, whose Common is a copy, so the
    // configuration keeps its values.
    match.Bind<CommonSettingsHelper>();
}

} // namespace match
