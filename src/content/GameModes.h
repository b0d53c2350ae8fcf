#pragma once

#include "battle/royale/DeathAreas.h"
#include "bots/AiModels.h"
#include "match/GameModesConfig.h"
#include "match/modes/BattleRoyale.h"

namespace content {

/// What a mode is besides its settings.
struct Mode {
    /// What is said at its start: a text below "Announcement." in data/Languages.
    struct Start {
        const char* text;
        const char* icon;
        match::EVictoryCondition victory = match::EVictoryCondition::Unknown; // only with this one
    };
    game::EGameMode mode;
    const char* icon;
    const char* bots; // the tree that leads them
    bots::AiKillPacing pace = {};
    int32_t level = 1; // from which it is open
    std::vector<Start> starts = {};
    std::vector<const char*> absent = {}; // the kinds of bots that don't play it
    std::vector<const char*> often = {};  // those that come twice as often as others
};
/// The modes in the order of the menu.
const std::vector<Mode>& Modes();

/// How long each mode lasts, for how many, and what wins it.
match::GameModesConfig GameModes();
/// The way in, and what it pays.
match::ConfigsSetting BattleRoyale();
battle::royale::DeathAreaDatabaseAssets DeathAreas();

} // namespace content
