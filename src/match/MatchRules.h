#pragma once

#include "core/container/Container.h"
#include "match/GameModesConfig.h"
#include "players/registry/PlayerInfo.h"

namespace match {

/// The rules of one match: its own copy of the settings for its mode. Numbers that the mode doesn't use are 0.
struct MatchRules {
    game::EGameMode Mode = game::EGameMode::Unknown;
    game::EGameSubMode SubMode = game::EGameSubMode::DeathmatchCore;
    match::CommonSettings Common;

    int32_t ScorePerKill = 0;
    int32_t ScoreLimit = 0; // in deathmatch, 0 means that only the time limit ends the match
    int32_t ScoreForPoint = 0;
    float TimeToAddScore = 0;         // seconds between awards of points
    float CapturePointDuration = 0;   // seconds
    float CaptureTheFlagDuration = 0; // seconds
    EVictoryCondition VictoryCondition = EVictoryCondition::Unknown;
};

/// The settings of the tutorial, which has no record in GameModesConfig.
struct TutorialSettings {
    static constexpr const char* ConfigName = "TutorialSettings";

    match::CommonSettings CommonSettings{.GameSubMode = game::EGameSubMode::DeathmatchCore,
                                         .PlayersTeamSettings = FourVersusFour,
                                         .AiModelName = "Tutorial",
                                         .WeaponPickMode = inventory::EWeaponPickMode::Loadout,
                                         .WaitForRespawn = 10};
};
BOOST_DESCRIBE_STRUCT(TutorialSettings, (), (CommonSettings))

/// Creates the rules of a match. If its sub-mode has no settings, uses the settings of the mode's default sub-mode. If
/// there are none either, logs an error and uses default values.
MatchRules MakeRules(const players::MatchInfo& match, GameModesConfig& modes, const TutorialSettings& tutorial);

/// Implements the settings interfaces of all modes with the rules of the match.
class CommonSettingsHelper final
    : public core::Implements<ICommonSettingsHelper, IDeathmatchSettings, IDominationSettings, IGunfightSettings> {
public:
    explicit CommonSettingsHelper(MatchRules& rules) : _rules(rules) {}

    game::EGameMode CurrentGameMode() const override { return _rules.Mode; }
    game::EGameSubMode CurrentGameSubMode() const override { return _rules.SubMode; }
    const match::CommonSettings& CommonSettings() const override { return _rules.Common; }

    void SetWeaponPickMode(inventory::EWeaponPickMode mode) override { _rules.Common.WeaponPickMode = mode; }
    void SetMatchDuration(float seconds) override { _rules.Common.MatchDuration = seconds; }
    void SetTeamSize(int32_t size) override { _rules.Common.PlayersTeamSettings.TeamSize = size; }

    int32_t ScorePerKill() const override { return _rules.ScorePerKill; }
    int32_t ScoreLimit() const override { return _rules.ScoreLimit; }
    float CapturePointDuration() const override { return _rules.CapturePointDuration; }
    float TimeToAddScore() const override { return _rules.TimeToAddScore; }
    int32_t ScoreForPoint() const override { return _rules.ScoreForPoint; }
    float CaptureTheFlagDuration() const override { return _rules.CaptureTheFlagDuration; }
    EVictoryCondition VictoryCondition() const override { return _rules.VictoryCondition; }

private:
    MatchRules& _rules;
};

/// Binds the rules and their settings interfaces. The match's MatchInfo must already be bound.
void BindRules(core::Container& match);

} // namespace match
