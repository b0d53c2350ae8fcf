#pragma once

#include "match/CommonSettings.h"

#include <vector>

// What designers set for each game mode, and how the modes' rules read it.

namespace match {

enum class EVictoryCondition {
    Unknown = -100,
    Dominate = 1, // be the last team alive, or take the flag once the time is up
    Capture,      // take the flag
    Destroy       // be the last team alive
};
BOOST_DESCRIBE_ENUM(EVictoryCondition, Unknown, Dominate, Capture, Destroy)

inline const players::PlayersTeamSettings FourAgainstFour{.TeamSize = 4,
                                                          .Teams = {game::EPlayerTeam::Alpha, game::EPlayerTeam::Bravo},
                                                          .TeamLocalPlayer = game::EPlayerTeam::Bravo};

/// The settings of team deathmatch, and of solo deathmatch.
struct DeathmatchSettings {
    match::CommonSettings CommonSettings{.GameSubMode = game::EGameSubMode::DeathmatchCore,
                                         .MatchDuration = 120,
                                         .PlayersTeamSettings = FourAgainstFour,
                                         .WeaponPickMode = inventory::EWeaponPickMode::Loadout,
                                         .WaitForRespawn = 10,
                                         .ChanceDropWeaponFromContactDamage = 20,
                                         .ChanceDropWeaponFromOtherDamage = 10};
    int32_t ScorePerKill = 10;
    int32_t ScoreLimit = 100; // 0: only the time ends the match
};
BOOST_DESCRIBE_STRUCT(DeathmatchSettings, (), (CommonSettings, ScorePerKill, ScoreLimit))

struct DominationSettings {
    match::CommonSettings CommonSettings{.GameSubMode = game::EGameSubMode::DominationCore,
                                         .MatchDuration = 300,
                                         .PlayersTeamSettings = FourAgainstFour,
                                         .AiModelName = "Capture",
                                         .WeaponPickMode = inventory::EWeaponPickMode::RandomPerTeam,
                                         .WaitForRespawn = 10,
                                         .ChanceDropWeaponFromContactDamage = 40,
                                         .ChanceDropWeaponFromOtherDamage = 20};
    float CapturePointDuration = 10; // seconds
    int32_t ScoreForPoint = 1;
    float TimeToAddScore = 1; // seconds
    int32_t ScoreLimit = 300;
};
BOOST_DESCRIBE_STRUCT(DominationSettings, (),
                      (CommonSettings, CapturePointDuration, ScoreForPoint, TimeToAddScore, ScoreLimit))

struct GunfightSettings {
    match::CommonSettings CommonSettings{.GameSubMode = game::EGameSubMode::GunfightCore,
                                         .MatchDuration = 40,
                                         .PlayersTeamSettings = FourAgainstFour,
                                         .AiModelName = "Gunfight",
                                         .WaitForRespawn = 10,
                                         .ChanceDropWeaponFromContactDamage = 40,
                                         .ChanceDropWeaponFromOtherDamage = 20};
    float CaptureTheFlagDuration = 5; // seconds
    EVictoryCondition VictoryCondition = EVictoryCondition::Dominate;
};
BOOST_DESCRIBE_STRUCT(GunfightSettings, (), (CommonSettings, CaptureTheFlagDuration, VictoryCondition))

/// The settings of all modes, one record for each sub-mode. A sub-mode without a record gives null.
struct GameModesConfig {
    std::vector<DeathmatchSettings> DeathmatchSettingsList;
    std::vector<GunfightSettings> GunfightSettingsList;
    std::vector<DominationSettings> DominationSettingsList;
    std::vector<DeathmatchSettings> SoloDeathmatchSettingsList;
    std::vector<DeathmatchSettings> BattleRoyaleSettingsList;

    /// Knows the sub-modes in which all fight for themselves, too.
    DeathmatchSettings* GetDeathmatchSettings(game::EGameSubMode subMode);
    DeathmatchSettings* GetSoloDeathmatchSettings(game::EGameSubMode subMode);
    DominationSettings* GetDominationSettings(game::EGameSubMode subMode);
    GunfightSettings* GetGunfightSettings(game::EGameSubMode subMode);
    /// A mode without sub-modes is an error.
    CommonSettings* GetGameSubModeSettings(game::EGameMode gameMode, game::EGameSubMode subMode);
};
BOOST_DESCRIBE_STRUCT(GameModesConfig, (),
                      (DeathmatchSettingsList, GunfightSettingsList, DominationSettingsList, SoloDeathmatchSettingsList,
                       BattleRoyaleSettingsList))

// The rules of a mode read its settings here. Without a record for the match's sub-mode every number is 0.

class IDeathmatchSettings {
public:
    virtual ~IDeathmatchSettings() = default;
    virtual int32_t ScorePerKill() const = 0;
    virtual int32_t ScoreLimit() const = 0;
};

class IDominationSettings {
public:
    virtual ~IDominationSettings() = default;
    virtual float CapturePointDuration() const = 0; // seconds
    virtual float TimeToAddScore() const = 0;       // seconds
    virtual int32_t ScoreForPoint() const = 0;
    virtual int32_t ScoreLimit() const = 0;
};

class IGunfightSettings {
public:
    virtual ~IGunfightSettings() = default;
    virtual float CaptureTheFlagDuration() const = 0; // seconds
    virtual EVictoryCondition VictoryCondition() const = 0;
    /// Whether the dead return; otherwise everybody has one life.
    bool HasRespawn() const { return VictoryCondition() == EVictoryCondition::Capture; }
};

} // namespace match
