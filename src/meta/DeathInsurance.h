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

/// Quietly helps who is new, or keeps losing: the player, and at first the bots at its side. What this match brings
/// counts for the next one. The help comes between two frames, so that a recording has it there, too.
class DeathInsuranceController final
    : public core::Implements<match::IGameStartListener, players::IPlayerAddedListener, core::ILateUpdatable> {
public:
    DeathInsuranceController(match::IDebugCommandHandler& match, const inventory::DeathInsuranceAuraConfig& config,
                             const players::ILocalPlayerProvider& localPlayer,
                             const players::ICharacterDatabase& characters, const storage::IStatistics& statistics,
                             storage::IDataService& store)
        : _match(match),
          _config(config),
          _localPlayer(localPlayer),
          _characters(characters),
          _statistics(statistics),
          _store(store),
          _wins(GetPlayerWins(statistics)) {}

    void OnGameStart(const match::GameStartSignal& signal) override;
    /// Who comes by air comes after the start.
    void OnPlayerAdded(const players::PlayerAddedSignal& signal) override;
    void LateUpdate(float deltaTime) override;

    /// The key that is in the store from the first match with help for a loser until enough are won.
    static constexpr const char* LoseConditionActivatedKey = "DeathInsuranceController.LoseConditionActivated";

private:
    void Help();
    void HelpPlayer(core::EntityId self);
    /// The help for a loser; null for who loses no more than others.
    const inventory::DeathInsuranceEntry* HelpForLoser();
    void HelpAllies(core::EntityId self);
    /// Applies an entry and notes it in the log, unless the entry helps with nothing.
    void Apply(core::EntityId character, const inventory::DeathInsuranceEntry& entry, const std::string& note);

    match::IDebugCommandHandler& _match;
    const inventory::DeathInsuranceAuraConfig& _config;
    const players::ILocalPlayerProvider& _localPlayer;
    const players::ICharacterDatabase& _characters;
    const storage::IStatistics& _statistics;
    storage::IDataService& _store;
    int32_t _wins;
    bool _hasBegun = false;
    bool _isDue = false;
};

} // namespace meta
