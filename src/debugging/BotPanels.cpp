#include "debugging/BotPanels.h"

#include "bots/difficulty/DynamicDifficulty.h"
#include "core/text/StringExtensions.h"

namespace debugging {

using core::EPlayerTeam;

std::vector<DebugRow> BoredomDebugPanel::Rows() const {
    if (!_settings.BoredomDetectionEnabled) {
        return {{"Disabled", ""}};
    }
    std::vector<DebugRow> rows;
    for (const auto& [player, info] : _detection.GetBoredomInfos()) {
        if (info.Bored) {
            const auto* bots = _director.EntertainingBots().Find(player);
            rows.push_back({core::Format("Id: {0}", player), bots ? core::Join(*bots, ", ") : "not assigned"});
        }
    }
    return rows.empty() ? std::vector<DebugRow>{{"Nobody gets bored", ""}} : rows;
}

std::vector<DebugRow> DynamicDifficultyDebugPanel::Rows() const {
    const core::EntityId player = bots::FindLocalPlayer(_entities);
    if (!_settings.DynamicDifficultyEnabled || player.IsNull()) {
        return {{"Status:", "Disabled"}};
    }
    const EPlayerTeam team = players::GetCharacter(_entities, player).Team;
    const EPlayerTeam enemies = team == EPlayerTeam::Alpha ? EPlayerTeam::Bravo : EPlayerTeam::Alpha;
    const bots::AiDynamicDifficultyConfig config =
        bots::CalculateDifficulty(_teams.GetTeamScore(team), _teams.GetTeamScore(enemies));
    return {{"TDM Score:", core::Format("{0} - {1}", config.ReferenceTeamScore, config.BotsTeamScore)},
            {"Status:", core::Format("{0} x {1}", config.BuffType, config.ApplyCount)}};
}

} // namespace debugging
