#pragma once

#include "bots/AiController.h"
#include "debugging/DebugTools.h"
#include "debugging/cheats/Cheats.h"
#include "match/DebugCommands.h"
#include "match/Timers.h"
#include "match/modes/Scores.h"
#include "players/registry/PlayerInfo.h"
#include "weapons/Consumables.h"

namespace debugging {

/// Cheats for the local player, the player's enemies and the match timer. In an online match, the server carries them
/// out, and only some are offered.
class CheatsDebugPanel final : public core::Extends<ADebugPanel> {
public:
    CheatsDebugPanel(core::EntitiesContext& entities, const battle::ILocalPlayerProvider& localPlayer,
                     PlayerClientCheatsApplicator* applicator, PlayerCheatsDataSettingsProvider& cheats,
                     match::IDebugCommandHandler& commands, match::ITimer& timer, bots::IAiController& ai,
                     const weapons::IConsumableController& consumables, const match::ITeamStatistics* teams,
                     const players::MatchInfo& info)
        : _entities(entities),
          _localPlayer(localPlayer),
          _applicator(applicator),
          _cheats(cheats),
          _commands(commands),
          _timer(timer),
          _ai(ai),
          _consumables(consumables),
          _teams(teams),
          _info(info) {}

    std::string Name() const override { return "Cheats"; }
    EDebugPanelType Type() const override { return EDebugPanelType::Hot; }
    void OnGui(Gui& gui) override;

private:
    void LayOutSwitches(Gui& gui, PlayerClientCheatsApplicator& applicator);
    void LayOutValues(Gui& gui);
    /// Adds a button and its number. Pressing the button also saves the number.
    bool LayOutValue(Gui& gui, std::string_view caption, float& number);

    core::EntitiesContext& _entities;
    const battle::ILocalPlayerProvider& _localPlayer;
    PlayerClientCheatsApplicator* _applicator; // null in online matches and replays
    PlayerCheatsDataSettingsProvider& _cheats;
    match::IDebugCommandHandler& _commands;
    match::ITimer& _timer;
    bots::IAiController& _ai;
    const weapons::IConsumableController& _consumables;
    const match::ITeamStatistics* _teams; // null unless a team deathmatch is simulated here
    const players::MatchInfo& _info;
};

} // namespace debugging
