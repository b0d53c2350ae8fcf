/*
 * Writes two text panels from live match state, reading everything anew on each OnGui call and
 * keeping no results in between. Each panel prints its heading first and stops early if its
 * setting is off, so the code after that check can rely on the feature being enabled.
 */
#include "debugging/BotPanels.h"

#include "bots/difficulty/DynamicDifficulty.h"
#include "core/text/StringExtensions.h"
#include "match/LocalTeam.h"

namespace debugging {

void BoredomDebugPanel::OnGui(Gui& gui) {
    gui.Label("<b>Bored bots</b>");
    if (!_settings.BoredomDetectionEnabled) {
        gui.Label("Disabled");
        return;
    }
    bool isAnybodyBored = false;
    for (const auto& [player, info] : _detection.GetBoredomInfos()) {
        if (info.Bored) {
            const auto* bots = _director.EntertainingBots().Find(player);
            gui.Value(core::Format("Id: {0}", player), bots ? core::Join(*bots, ", ") : "not assigned");
            isAnybodyBored = true;
        }
    }
    if (!isAnybodyBored) {
        gui.Label("Nobody gets bored");
    }
}

void DynamicDifficultyDebugPanel::OnGui(Gui& gui) {
    gui.Label("<b>Dynamic Difficulty</b>");
    const core::EntityId player = bots::FindLocalPlayer(_entities);
    if (!_settings.DynamicDifficultyEnabled || player.IsNull()) {
        gui.Value("Status:", "Disabled");
        return;
    }
    // The null check above has to come first, because the team is looked up by the player's id.
    // That team's score goes into the calculation first, the enemy team's second.
    const game::EPlayerTeam team = players::GetCharacter(_entities, player).Team;
    const bots::AiDynamicDifficultyConfig config = bots::CalculateDifficulty(
        _teams.GetTeamScore(team), _teams.GetTeamScore(match::EnemyOf(team)), _rules.ScorePerKill());
    gui.Value("TDM Score:", core::Format("{0} - {1}", config.ReferenceTeamScore, config.BotsTeamScore));
    gui.Value("Status:", core::Format("{0} x {1}", config.BuffType, config.ApplyCount));
}

} // namespace debugging
