#pragma once

#include "core/container/Container.h"
#include "match/GameModesConfig.h"
#include "players/registry/PlayerInfo.h"

namespace match {

/// What one match is played by, from its start on: its own copy of what designers have set for its mode. What a mode
/// doesn't know is 0.
struct MatchRules {
    game::EGameMode Mode = game::EGameMode::Unknown;
    game::EGameSubMode SubMode = game::EGameSubMode::DeathmatchCore;
    match::CommonSettings Common;

    int32_t ScorePerKill = 0;
    int32_t ScoreLimit = 0; // 0: only the time ends the match
    int32_t ScoreForPoint = 0;
    float TimeToAddScore = 0;         // seconds
    float CapturePointDuration = 0;   // seconds
    float CaptureTheFlagDuration = 0; // seconds
    EVictoryCondition VictoryCondition = EVictoryCondition::Unknown;
};

/// The tutorial has no record among the modes.
struct TutorialSettings {
    static constexpr const char* ConfigName = "TutorialSettings";

    match::CommonSettings CommonSettings{.GameSubMode = game::EGameSubMode::DeathmatchCore,
                                         .PlayersTeamSettings = FourAgainstFour,
                                         .AiModelName = "Tutorial",
                                         .WeaponPickMode = inventory::EWeaponPickMode::Loadout,
                                         .WaitForRespawn = 10};
};
BOOST_DESCRIBE_STRUCT(TutorialSettings, (), (CommonSettings))

/// A mode without settings is logged, and has the defaults.
MatchRules MakeRules(const players::MatchInfo& match, GameModesConfig& modes, const TutorialSettings& tutorial);

/// Answers each mode's questions from the rules of its match.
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

/// Gives a match, whose MatchInfo is bound, its rules and who answers from them.
void BindRules(core::Container& match);

} // namespace match
