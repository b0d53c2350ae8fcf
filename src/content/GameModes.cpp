#include "content/GameModes.h"

namespace content {

using game::EGameSubMode;
using game::EPlayerTeam;
using inventory::EWeaponPickMode;
using match::DeathmatchSettings;
using match::DominationSettings;
using match::EVictoryCondition;
using match::GunfightSettings;

const std::vector<Mode>& Modes() {
    using enum game::EGameMode;
    using Victory = EVictoryCondition;
    static const std::vector<Mode> modes{
        {.mode = Deathmatch,
         .icon = "rifle",
         .bots = "Deathmatch",
         .starts = {{"Start.Deathmatch", "skull"}},
         .frequentBots = {"Soldier"}},
        {.mode = SoloDeathmatch,
         .icon = "player",
         .bots = "Deathmatch",
         .level = 2,
         .starts = {{"Start.SoloDeathmatch", "skull"}},
         // Nine of these are the player's opponents: beginners can keep up with the rookies, and better players with
         // the others. New players don't meet veterans yet.
         // Online, the first kinds replace people who lose the connection.
         .botKinds = {"Soldier", "Veteran", "Veteran", "Veteran", "Veteran", "Rookie", "Rookie", "Rookie", "Rookie",
                      "Rookie", "Rookie"}},
        {.mode = Domination,
         .icon = "flag",
         .bots = "Domination",
         .level = 3,
         .starts = {{"Start.Domination", "flag"}}},
        {.mode = Gunfight,
         .icon = "skull",
         .bots = "Gunfight",
         .pace = {.Seconds = 40, // bots hold back until the bombs explode
                  .SecondsForEach = 11,
                  .Sight = 10,
                  .BadlyHurt = 0.5f,
                  .Damage = 0.35f,
                  .ForPersons = 0.8f},
         .level = 4,
         // Against bots, the match ends when the player dies, unless only the flag counts.
         .starts = {{"Start.Gunfight", "heart", Victory::Dominate, true},
                    {"Start.Gunfight.Bots", "heart", Victory::Dominate, false},
                    {"Start.Gunfight.Capture", "flag", Victory::Capture},
                    {"Start.Gunfight.Destroy", "heart", Victory::Destroy, true},
                    {"Start.Gunfight.Destroy.Bots", "heart", Victory::Destroy, false}},
         .frequentBots = {"Soldier"}},
        {.mode = BattleRoyale,
         .icon = "jetpack",
         .bots = "Royale",
         .pace = {
             .Seconds = 85, .SecondsForEach = 13, .Sight = 5, .BadlyHurt = 0.7f, .Damage = 0.1f, .ForPersons = 0.95f}}};
    return modes;
}

// Rewards depend on the length of a match, so that no mode is played for the money alone.

namespace {

constexpr int32_t BlitzWait = 2;     // seconds until players respawn
constexpr float BeforeResult = 2.4f; // seconds in which players see the last death

const players::PlayersTeamSettings FiveAgainstFive{
    .TeamSize = 5, .Teams = {EPlayerTeam::Alpha, EPlayerTeam::Bravo}, .TeamLocalPlayer = EPlayerTeam::Bravo};

DeathmatchSettings Teams() {
    DeathmatchSettings teams;
    teams.CommonSettings.PlayersTeamSettings = FiveAgainstFive;
    teams.CommonSettings.MatchDuration = 240;
    teams.CommonSettings.DelayBeforeShowBattleResult = BeforeResult;
    teams.CommonSettings.WeaponPickMode = EWeaponPickMode::Loadout;
    teams.CommonSettings.WaitForRespawn = 5;
    teams.ScorePerKill = 1;
    teams.ScoreLimit = 40;
    teams.CommonSettings.StartingCharge = 30; // so that abilities are charged in time for the first fight
    teams.CommonSettings.RewardSettings = {.Win = 20, .Lose = 5, .Draw = 10, .Kill = 6};
    return teams;
}

DeathmatchSettings Solo() {
    DeathmatchSettings solo = Teams();
    solo.CommonSettings.GameSubMode = EGameSubMode::SoloDeathmatchCore;
    solo.CommonSettings.PlayersTeamSettings = {.TeamSize = 10, .Teams = {EPlayerTeam::None}};
    solo.CommonSettings.WaitForRespawn = 3;
    solo.ScoreLimit = 18;
    solo.CommonSettings.RewardSettings = {.Win = 45, .Lose = 12, .Draw = 23, .Kill = 4};
    return solo;
}

DeathmatchSettings Royale() {
    DeathmatchSettings royale = Solo();
    royale.CommonSettings.GameSubMode = EGameSubMode::BattleRoyaleCore;
    royale.CommonSettings.PlayersTeamSettings.TeamSize = 22; // about eight of them die in the first minute
    royale.CommonSettings.MatchDuration = BattleRoyale()._roomRoundDurationSurvival;
    royale.CommonSettings.SecondsBeforeTimerExpired = 0; // the mode has its own warnings
    royale.ScoreLimit = 0;
    return royale;
}

/// Returns settings for a match of half the length, with random weapons.
DeathmatchSettings Blitz(DeathmatchSettings settings, EGameSubMode subMode) {
    settings.CommonSettings.GameSubMode = subMode;
    settings.CommonSettings.MatchDuration /= 2;
    settings.CommonSettings.WeaponPickMode = EWeaponPickMode::Random;
    settings.CommonSettings.WaitForRespawn = BlitzWait;
    settings.ScoreLimit /= 2;
    match::SoftRewardSettings& reward = settings.CommonSettings.RewardSettings;
    reward = {.Win = reward.Win / 2, .Lose = reward.Lose / 2, .Draw = reward.Draw / 2, .Kill = reward.Kill};
    return settings;
}

DeathmatchSettings Chaos() {
    DeathmatchSettings chaos = Teams();
    chaos.CommonSettings.GameSubMode = EGameSubMode::DeathmatchChaos;
    chaos.CommonSettings.WeaponPickMode = EWeaponPickMode::ProcureOnSite;
    chaos.CommonSettings.WaitForRespawn = BlitzWait;
    return chaos;
}

DominationSettings Domination() {
    DominationSettings domination;
    domination.CommonSettings.PlayersTeamSettings = FiveAgainstFive;
    domination.CommonSettings.DelayBeforeShowBattleResult = BeforeResult;
    domination.CommonSettings.WaitForRespawn = 5;
    domination.CommonSettings.StartingCharge = 30;
    domination.CommonSettings.RewardSettings = {.Win = 30, .Lose = 12, .Draw = 18, .Kill = 5};
    return domination;
}

DominationSettings DominationBlitz() {
    DominationSettings blitz = Domination();
    blitz.CommonSettings.GameSubMode = EGameSubMode::DominationBlitz;
    blitz.CommonSettings.MatchDuration /= 2;
    blitz.CommonSettings.WaitForRespawn = BlitzWait;
    blitz.CapturePointDuration /= 2;
    blitz.ScoreLimit /= 2;
    blitz.CommonSettings.RewardSettings = {.Win = 15, .Lose = 6, .Draw = 9, .Kill = 5};
    return blitz;
}

GunfightSettings Gunfight(EGameSubMode subMode, EVictoryCondition victory) {
    GunfightSettings gunfight;
    gunfight.CommonSettings.GameSubMode = subMode;
    gunfight.CommonSettings.PlayersTeamSettings = FiveAgainstFive;
    gunfight.CommonSettings.DelayBeforeShowBattleResult = BeforeResult;
    gunfight.CommonSettings.RewardSettings = {.Win = 10, .Lose = 4, .Draw = 6, .Kill = 3};
    gunfight.VictoryCondition = victory;
    return gunfight;
}

/// Returns the settings of a gunfight in which the dead respawn, and players have to hold the flag for longer.
GunfightSettings Hill() {
    GunfightSettings hill = Gunfight(EGameSubMode::GunfightHill, EVictoryCondition::Capture);
    hill.CommonSettings.WaitForRespawn = 5;
    hill.CaptureTheFlagDuration = 14;
    // Seconds. After that, it's a tie, but a capture in progress may still end within five minutes of the start.
    hill.DurationWithoutBombs = 285;
    hill.CommonSettings.RewardSettings = {.Win = 20, .Lose = 8, .Draw = 12, .Kill = 5};
    return hill;
}

} // namespace

match::GameModesConfig GameModes() {
    return {.DeathmatchSettingsList = {Teams(), Blitz(Teams(), EGameSubMode::DeathmatchBlitz), Chaos()},
            .GunfightSettingsList = {Gunfight(EGameSubMode::GunfightCore, EVictoryCondition::Dominate),
                                     Gunfight(EGameSubMode::GunfightKillZone, EVictoryCondition::Destroy), Hill()},
            .DominationSettingsList = {Domination(), DominationBlitz()},
            .SoloDeathmatchSettingsList = {Solo(), Blitz(Solo(), EGameSubMode::SoloDeathmatchBlitz)},
            .BattleRoyaleSettingsList = {Royale()}};
}

match::ConfigsSetting BattleRoyale() {
    match::ConfigsSetting config;
    config._survivalKillRate = 1; // a whole round then pays as much as a win in other modes
    config._survivalDefaultBattleReward = 10;
    return config;
}

battle::royale::DeathAreaDatabaseAssets DeathAreas() {
    return {{{.Id = 1, .DelayBefore = 60, .DecreaseTime = 30, .TargetRadius = 30, .Damage = 2},
             {.Id = 2, .DelayBefore = 45, .DecreaseTime = 25, .TargetRadius = 20, .Damage = 4},
             {.Id = 3, .DelayBefore = 40, .DecreaseTime = 20, .TargetRadius = 11, .Damage = 7},
             {.Id = 4, .DelayBefore = 30, .DecreaseTime = 15, .TargetRadius = 4, .Damage = 12}}};
}

} // namespace content
