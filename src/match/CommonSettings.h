#pragma once

#include "core/config/JsonRange.h"
#include "game/modes/GameModes.h"
#include "inventory/Loadout.h"
#include "players/registry/Players.h"

namespace match {

/// Soft currency earned in a match.
struct SoftRewardSettings {
    static constexpr core::JsonRange Ranges[] = {
        {"Win", 0, 1'000'000}, {"Lose", 0, 1'000'000}, {"Draw", 0, 1'000'000}, {"Kill", 0, 1'000'000}};

    int32_t Win = 25;
    int32_t Lose = 10;
    int32_t Draw = 10;
    int32_t Kill = 2; // per kill
};
BOOST_DESCRIBE_STRUCT(SoftRewardSettings, (), (Win, Lose, Draw, Kill))

/// Settings that every game mode has.
struct CommonSettings {
    static constexpr double MinValue = 0;
    static constexpr core::JsonRange Ranges[] = {{"MatchDuration", 1}, {"WaitForRespawn", 0, 600}};
    static constexpr size_t MaxPlayers = 40;

    game::EGameSubMode GameSubMode{};
    float MatchDuration = 180; // seconds
    players::PlayersTeamSettings PlayersTeamSettings;
    float DelayBeforeShowBattleResult = 1; // seconds
    std::string AiModelName = "Deathmatch";
    inventory::EWeaponPickMode WeaponPickMode = inventory::EWeaponPickMode::Random;
    float SecondsBeforeTimerExpired = 5; // length of the final countdown, during which the clock ticks audibly
    int32_t WaitForRespawn = 6;          // seconds until dead players respawn
    int32_t StartingCharge = 0;
    int32_t ChanceDropWeaponFromContactDamage = 0; // percent; without effect, because players always drop their weapon
    int32_t ChanceDropWeaponFromOtherDamage = 0;   // percent; has no effect, because players always drop their weapon
    SoftRewardSettings RewardSettings;

    std::string Fault() const {
        const auto& [teamSize, teams, own] = PlayersTeamSettings;
        return teamSize < 1    ? "PlayersTeamSettings.TeamSize: expected at least 1"
               : teams.empty() ? "PlayersTeamSettings.Teams: expected at least one team"
               : static_cast<size_t>(teamSize) > MaxPlayers / teams.size()
                   ? "PlayersTeamSettings.TeamSize: at most 40 players fit into a match"
                   : "";
    }
};
BOOST_DESCRIBE_STRUCT(CommonSettings, (),
                      (GameSubMode, MatchDuration, PlayersTeamSettings, DelayBeforeShowBattleResult, AiModelName,
                       WeaponPickMode, SecondsBeforeTimerExpired, WaitForRespawn, StartingCharge,
                       ChanceDropWeaponFromContactDamage, ChanceDropWeaponFromOtherDamage, RewardSettings))

/// The settings of the current match. Changes only affect this match.
class ICommonSettingsHelper {
public:
    virtual ~ICommonSettingsHelper() = default;
    virtual game::EGameMode CurrentGameMode() const = 0;
    virtual game::EGameSubMode CurrentGameSubMode() const = 0;
    virtual const match::CommonSettings& CommonSettings() const = 0;

    virtual void SetWeaponPickMode(inventory::EWeaponPickMode mode) = 0;
    virtual void SetMatchDuration(float seconds) = 0;
    virtual void SetTeamSize(int32_t size) = 0;

    inventory::EWeaponPickMode WeaponPickMode() const { return CommonSettings().WeaponPickMode; }
    float MatchDuration() const { return CommonSettings().MatchDuration; }
    int32_t TeamSize() const { return CommonSettings().PlayersTeamSettings.TeamSize; }
};

} // namespace match
