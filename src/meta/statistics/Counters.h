#pragma once

#include "core/entities/EntitiesContext.h"
#include "inventory/ActiveAbilities.h"
#include "match/GameplaySignals.h"
#include "players/registry/LocalPlayer.h"
#include "players/signals/PlayerListeners.h"
#include "storage/Statistics.h"
#include "weapons/FireModes.h"
#include "weapons/WeaponSignals.h"

// Counters for the local player's actions during a match.

namespace meta {

/// The names of counters that several classes use.
namespace BattleStatisticsKeys {

inline constexpr const char* WinsInOneRow = "player.WinsInOneRow";
inline constexpr const char* LosesInOneRow = "player.LosesInOneRow";
inline constexpr const char* FireMode = "player.FireMode.";

/// Returns e.g. "Weapon.FX200.FireMode.Auto".
std::string FireModeOf(const std::string& weapon, weapons::EWeaponFireMode mode);

} // namespace BattleStatisticsKeys

/// Counts deaths and kills. A kill is credited to the weapon in the player's hands, whatever caused it.
class PlayerDeadStatisticsCounter final : public core::Implements<players::IPlayerDeadListener> {
public:
    PlayerDeadStatisticsCounter(storage::IStatistics& statistics, const players::ILocalPlayerProvider& localPlayer,
                                const core::EntitiesContext& entities)
        : _statistics(statistics), _localPlayer(localPlayer), _entities(entities) {}

    void OnPlayerDead(const players::PlayerDeadSignal& signal) override;

private:
    storage::IStatistics& _statistics;
    const players::ILocalPlayerProvider& _localPlayer;
    const core::EntitiesContext& _entities;
};

/// Counts shots, hits and damage, and measures how long each weapon was held in each fire mode.
class PlayerShotsStatisticsCounter final
    : public core::Implements<players::IPlayerDamageListener, weapons::IWeaponAttackListener, match::IGameStartListener,
                              weapons::IFireModeChangedListener, weapons::IWeaponChangedListener> {
public:
    PlayerShotsStatisticsCounter(storage::IStatistics& statistics, const players::ILocalPlayerProvider& localPlayer,
                                 const core::EntitiesContext& entities)
        : _statistics(statistics), _localPlayer(localPlayer), _entities(entities) {}

    void OnDamageApplied(const players::PlayerDamageSignal& signal) override;
    void OnWeaponAttack(const weapons::WeaponAttackSignal& signal) override;
    void OnGameStart(const match::GameStartSignal&) override { TimeFireMode(); }
    void OnFireModeChanged(const weapons::FireModeChangedSignal& signal) override;
    void OnWeaponChanged(const weapons::WeaponChangedSignal& signal) override;

private:
    void TimeFireMode();

    storage::IStatistics& _statistics;
    const players::ILocalPlayerProvider& _localPlayer;
    const core::EntitiesContext& _entities;
    std::vector<std::string> _timed; // names of the running stopwatches
};

class AbilityStatisticsCounter final : public core::Implements<inventory::IAbilityStateChangedListener> {
public:
    AbilityStatisticsCounter(storage::IStatistics& statistics, const players::ILocalPlayerProvider& localPlayer)
        : _statistics(statistics), _localPlayer(localPlayer) {}

    void OnAbilityStateChanged(const inventory::AbilityStateChangedSignal& signal) override;

private:
    storage::IStatistics& _statistics;
    const players::ILocalPlayerProvider& _localPlayer;
};

} // namespace meta
