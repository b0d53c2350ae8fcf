#pragma once

#include "core/mediation/Lifecycle.h"
#include "inventory/Instances.h"
#include "match/GameplaySignals.h"
#include "match/MatchStatus.h"
#include "meta/quests/Quests.h"
#include "meta/results/MatchEarnings.h"
#include "players/registry/LocalPlayer.h"
#include "players/signals/PlayerListeners.h"

namespace menu {

/// The local player's stats in this match. Events after the end of the match are ignored. Online, the stats are saved
/// with the player's earnings after each kill and when the player leaves.
class LocalPlayerStats final : public core::Implements<players::IPlayerDamageListener, players::IPlayerDeadListener,
                                                       match::IGameOverListener, core::IDisposable> {
public:
    struct Summary {
        int32_t Kills = 0;
        int32_t BestSeries = 0; // most kills without dying
        int32_t Damage = 0;
        int32_t FarthestKill = 0; // metres
        int32_t Headshots = 0;
        int32_t Assists = 0;
    };

    LocalPlayerStats(const players::ILocalPlayerProvider& localPlayer, const match::MatchStatus& matchStatus,
                     const core::EntitiesContext& entities, const inventory::IWeaponInstancesDatabase& weapons,
                     const meta::QuestEntityController& quests, meta::MatchEarnings& earnings);

    Summary Get() const;
    /// Returns the player's current quests: those completed in this match, those that made progress, those that didn't,
    /// and finally those completed before.
    meta::QuestEntities Quests() const;

    void OnDamageApplied(const players::PlayerDamageSignal& signal) override;
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override;
    void OnGameOver(const match::GameOverSignal&) override { _isOver = true; }
    void Dispose() override { _earnings.Save(); }

private:
    /// Whether another pellet of the same shot has already hit the target's head.
    bool HasPelletInHead(const players::PlayerDamageSignal& signal) const;

    const players::ILocalPlayerProvider& _localPlayer;
    const match::MatchStatus& _matchStatus;
    const core::EntitiesContext& _entities;
    const inventory::IWeaponInstancesDatabase& _weapons;
    const meta::QuestEntityController& _quests;
    meta::MatchEarnings& _earnings;
    std::map<std::string, int32_t> _progressBefore; // each quest's progress at the start of the match, by quest id
    int32_t _series = 0;                            // kills since the last death
    bool _isOver = false;
};

} // namespace menu
