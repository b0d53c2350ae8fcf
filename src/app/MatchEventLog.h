/*
 * Declares a listener that turns the signals of one match into printed lines. It is constructed
 * with the match's container, and from then on the private handlers, one per kind of signal, do
 * the reporting as events arrive. Summarize is the exception: the owner calls it whenever a report
 * of the current state is wanted.
 */
#pragma once

#include "app/HeadlessGame.h"
#include "core/container/Container.h"
#include "core/runtime/Lifetime.h"
#include "core/time/HostClock.h"
#include "inventory/ActiveAbilities.h"
#include "inventory/Loot.h"
#include "match/GameplaySignals.h"
#include "match/modes/CapturePoints.h"
#include "match/modes/GunfightFlag.h"
#include "match/modes/PlayersScores.h"
#include "players/movement/CharacterContext.h"
#include "players/signals/PlayerSignals.h"
#include "weapons/Consumables.h"
#include "weapons/WeaponSignals.h"

#include <string>

namespace app {

/// Prints the events of a match, one line each, as a player would describe them.
class MatchEventLog {
public:
    MatchEventLog(const core::HostClock& clock, core::Container& match, PrintLine print);

    /// Prints the current state of the match.
    void Summarize();

private:
    void OnDamage(const players::PlayerDamageSignal& signal);
    void OnDead(const players::PlayerDeadSignal& signal);
    void OnRespawn(const players::PlayerRespawnSignal& signal);
    void OnMove(const players::CharacterContext& context);
    void OnWeapon(const weapons::WeaponChangedSignal& signal);
    void OnAbility(const inventory::AbilityStateChangedSignal& signal);
    void OnLoot(const inventory::ItemLootSpawnedSignal& signal);
    void OnPickUp(const inventory::ItemLootPickUpSignal& signal);
    void OnConsumable(const weapons::ConsumableStateChangedSignal& signal);
    void OnPoint(const match::CapturePointStateChangedSignal& signal);
    void OnGameOver(const match::GameOverSignal& signal);

    const std::string& NameOf(core::EntityId player) const;
    void Print(const std::string& line);

    // Held by reference, like `_entities` and `_score`, so the clock and the match have to outlive
    // the log.
    const core::HostClock& _clock;
    core::EntitiesContext& _entities;
    const match::IPlayersScoreController& _score;
    PrintLine _print;
    // Declared last and therefore destroyed first, while the members that the handlers use still
    // exist.
    core::Lifetime _subscriptions;
};

} // namespace app
