#pragma once

#include "battle/royale/DeathAreas.h"
#include "bots/AiModels.h"
#include "match/GameModesConfig.h"
#include "match/modes/BattleRoyale.h"

namespace content {

/// The properties of a mode that aren't part of its settings.
struct Mode {
    /// An announcement at the start of a match. `text` is a key below "Announcement." in data/Languages.
    struct Start {
        const char* text;
        const char* icon;
        // If set, the announcement is only made in matches with this victory condition.
        match::EVictoryCondition victory = match::EVictoryCondition::Unknown;
        // If set, the announcement is only made in matches with this value of MatchInfo::IsReplicated.
        std::optional<bool> isReplicated = {};
    };
    game::EGameMode mode;
    const char* icon;
    const char* bots; // behaviour tree of its bots
    bots::AiKillPacing pace = {};
    int32_t level = 1; // player level that unlocks the mode
    std::vector<Start> starts = {};
    std::vector<const char*> frequentBots = {}; // kinds of bots that appear twice as often as others
    // If set, only these kinds of bots play this mode, more often if they are repeated.
    std::vector<const char*> botKinds = {};
};
/// Returns the modes in the order of the menu.
const std::vector<Mode>& Modes();

/// Returns the settings of each mode, such as its duration, teams and rewards.
match::GameModesConfig GameModes();
/// Returns the settings that only battle royale has, such as its duration and rewards.
match::ConfigsSetting BattleRoyale();
battle::royale::DeathAreaDatabaseAssets DeathAreas();

} // namespace content
