#include "content/GameModes.h"

namespace content {

using core::EGameSubMode;
using core::EPlayerTeam;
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

    DeathmatchSettings& solo = config.SoloDeathmatchSettingsList.emplace_back(teams);
    solo.CommonSettings.GameSubMode = EGameSubMode::SoloDeathmatchCore;
    solo.CommonSettings.PlayersTeamSettings = {.TeamSize = 10, .Teams = {EPlayerTeam::None}};
    solo.CommonSettings.WaitForRespawn = 3;
    solo.ScoreLimit = 15;

    match::DominationSettings& domination = config.DominationSettingsList.emplace_back();
    domination.CommonSettings.PlayersTeamSettings = FiveAgainstFive;
    domination.CommonSettings.WaitForRespawn = 5;
    domination.CommonSettings.StartingCharge = 30;

    match::GunfightSettings& gunfight = config.GunfightSettingsList.emplace_back();
    gunfight.CommonSettings.PlayersTeamSettings = FiveAgainstFive;
    return config;
}

} // namespace content
