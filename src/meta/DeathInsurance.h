#pragma once

#include "core/mediation/Updatables.h"
#include "inventory/DeathInsurance.h"
#include "match/DebugCommands.h"
#include "match/GameplaySignals.h"
#include "players/character/Character.h"
#include "players/registry/LocalPlayer.h"
#include "players/signals/PlayerListeners.h"
#include "storage/IDataService.h"
#include "storage/Statistics.h"

namespace meta {

/// Secretly protects new players and players on a losing streak from dying too easily. Until a player has won a few
/// matches, it also protects their allied bots. The protection depends on the results of earlier matches. It is applied
/// between two frames, so that recordings contain it at the right moment.
class DeathInsuranceController final
    : public core::Implements<match::IGameStartListener, players::IPlayerAddedListener, core::ILateUpdatable> {
public:
    DeathInsuranceController(match::IDebugCommandHandler& commands, const inventory::DeathInsuranceAuraConfig& config,
                             const players::ILocalPlayerProvider& localPlayer,
                             const players::ICharacterDatabase& characters, const storage::IStatistics& statistics,
                             storage::IDataService& store)
        : _commands(commands),
          _config(config),
          _localPlayer(localPlayer),
          _characters(characters),
          _statistics(statistics),
          _store(store),
          _wins(GetPlayerWins(statistics)) {}

    void OnGameStart(const match::GameStartSignal& signal) override;
    /// Applies the protection if the local player is added after the start of the match, as in modes in which players
    /// arrive by air.
    void OnPlayerAdded(const players::PlayerAddedSignal& signal) override;
    void LateUpdate(float deltaTime) override;

    /// This key is in the saved data while the protection for a losing streak is active.
    static constexpr const char* LoseConditionActivatedKey = "DeathInsuranceController.LoseConditionActivated";

private:
    void Protect();
    void ProtectPlayer(core::EntityId self);
    /// Returns the protection for a losing streak, or null if none is active. It lasts until the player has won the
    /// configured number of matches in a row.
    const inventory::DeathInsuranceEntry* FindLosingStreakEntry();
    void ProtectAllies(core::EntityId self);
    /// Applies an entry and logs `note`. Does nothing if the entry enables no protection.
    void Apply(core::EntityId character, const inventory::DeathInsuranceEntry& entry, const std::string& note);

    match::IDebugCommandHandler& _commands;
    const inventory::DeathInsuranceAuraConfig& _config;
    const players::ILocalPlayerProvider& _localPlayer;
    const players::ICharacterDatabase& _characters;
    const storage::IStatistics& _statistics;
    storage::IDataService& _store;
    int32_t _wins;
    bool _hasBegun = false;
    bool _isPending = false;
};

} // namespace meta
