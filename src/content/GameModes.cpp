#include "content/GameModes.h"

namespace content {

using game::EGameSubMode;
using game::EPlayerTeam;
using match::DeathmatchSettings;

static const players::PlayersTeamSettings FiveAgainstFive{
    .TeamSize = 5, .Teams = {EPlayerTeam::Alpha, EPlayerTeam::Bravo}, .TeamLocalPlayer = EPlayerTeam::Alpha};

match::GameModesConfig GameModes() {
    match::GameModesConfig config;

    DeathmatchSettings& teams = config.DeathmatchSettingsList.emplace_back();
    teams.CommonSettings.PlayersTeamSettings = FiveAgainstFive;
    teams.CommonSettings.MatchDuration = 240;
    teams.CommonSettings.WeaponPickMode = inventory::EWeaponPickMode::Loadout;
    teams.CommonSettings.WaitForRespawn = 5;
    teams.ScorePerKill = 1;
    teams.ScoreLimit = 40;
    teams.CommonSettings.StartingCharge = 30; // the first ability comes with the first fight

    // What a match pays goes by the time that it takes, so that no mode is played for its money alone.
    teams.CommonSettings.RewardSettings = {.Win = 25, .Lose = 10, .Draw = 15, .Kill = 2};

    DeathmatchSettings& solo = config.SoloDeathmatchSettingsList.emplace_back(teams);
    solo.CommonSettings.GameSubMode = EGameSubMode::SoloDeathmatchCore;
    solo.CommonSettings.PlayersTeamSettings = {.TeamSize = 10, .Teams = {EPlayerTeam::None}};
    solo.CommonSettings.WaitForRespawn = 3;
    solo.ScoreLimit = 15;
    solo.CommonSettings.RewardSettings = {.Win = 45, .Lose = 12, .Draw = 15, .Kill = 2};

    DeathmatchSettings& royale = config.BattleRoyaleSettingsList.emplace_back(solo);
    royale.CommonSettings.GameSubMode = EGameSubMode::BattleRoyaleCore;
    royale.CommonSettings.MatchDuration = BattleRoyale()._roomRoundDurationSurvival;
    royale.CommonSettings.SecondsBeforeTimerExpired = 0; // it has warnings of its own
    royale.ScoreLimit = 0;

    match::DominationSettings& domination = config.DominationSettingsList.emplace_back();
    domination.CommonSettings.PlayersTeamSettings = FiveAgainstFive;
    domination.CommonSettings.WaitForRespawn = 5;
    domination.CommonSettings.StartingCharge = 30;
    domination.CommonSettings.RewardSettings = {.Win = 30, .Lose = 12, .Draw = 18, .Kill = 2};

    match::GunfightSettings& gunfight = config.GunfightSettingsList.emplace_back();
    gunfight.CommonSettings.PlayersTeamSettings = FiveAgainstFive;
    gunfight.CommonSettings.RewardSettings = {.Win = 10, .Lose = 4, .Draw = 6, .Kill = 1};
    return config;
}

match::ConfigsSetting BattleRoyale() {
    match::ConfigsSetting config;
    config._survivalKillRate = 1; // in a whole round as much as a win in the other modes
    config._survivalDefaultBattleReward = 10;
    return config;
}

} // namespace content
