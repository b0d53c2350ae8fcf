#pragma once

#include "bots/AiModelDatabase.h"
#include "bots/difficulty/DynamicDifficulty.h"

namespace content {

/// Returns the kinds of bots, from those that miss a standing target to those that hardly ever miss, and how many wins
/// players have when they meet each kind.
bots::AiModelDatabaseAssets BotModels();
bots::AiPreferredWeaponsDatabaseAssets BotsPreferredWeapons();
bots::BotArsenalDatabaseAssets BotArsenals();
/// Returns how much better or worse bots play with each step of difficulty. The current score of the match decides how
/// many steps apply.
bots::AiDynamicDifficultyDatabaseAsset BotDifficulty();
bots::AiNamesDatabaseAssets BotNames();

} // namespace content
