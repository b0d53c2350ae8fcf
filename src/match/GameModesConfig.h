#pragma once

#include "match/CommonSettings.h"

#include <vector>

// Game mode settings that designers edit, and the interfaces through which the rules read them.

namespace match {

enum class EVictoryCondition {
    Unknown = -100,
    Dominate = 1, // be the last team alive, or capture the flag once the time is up
    Capture,      // capture the flag
    Destroy       // be the last team alive
};
BOOST_DESCRIBE_ENUM(EVictoryCondition, Unknown, Dominate, Capture, Destroy)

inline const players::PlayersTeamSettings FourVersusFour{.TeamSize = 4,
                                                         .Teams = {game::EPlayerTeam::Alpha, game::EPlayerTeam::Bravo},
                                                         .TeamLocalPlayer = game::EPlayerTeam::Bravo};

/// The settings of team deathmatch, solo deathmatch and battle royale.
struct DeathmatchSettings {
    static constexpr core::JsonRange Ranges[] = {{"ScorePerKill", 1}};

    match::CommonSettings CommonSettings{.GameSubMode = game::EGameSubMode::DeathmatchCore,
                                         .MatchDuration = 120,
                                         .PlayersTeamSettings = FourVersusFour,
                                         .WeaponPickMode = inventory::EWeaponPickMode::Loadout,
                                         .WaitForRespawn = 10,
                                         .ChanceDropWeaponFromContactDamage = 20,
                                         .ChanceDropWeaponFromOtherDamage = 10};
    int32_t ScorePerKill = 10;
    int32_t ScoreLimit = 100; // 0: only the time limit ends the match
};
BOOST_DESCRIBE_STRUCT(DeathmatchSettings, (), (CommonSettings, ScorePerKill, ScoreLimit))

struct DominationSettings {
    static constexpr core::JsonRange Ranges[] = {{"ScoreForPoint", 1}, {"TimeToAddScore", 0.1}, {"ScoreLimit", 1}};

    match::CommonSettings CommonSettings{.GameSubMode = game::EGameSubMode::DominationCore,
                                         .MatchDuration = 300,
                                         .PlayersTeamSettings = FourVersusFour,
                                         .AiModelName = "Capture",
                                         .WeaponPickMode = inventory::EWeaponPickMode::RandomPerTeam,
                                         .WaitForRespawn = 10,
                                         .ChanceDropWeaponFromContactDamage = 40,
                                         .ChanceDropWeaponFromOtherDamage = 20};
    float CapturePointDuration = 10; // seconds
    int32_t ScoreForPoint = 1;
    float TimeToAddScore = 1; // seconds between awards of points
    int32_t ScoreLimit = 300;
};
BOOST_DESCRIBE_STRUCT(DominationSettings, (),
                      (CommonSettings, CapturePointDuration, ScoreForPoint, TimeToAddScore, ScoreLimit))

struct GunfightSettings {
    static constexpr core::JsonRange Ranges[] = {{"DurationWithoutBombs", 1}};

    match::CommonSettings CommonSettings{.GameSubMode = game::EGameSubMode::GunfightCore,
                                         .MatchDuration = 40,
                                         .PlayersTeamSettings = FourVersusFour,
                                         .AiModelName = "Gunfight",
                                         .WaitForRespawn = 10,
                                         .ChanceDropWeaponFromContactDamage = 40,
                                         .ChanceDropWeaponFromOtherDamage = 20};
    // Seconds. Replaces MatchDuration if there are no bombs, i.e. unless the victory condition is Dominate. Files from
    // older versions lack this field, and their MatchDuration had no effect in such matches.
    float DurationWithoutBombs = 240;
    float CaptureTheFlagDuration = 5; // seconds
    EVictoryCondition VictoryCondition = EVictoryCondition::Dominate;
};
BOOST_DESCRIBE_STRUCT(GunfightSettings, (),
                      (CommonSettings, DurationWithoutBombs, CaptureTheFlagDuration, VictoryCondition))

/// The settings of all modes, one record per sub-mode. The getters return null if a sub-mode has no record.
struct GameModesConfig {
    std::vector<DeathmatchSettings> DeathmatchSettingsList;
    std::vector<GunfightSettings> GunfightSettingsList;
    std::vector<DominationSettings> DominationSettingsList;
    std::vector<DeathmatchSettings> SoloDeathmatchSettingsList;
    std::vector<DeathmatchSettings> BattleRoyaleSettingsList;

    /// Also finds the settings of solo deathmatch and battle royale.
    DeathmatchSettings* GetDeathmatchSettings(game::EGameSubMode subMode);
    DeathmatchSettings* GetSoloDeathmatchSettings(game::EGameSubMode subMode);
    DominationSettings* GetDominationSettings(game::EGameSubMode subMode);
    GunfightSettings* GetGunfightSettings(game::EGameSubMode subMode);
    /// Throws for modes without matches and for the tutorial, which has its own settings.
    CommonSettings* GetGameSubModeSettings(game::EGameMode gameMode, game::EGameSubMode subMode);
    /// Returns the length of matches with these settings, in seconds.
    float GetMatchDuration(const CommonSettings& settings);
};
BOOST_DESCRIBE_STRUCT(GameModesConfig, (),
                      (DeathmatchSettingsList, GunfightSettingsList, DominationSettingsList, SoloDeathmatchSettingsList,
                       BattleRoyaleSettingsList))

// The interfaces through which a mode's rules read its settings. If the match's sub-mode has no record, the record of
// the mode's default sub-mode applies. Without either, all numbers are 0.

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
    virtual float TimeToAddScore() const = 0;       // seconds between awards of points
    virtual int32_t ScoreForPoint() const = 0;
    virtual int32_t ScoreLimit() const = 0;
};

class IGunfightSettings {
public:
    virtual ~IGunfightSettings() = default;
    virtual float CaptureTheFlagDuration() const = 0; // seconds
    virtual EVictoryCondition VictoryCondition() const = 0;
    /// Whether dead players respawn; otherwise everybody has one life.
    bool HasRespawn() const { return VictoryCondition() == EVictoryCondition::Capture; }
};

} // namespace match
