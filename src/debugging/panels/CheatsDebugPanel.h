#pragma once

#include "bots/AiController.h"
#include "core/time/TimestampProvider.h"
#include "debugging/DebugTools.h"
#include "debugging/cheats/Cheats.h"
#include "match/Timers.h"
#include "match/modes/Scores.h"
#include "weapons/Consumables.h"

namespace debugging {

/// Switches and wishes for the local player, its enemies and the clock.
class CheatsDebugPanel final : public core::Extends<ADebugPanel> {
public:
    CheatsDebugPanel(core::EntitiesContext& entities, const battle::ILocalPlayerProvider& localPlayer,
                     PlayerClientCheatsApplicator& applicator, PlayerCheatsDataSettingsProvider& cheats,
                     players::ICharacterController& characters, match::ITimer& timer, const core::ITimeProvider& clock,
                     bots::IAiController& ai, weapons::IConsumableController& consumables,
                     match::ITeamStatistics* teams)
        : _entities(entities),
          _localPlayer(localPlayer),
          _applicator(applicator),
          _cheats(cheats),
          _characters(characters),
          _timer(timer),
          _clock(clock),
          _ai(ai),
          _consumables(consumables),
          _teams(teams) {}

    std::string Name() const override { return "Cheats"; }
    EDebugPanelType Type() const override { return EDebugPanelType::Hot; }
    void OnGui(Gui& gui) override;
    void Update(float deltaTime) override;

private:
    void LayOutSwitches(Gui& gui);
    void LayOutValues(Gui& gui);
    /// What a tester has typed is kept with the first press.
    bool LayOutValue(Gui& gui, std::string_view caption, float& number);
    void KillEnemies();
    void DropProtection();

    core::EntitiesContext& _entities;
    const battle::ILocalPlayerProvider& _localPlayer;
    PlayerClientCheatsApplicator& _applicator;
    PlayerCheatsDataSettingsProvider& _cheats;
    players::ICharacterController& _characters;
    match::ITimer& _timer;
    const core::ITimeProvider& _clock;
    bots::IAiController& _ai;
    weapons::IConsumableController& _consumables;
    match::ITeamStatistics* _teams; // of modes in which teams score
    bool _isToBeHurt = false;       // once the protection is gone
};

} // namespace debugging
